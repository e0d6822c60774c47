#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "widgets/KanaFramePart.h"

// The overlay "Result.Reward.Chara": a small introduction of a new character. Its button leads on to all that there is
// to know about him; the dialog goes when the player has read that.
namespace Ivra::Scenes::Result::Reward::Chara {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::CardData> card, int32_t index, std::function<void(int32_t index)> func)
        : card(std::move(card)), index(index), callback(std::move(func)) {}

    std::shared_ptr<Common::CardData> card;
    int32_t index;  // for the callback, which comes once, after the scene
    std::function<void(int32_t index)> callback;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::CardData> card;
    std::function<void(int32_t index)> callback;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Text> txtChara;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    std::vector<Engine::Ref<Engine::SceneObject>> rarityImgs;  // stars
    Engine::Ref<Engine::Transform> charaPos;
    Engine::Ref<Common::KanaFramePart> kanaframe;
    DERIVED_RECORD(View, Common::Dialog::View, txtChara, closeBtn, rarityImgs, charaPos, kanaframe)

    static View* Create();
    void SetChara(const std::shared_ptr<Common::CardData>& card);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void OnBack() override { view_->Close(-1); }  // for whoever has seen enough
    // First to the character's own page.
    void OnClickClose() override;
    void OnOverrideDestroy() override;

private:
    void ShowCharaDetail();

    bool isClicked = false;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::Reward::Chara
