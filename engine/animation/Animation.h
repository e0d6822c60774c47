#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/ClipPlayer.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// One clip of an Animation component while it stands ready to play.
struct AnimationState {
    std::string name;
    bool isEnabled = false;  // playing
    float weight = 0;
    float speed = 1;

    std::shared_ptr<const AnimationClip> clip;
    ClipPlayer player;
};

// Plays clips by name, without states that follow each other: the simple way for things that only ever do one of a few
// movements. Events go to the AnimationListeners on the same object.
class Animation : public Component {
public:
    bool playsAutomatically = true;
    std::string clip;  // the one that Play() and the automatic start mean; empty for the first

    bool Play() { return Play(clip); }
    // Stops the others. False when there is no clip of the name.
    bool Play(std::string_view name);
    void Stop();
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    // In the order of the clips.
    const std::vector<std::unique_ptr<AnimationState>>& States() const { return states_; }
    AnimationState* State(std::string_view name) const;
    void AddClip(const std::string& name, AnimationClip clip);

protected:
    void OnEnable() override;
    void OnLateFrame() override;
    void OnDisable() override { Stop(); }
    void OnFieldsSet() override;

    std::vector<std::pair<std::string, std::shared_ptr<const AnimationClip>>> clips_;

public:
    RECORD(Animation, playsAutomatically, clip, clips_)

private:
    void AddState(const std::string& name, std::shared_ptr<const AnimationClip> clip);

    std::vector<std::unique_ptr<AnimationState>> states_;
};

}  // namespace Engine
