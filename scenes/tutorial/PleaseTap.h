#pragma once

#include <string_view>

#include "engine/ui/Graphic.h"
#include "engine/ui/ScrollView.h"

namespace Ivra::Scenes::Tutorial {

// Leaves the player one control of a view: darkens the rest, keeps touches from it and points at the control. Once that
// is tapped, it is as dark as the rest, since the tap leads on. All this goes when the control does. Whatever lies
// above the view, such as a message, can be used all the same. A list that holds the control shows it and stands still.
class PleaseTap : public Engine::Graphic {
public:
    Engine::Ref<Engine::Transform> finger;
    DERIVED_RECORD(PleaseTap, Engine::Graphic, finger)

    // The path is the object's name, or the end of its path ("entrySingle/btnEntry"). When nothing of that name is
    // there, the player goes on without guidance.
    static void LeaveOnly(std::string_view path);
    static void LeaveOnly(const Engine::SceneObject* control);
    static void Release();

    bool IsHit(Engine::Vector2 screenPoint, const Engine::Camera* camera) const override;

protected:
    void OnFrame() override;
    void BuildMesh(Engine::MeshBuffer& mesh) override;

private:
    bool IsTapped() const;
    Engine::Rect Hole() const;

    static inline Engine::Ref<PleaseTap> instance;
    Engine::Ref<Engine::Transform> control_;
    Engine::Ref<Engine::ScrollView> list_;
    Engine::Rect shown_;      // the hole that the mesh has
    double hiddenUntil_ = 0;  // game time
};

}  // namespace Ivra::Scenes::Tutorial
