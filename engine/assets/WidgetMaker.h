#pragma once

#include <string>
#include <unordered_set>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/reflect/Record.h"

namespace Engine {

// Finds or makes the widgets that components declare and their template does not mention.
//
// A widget is looked for below the component's object, by the field's name (`btnClose_` is "btnClose"). An object of that
// name without the right component gets it. Parts that an object has one of (a Canvas, an Animator, a CanvasGroup) may
// also be on the component's object itself. What hears animations goes to an Animator whose name fits. A link to a class
// that the component lies in leads back to it.
//
// What is not there is made: a child with the field's name, dressed as Dressing.h says, with all that it declares itself;
// the new children stand below each other in as many columns as they need. The fields of a record lie in an object with
// the record's name, the items of a list are called "cards0", "cards1" and so on.
class WidgetMaker {
public:
    // Links that a template leaves empty on purpose.
    std::unordered_set<const void*> emptied;

    // Completes the components of the object and of all below it, the upper ones first.
    void Complete(SceneObject& top);

private:
    // Where the links of one component are looked for and made.
    struct Scope {
        SceneObject& place;
        Component& component;
        std::vector<SceneObject*> made;
    };
    // What the class behind a link is, found with a sample.
    struct Kind {
        bool isObject, isWidget, isGraphic, isListener, canBeMade;
    };

    void Complete(Component& component, const std::string& label);
    void FillRecord(const RecordInfo& record, void* fields, Scope& scope);
    void Fill(const TypeInfo& type, void* field, const std::string& name, Scope& scope);
    void FillLink(const TypeInfo& type, void* link, const std::string& name, Scope& scope);
    Object* FindOrMake(const TypeInfo& type, const std::string& name, Scope& scope);
    Object* MakeOn(const TypeInfo& type, SceneObject& object, const std::string& label);
    SceneObject* AnimatedBy(const TypeInfo& type, const std::string& name, Scope& scope);
    static const Kind& KindOf(const TypeInfo& type);
    bool HasGaps(const TypeInfo& type, void* field) const;

    std::unordered_set<const Component*> completed_;
};

}  // namespace Engine
