#include "framework/core/scene/SceneClass.h"

#include <map>

namespace ZLKIT::Scene {

namespace {

std::map<std::string, SceneClass, std::less<>>& All() {
    static std::map<std::string, SceneClass, std::less<>> classes;
    return classes;
}

}  // namespace

void SceneClass::Add(SceneClass sceneClass) {
    std::string name = sceneClass.name;
    All()[std::move(name)] = std::move(sceneClass);
}

const SceneClass* SceneClass::Find(std::string_view name) {
    const auto found = All().find(name);
    return found == All().end() ? nullptr : &found->second;
}

}  // namespace ZLKIT::Scene
