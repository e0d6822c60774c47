#pragma once

#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"

namespace IVKT::Scene::UI {

// The curtain behind a dialog: it darkens what lies below and keeps touches from it. A tap on it calls `onClick`.
class Wall : public Engine::Component {
public:
    // How dark it becomes, of 255.
    enum class AnimeType : int32_t { Alpha0 = 0, Alpha150 = 150 };

    std::function<void()> onClick;
    RECORD(Wall)

    void SetWallAnime(AnimeType type);
    void StartAnime();
    void StartOut();
    void SetEnableButton(bool enable);
    void SetWallEnable(bool status);

protected:
    void OnCreate() override;

private:
    Engine::Ref<Engine::Button> instance;
    Engine::Ref<Engine::Animator> animator;
    std::string animation_trigger = "entry_150";
};

}  // namespace IVKT::Scene::UI
