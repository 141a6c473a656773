#pragma once
#include "base/Ref.h"
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>

namespace base {

// Something to call later: a method of an object, or a function. Tied to an owner, it does nothing once the
// owner has died or cut its ties. What it calls may take all of the arguments or none.
//
//     Call<int> chosen{this, &Dialog::onChosen};
//     Call<> done{this, [this] { close(); }};
template <class... Args> class Call {
public:
    Call() = default;
    Call(std::nullptr_t) {}

    template <std::derived_from<Tied> T, class M>
    requires std::is_member_function_pointer_v<M> Call(T* owner, M method) {
        tie(owner, method);
        set([owner, method](Args... args) {
            if constexpr (std::is_invocable_v<M, T*, Args...>) {
                (owner->*method)(std::forward<Args>(args)...);
            } else {
                (owner->*method)();
            }
        });
    }

    template <std::derived_from<Tied> T, class F>
    requires(!std::is_member_function_pointer_v<F>) Call(T* owner, F function) : Call(std::move(function)) {
        tied = true;
        life = owner->tie();
    }

    template <class F>
    requires(std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>) &&
        (!std::is_same_v<F, Call>)Call(F function) {
        set([function = std::move(function)](Args... args) mutable {
            if constexpr (std::is_invocable_v<F&, Args...>) {
                function(std::forward<Args>(args)...);
            } else {
                function();
            }
        });
    }

    // A method that takes a class derived from the argument's: only such arguments ever reach it.
    template <class Narrow, std::derived_from<Tied> T, class M> static Call narrowed(T* owner, M method) {
        Call call;
        call.tie(owner, method);
        call.set([owner, method](Args... args) { (owner->*method)(dynamic_cast<Narrow&>(args)...); });
        return call;
    }

    // Whether there is something to call, and its owner is there.
    explicit operator bool() const { return run && !(tied && life.expired()); }

    void operator()(Args... args) const {
        if (!*this) return;
        auto kept = run; // the call may replace itself
        (*kept)(std::forward<Args>(args)...);
    }

    // The same method of the same object. Two functions are never the same.
    bool same(const Call& other) const {
        return owner && owner == other.owner && method == other.method && *this && other;
    }

private:
    template <class T, class M> void tie(T* newOwner, M newMethod) {
        static_assert(sizeof(newMethod) <= sizeof(method));
        tied = true;
        life = newOwner->tie();
        owner = newOwner;
        std::memcpy(method.data(), &newMethod, sizeof(newMethod));
    }

    template <class F> void set(F function) {
        run = std::make_shared<std::function<void(Args...)>>(std::move(function));
    }

    std::shared_ptr<std::function<void(Args...)>> run;
    bool tied = false;
    std::weak_ptr<const void> life;
    const void* owner = nullptr;
    std::array<char, 2 * sizeof(void*)> method{};
};

} // namespace base
