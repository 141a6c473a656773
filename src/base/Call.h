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
        set([owner, method](Args... args) {
            if constexpr (std::is_invocable_v<M, T*, Args...>) {
                (owner->*method)(std::forward<Args>(args)...);
            } else {
                (owner->*method)();
            }
        });
        tie(owner, method);
    }

    template <std::derived_from<Tied> T, class F>
    requires(!std::is_member_function_pointer_v<F>) Call(T* owner, F function) {
        if constexpr (std::is_same_v<F, Call>) {
            if (!function) return;
        }
        take(std::move(function));
        task->tied = true;
        task->life = owner->tie();
    }

    template <class F>
    requires(std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>) &&
        (!std::is_same_v<F, Call>)Call(F function) {
        take(std::move(function));
    }

    // A method that takes a class derived from the argument's: only such arguments ever reach it.
    template <class Narrow, std::derived_from<Tied> T, class M> static Call narrowed(T* owner, M method) {
        Call call;
        call.set([owner, method](Args... args) { (owner->*method)(dynamic_cast<Narrow&>(args)...); });
        call.tie(owner, method);
        return call;
    }

    // Whether there is something to call, and its owner is there.
    explicit operator bool() const { return task && !(task->tied && task->life.expired()); }

    void operator()(Args... args) const {
        if (!*this) return;
        auto kept = task; // the call may replace itself
        kept->run(std::forward<Args>(args)...);
    }

    // The same method of the same object. Two functions are never the same.
    bool same(const Call& other) const {
        return *this && other && task->owner && task->owner == other.task->owner &&
               task->method == other.task->method;
    }

private:
    // Apart from the call itself, which is often empty: many objects have several.
    struct Task {
        std::function<void(Args...)> run;
        bool tied = false;
        std::weak_ptr<const void> life;
        const void* owner = nullptr;
        std::array<char, 2 * sizeof(void*)> method{};
    };

    template <class T, class M> void tie(T* owner, M method) {
        static_assert(sizeof(method) <= sizeof(task->method));
        task->tied = true;
        task->life = owner->tie();
        task->owner = owner;
        std::memcpy(task->method.data(), &method, sizeof(method));
    }

    template <class F> void take(F function) {
        set([function = std::move(function)](Args... args) mutable {
            if constexpr (std::is_invocable_v<F&, Args...>) {
                function(std::forward<Args>(args)...);
            } else {
                function();
            }
        });
    }

    template <class F> void set(F function) {
        task = std::make_shared<Task>();
        task->run = std::move(function);
    }

    std::shared_ptr<Task> task;
};

} // namespace base
