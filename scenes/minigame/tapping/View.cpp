#include "scenes/minigame/tapping/View.h"

#include <cmath>

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::MiniGame::Tapping {

void MashingButton::OnCreate() {
    button->onClick.AddListener(this, [this] { OnClick(); });
    Deactivate();
}

// The listeners come first: a tap that ends the play puts out all buttons, and lights no new one.
void MashingButton::OnClick() {
    onTap.Invoke(*this);
    if (!active || --countLeft > 0) return;
    Deactivate();
    onDefeat.Invoke();
}

void MashingButton::OnPointerDown(Engine::PointerEvent&) {
    if (!active) return;
    transform->SetLocalScale({0.9f, 0.9f, 1});
    goActiveEffects->SetActive(false);
}

void MashingButton::OnPointerUp(Engine::PointerEvent&) {
    transform->SetLocalScale({1, 1, 1});
    goActiveEffects->SetActive(active);
}

void MashingButton::Activate(int32_t count) {
    countLeft = count;
    active = true;
    ShowSprite();
    goActiveEffects->SetActive(true);
    animator->SetTrigger("Highlighted");
}

void MashingButton::Deactivate() {
    countLeft = 0;
    active = false;
    ShowSprite();
    goActiveEffects->SetActive(false);
    animator->SetTrigger("Normal");
}

void MashingButton::SetDoubleMode() {
    isDouble = true;
    ShowSprite();
}

void MashingButton::ShowSprite() { imgButton->SetSprite(!active ? sprDisable : isDouble ? sprDouble : sprSingle); }

void View::Setup() {
    startView->SetActive(false);
    minusEffectPool = std::make_unique<ObjectPool>(transform, minusEffect, "MinusEffPool");
    Setup(Title(), "", {}, Dialog::Size::Default, false, false, {});
}

void View::SetCounter(int32_t count, int32_t maxCount) {
    txtCounter->SetText(std::to_string(count));
    maxText->SetActive(count >= maxCount);
}

void View::SetLeftSeconds(float seconds) { txtTimer->SetText(std::to_string(std::lround(std::ceil(seconds)))); }

void View::SetDoubleMode() {
    for (const auto& button : mashingButtons) button->SetDoubleMode();
}

void View::Finish() {
    for (const auto& button : mashingButtons) button->Deactivate();
    objTimeLeft->SetActive(false);
    if (climaxEffectAnim) climaxEffectAnim->SetTrigger("end");
}

void View::InstantiateAssets(const Util::SceneResourceContainer& assets, const char* climaxEffect) {
    const auto effect = assets.GetLodeadObject(climaxEffect);
    if (effect) climaxEffectAnim = effect->Instantiate(effectNode)->GetComponentInChildren<Engine::Animator>(true);
}

Engine::Routine View::PlayDoubleModeEffect() {
    const auto shoot = [this](Sound::BATTLE cue, float volume) {
        sSP.OverPlay(SePlayer::SHEET_NAMES[SePlayer::BTL], static_cast<int>(cue), volume, 200);
    };
    BgmPlayer::SetVolume(BgmPlayer::GetVolume() * 0.3f);
    if (climaxEffectAnim) climaxEffectAnim->SetTrigger("entry");
    SePlayer::Play(Sound::SIM::SE_MASHGAME_SPECIALMODE);
    co_await Engine::Seconds{1.5f};
    for (int i = 0; i < 3; ++i) {
        shoot(Sound::BATTLE::SE_ATTACK_GOOD, 1.2f);
        co_await Engine::Seconds{0.14f};
    }
    shoot(Sound::BATTLE::SE_SKIL_SINGLE_SHOT04, 1.5f);
    SePlayer::Play(SePlayer::SHEET_NAMES[SePlayer::BTL], static_cast<int>(Sound::BATTLE::SE_COMBO_FANTASTIC), 0.5f);
    co_await Engine::Seconds{3};
    BgmPlayer::ResetVolume();
}

void View::PlayMinusEffect() {
    Engine::SceneObject* const effect = minusEffectPool->Get(txtCounter->transform->Parent());
    const Engine::Vector2 below = txtCounter->transform->AnchoredPosition() - Engine::Vector2{0, 35};
    effect->transform->SetAnchoredPosition(below);
}

}  // namespace Ivra::Scenes::MiniGame::Tapping

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::Tapping::MashingButton)
REGISTER_COMPONENT(Ivra::Scenes::MiniGame::Tapping::View)
