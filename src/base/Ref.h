#pragma once
#include <cassert>
#include <concepts>
#include <memory>
#include <utility>

// Who lives how long. An Object lives while a Ref holds it; make<T>() makes one. Anything Tied can own calls
// (Call.h): they end with it, so that nobody has to take a listener or a timer back before dying.
namespace base {

class Tied {
public:
    Tied() = default;
    Tied(const Tied&) {}
    Tied& operator=(const Tied&) { return *this; }

    // Ends every call that this object owns, at once; it can tie new ones afterwards.
    void cutTies() { life.reset(); }

    std::weak_ptr<const void> tie() const {
        if (!life) life = std::make_shared<char>();
        return life;
    }

protected:
    ~Tied() = default;

private:
    mutable std::shared_ptr<const void> life;
};

// Counts its holders. It starts out held once, by whoever makes it, so that a constructor may hand out
// `this`.
class Object : public Tied {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    void hold() const { ++holders; }
    void release() const {
        if (--holders == 0) delete this;
    }

    // Lasts until the object dies, also through cutTies().
    std::weak_ptr<const void> lifetime() const {
        if (!whole) whole = std::make_shared<char>();
        return whole;
    }

private:
    mutable int holders = 1;
    mutable std::shared_ptr<const void> whole;
};

template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object) {
        if (object) object->hold();
    }
    Ref(const Ref& other) : Ref(other.object) {}
    Ref(Ref&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template <std::derived_from<T> U> Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (object) object->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object, other.object);
        return *this;
    }

    T* get() const { return object; }
    T* operator->() const {
        assert(object);
        return object;
    }
    T& operator*() const {
        assert(object);
        return *object;
    }
    operator T*() const { return object; }

    // Takes over the one hold that a new object starts with.
    static Ref adopt(T* fresh) {
        Ref ref;
        ref.object = fresh;
        return ref;
    }

private:
    T* object = nullptr;
};

template <class T, class... Args> Ref<T> make(Args&&... args) {
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

// Points at an object without keeping it alive, and at nothing once it is gone.
template <class T> class Weak {
public:
    Weak() = default;
    Weak(T* object) : object(object), life(object ? object->lifetime() : std::weak_ptr<const void>()) {}
    Weak(const Ref<T>& object) : Weak(object.get()) {}

    T* get() const { return life.expired() ? nullptr : object; }
    T* operator->() const {
        assert(get());
        return object;
    }
    operator T*() const { return get(); }

private:
    T* object = nullptr;
    std::weak_ptr<const void> life;
};

} // namespace base
