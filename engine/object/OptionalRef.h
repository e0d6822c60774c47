#pragma once

#include "engine/object/Object.h"

namespace Engine {

// A widget that a view can do without. Its template may name one or have a child of the field's name; where it has
// neither, nothing is made and the field stays empty.
template <class T>
class OptionalRef : public Ref<T> {
public:
    using Ref<T>::Ref;
    OptionalRef(const Ref<T>& other) : Ref<T>(other) {}

    static Object* AddTo(SceneObject&) { return nullptr; }
};

}  // namespace Engine
