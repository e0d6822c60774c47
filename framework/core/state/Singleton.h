#pragma once

#include "engine/object/Component.h"

namespace ZLKIT::Common {

// The base of the long-lived managers: the first component of class T is the one that `Instance` gives. A second one
// destroys the whole scene object that carries it.
template <class T>
class Singleton : public Engine::Component {
public:
    // nullptr before the manager exists and after it was destroyed.
    static T* Instance() { return instance; }

protected:
    virtual void OnSingletonAwake() {}
    virtual void OnSingletonDestroy() {}

    void OnCreate() final {
        if (instance) {
            SetEnabled(false);
            Engine::SceneObject::Destroy(gameObject);
            return;
        }
        instance = static_cast<T*>(this);
        OnSingletonAwake();
    }

    void OnDestroy() final {
        if (instance != this) return;
        instance = nullptr;
        OnSingletonDestroy();
    }

private:
    static inline T* instance = nullptr;
};

}  // namespace ZLKIT::Common
