/*
 * Keeps the registered classes in two maps, one by dotted name for lookups from text and one by
 * C++ type for lookups from a living component. Both maps share one ClassInfo per registration.
 */
#include "engine/object/ClassRegistry.h"

#include <typeindex>
#include <unordered_map>

namespace Engine {

namespace {

struct Classes {
    std::unordered_map<std::string, std::shared_ptr<ClassInfo>> byName;
    std::unordered_map<std::type_index, std::shared_ptr<ClassInfo>> byType;
};

// Filled by static objects of other files, so it must exist before any of them.
Classes& All() {
    static Classes classes;
    return classes;
}

}  // namespace

void ClassRegistry::Add(ClassInfo info, const std::type_info& type) {
    auto shared = std::make_shared<ClassInfo>(std::move(info));
    // A second class of the same name takes the name over, while the first is still found by its
    // type.
    All().byName[shared->name] = shared;
    All().byType[type] = shared;
}

const ClassInfo* ClassRegistry::Find(std::string_view name) {
    const auto found = All().byName.find(std::string(name));
    return found == All().byName.end() ? nullptr : found->second.get();
}

const ClassInfo* ClassRegistry::Of(const Component& component) {
    // Component is polymorphic, so typeid gives the class of the actual object, not Component.
    const auto found = All().byType.find(typeid(component));
    return found == All().byType.end() ? nullptr : found->second.get();
}

std::string ClassRegistry::DottedName(std::string_view cppName) {
    std::string dotted;
    if (cppName.starts_with("::")) cppName.remove_prefix(2);
    if (cppName.starts_with("Engine::")) cppName.remove_prefix(8);
    for (size_t i = 0; i < cppName.size(); ++i) {
        // Skips the second colon of the pair: "A::B" becomes "A.B".
        if (cppName[i] == ':') {
            dotted += '.';
            ++i;
        } else if (cppName[i] != ' ') {
            dotted += cppName[i];
        }
    }
    return dotted;
}

}  // namespace Engine
