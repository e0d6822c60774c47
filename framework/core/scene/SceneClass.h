#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/object/Component.h"

namespace ZLKIT::Scene {

class Base;

// A screen's classes, as the scene manager finds them by name: "Ivra.Scenes.Common.Dialog" stands for its Scene,
// Control, Model and Result.
struct SceneClass {
    std::string name;  // of the Scene class: "Ivra.Scenes.Common.Dialog.Scene"
    std::function<std::shared_ptr<Base>()> create;

    static void Add(SceneClass sceneClass);
    static const SceneClass* Find(std::string_view name);
};

}  // namespace ZLKIT::Scene
