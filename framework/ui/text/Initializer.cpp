/*
 * Restarts the text table with the custom tag names and fills it from the starting document, if
 * one is named.
 */
#include "framework/ui/text/Initializer.h"

#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace ZLKIT::Text {

void Initializer::OnFirstFrame() {
    std::string names;
    // "a" and "b" become "a|b", the form in which tag names are searched.
    for (const std::string& name : customTag) names += (names.empty() ? "" : "|") + name;
    // Initialize does nothing while a table exists.
    Manager::Terminate();
    Manager::Initialize(names);
    if (!initialText.empty()) {
        Manager::Clear();
        if (const auto text = Engine::Resources::LoadText(initialText)) Manager::AddJson(*text);
    }
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace ZLKIT::Text

REGISTER_COMPONENT(ZLKIT::Text::Initializer)
