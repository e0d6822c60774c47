#pragma once

#include <initializer_list>
#include <string>

#include "engine/base/Value.h"
#include "engine/object/SceneObject.h"

namespace Ivra::Scenes::Map {

// The way into another screen. Where the game doesn't have that screen yet, its button is pale, and whoever taps it
// reads that the place is still being folded.
class Entrance {
public:
    static bool Exists(const std::string& scene);
    // Opens an overlay. False, and the player knows why, when there is none.
    static bool Open(const std::string& scene, Engine::Value argument = {});
    static void SayClosed();
    // Makes a button pale while none of these screens exists.
    static void Mark(Engine::SceneObject* button, std::initializer_list<const char*> scenes);
    static void MakePale(Engine::SceneObject* button, bool isPale);
};

}  // namespace Ivra::Scenes::Map
