#pragma once

#include <concepts>
#include <cstdint>
#include <type_traits>

namespace Engine {

class Component;
class SceneObject;
class Transform;

// What the engine's tree owns and others only refer to: scene objects and components. Others hold a Ref, which reads as
// empty once the object is destroyed.
class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

private:
    friend class RefBase;
    friend class SceneObject;

    struct Life {
        uint32_t refs;
        bool isAlive;
    };

    Life* ShareLife() const;
    // From here on every Ref to this object reads as empty.
    void EndLife();

    mutable Life* life_ = nullptr;
};

// The part of Ref that does not depend on the type.
class RefBase {
public:
    RefBase() = default;
    explicit RefBase(const Object* object) : life_(object ? object->ShareLife() : nullptr) {}
    RefBase(const RefBase& other) : life_(other.life_) {
        if (life_) ++life_->refs;
    }
    RefBase(RefBase&& other) noexcept : life_(other.life_) { other.life_ = nullptr; }
    RefBase& operator=(RefBase other) noexcept {
        Object::Life* mine = life_;
        life_ = other.life_;
        other.life_ = mine;
        return *this;
    }
    ~RefBase() { Release(); }

protected:
    bool IsAlive() const { return life_ && life_->isAlive; }

private:
    void Release() {
        if (life_ && --life_->refs == 0) delete life_;
        life_ = nullptr;
    }

    Object::Life* life_ = nullptr;
};

// A weak reference to a scene object, a component, or an interface that a component implements.
// It converts to a plain pointer, which is nullptr once the object is destroyed.
template <class T>
class Ref : private RefBase {
public:
    using LinkTarget = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(U* object) : RefBase(object), object_(object) {}
    template <class U>
    requires(std::convertible_to<U*, T*> && !std::same_as<U, T>) Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return IsAlive() ? object_ : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }

    // For field tables; see TypeInfo.
    Object* GetObject() const {
        if constexpr (std::is_base_of_v<Object, T>)
            return const_cast<std::remove_const_t<T>*>(Get());
        else
            return dynamic_cast<Object*>(Get());
    }
    bool Link(Object* object);
    static Object* FindOn(SceneObject& on);
    static Object* AddTo(SceneObject& on);

private:
    Ref(const Object* life, T* object) : RefBase(life), object_(object) {}

    T* object_ = nullptr;
};

}  // namespace Engine
