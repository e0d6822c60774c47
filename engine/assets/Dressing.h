#pragma once

#include <string>

#include "engine/object/ClassRegistry.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// How a widget gets the parts that it cannot work without: a scroll view its content, a slider its handle. Templates
// call it for every widget of the class or of a derived one, before any of its hooks; it makes only what is missing.
//
// `label` is empty for a widget that a template describes. For one that was made because a view declares it, `label` is
// the view's name for it: then the widget also gets a look (a button its letters) and a size.
class Dressing {
public:
    using Function = void (*)(Component& widget, const std::string& label);

    template <class T>
    static bool Register(Function dress) {
        Add({[](const Component& widget) { return dynamic_cast<const T*>(&widget) != nullptr; },
             []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, dress});
        return true;
    }
    // That of the nearest class; nullptr when there is none.
    static Function Find(const Component& widget);

    // A child that fills the object, for the parts of widgets.
    static SceneObject& AddPart(SceneObject& to, const std::string& name);
    // A plain sheet ("#RRGGBB") on the object itself, unless something is drawn there already.
    static void AddSheet(SceneObject& to, const char* color);
    static SceneObject& AddLabel(SceneObject& to, const std::string& text, const std::string& name = "label");
    // Only for an object without a size.
    static void GiveSize(SceneObject& to, float width, float height);
    // Sets a link of the widget, unless it is set, to an object's component of the right class, which is added if need
    // be.
    static void Link(Component& widget, const char* field, SceneObject& to);
    static bool IsLinked(Component& widget, const char* field);

private:
    struct Entry {
        bool (*fits)(const Component& widget);
        std::unique_ptr<Component> (*makeSample)();
        Function dress;
    };
    static void Add(const Entry& entry);
};

}  // namespace Engine

// REGISTER_DRESSING(Engine::Slider, [](Component& widget, const std::string& label) { ... })
#define REGISTER_DRESSING(Type, ...) \
    [[maybe_unused]] static const bool REGISTRATION_NAME(__COUNTER__) = ::Engine::Dressing::Register<Type>(__VA_ARGS__);
