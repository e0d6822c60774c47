#pragma once

#include <string>
#include <typeinfo>

#include "engine/object/ClassRegistry.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// How a widget gets the parts that it cannot work without: a scroll view its content, a slider its handle. Templates call
// it for every widget of the class, before any of its hooks; it makes only what is missing.
//
// `label` is empty for a widget that a template describes. For one that was made because a view declares it, `label` is
// the view's name for it: then the widget also gets a look (a button its letters) and, when its object has none, a size.
class Dressing {
public:
    using Function = void (*)(Component& widget, const std::string& label);

    static bool Register(const std::type_info& type, Function dress);
    // Nothing when the class has none of its own.
    static Function Find(const Component& widget);

    // A child that fills the object, for the parts of widgets.
    static SceneObject* AddPart(SceneObject& to, const std::string& name);
    // Letters in the middle of the object, or at its left.
    static SceneObject* AddLabel(SceneObject& to, const std::string& text, bool isCentred = true);
    // A plain sheet as the object's background, unless something is drawn there already.
    static void AddSheet(SceneObject& to, const char* color);
    static void GiveSize(SceneObject& to, float width, float height);
};

}  // namespace Engine

// REGISTER_DRESSING(Engine::Slider, [](Component& widget, const std::string& label) { ... })
#define REGISTER_DRESSING(Type, ...)                                           \
    [[maybe_unused]] static const bool REGISTRATION_NAME(__LINE__) =           \
        ::Engine::Dressing::Register(typeid(Type), __VA_ARGS__);
