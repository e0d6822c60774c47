/*
 * Shows a character first as a still picture and then, once loaded, as a living model in its
 * place. SetCardData picks the character and drops the old model; Awaken must follow to load the
 * new one, and its late answer is checked against the current id. Speech bubble, mouth and pause
 * work on whatever is there.
 */
#include "scenes/home/CharactorView.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Home {

void CharactorView::SetCardData(const Common::CardData& card) {
    // The same character keeps his living model, and his bubble too.
    if (modelId_ == card.modelId() && baseId_ == card.baseId()) return;
    modelId_ = card.modelId();
    baseId_ = card.baseId();
    if (bone2DModel) bone2DModel->Delete();
    bone2DModel = nullptr;
    // Awaken hides the picture once a model stands there, so it must come back for the new
    // character.
    charaIllust->SetEnabled(true);
    charaIllust->SetTexture(Engine::Resources::LoadTexture("chara/" + std::to_string(modelId_)));
    // A card without master data counts as rarity 1. The sprites count from 0 with six digits:
    // rarity 5 loads the one ending in 000004.
    const int32_t rarity = card.BaseMaster ? card.BaseMaster->rarity : 1;
    imgCharaBase->SetSprite(
        Engine::Resources::LoadSprite(Engine::Format("Sprites/Pedestal/spr_chara_bgrare_{0:000000}", {rarity - 1})));
    SetFukidashi("");
}

void CharactorView::SetFukidashi(const std::string& text) {
    objFukidashi->SetActive(false);  // so that it springs up anew
    txtFukidashi->SetText(text);
    objFukidashi->SetActive(!text.empty());
    if (!text.empty()) anim->Play("talk");
}

void CharactorView::Awaken() {
    // An id of 0 means that no card has been set yet.
    if (bone2DModel || modelId_ == 0) return;
    const int32_t id = modelId_;
    Common::Bone2DModel::ShowIn(*this, bone2DRootPos, id, [self = Engine::Ref<CharactorView>(this), id](auto* model) {
        if (!self || !model) return;
        // Loading takes time: if the card changed from 10 to 20 meanwhile, the model for 10 is
        // deleted here. The same goes for a second model when Awaken was called twice.
        if (self->bone2DModel || self->modelId_ != id) return model->Delete();  // he has given way to another
        self->bone2DModel = model;
        // Hidden only now, so the picture fills the place while the model loads or if it fails to.
        self->charaIllust->SetEnabled(false);
    });
}

void CharactorView::StartLipSync() {
    if (bone2DModel && Util::Context::MapEffects) bone2DModel->StartLipSync();
}

void CharactorView::StopLipSync() {
    // Doesn't ask for the effects setting, so a mouth already moving stops even if effects were
    // switched off since.
    if (bone2DModel) bone2DModel->StopLipSync();
}

void CharactorView::SetBone2dModelActive(bool isActive) {
    charaIllust->gameObject->SetActive(isActive);
    // The setting is read each time he is shown again: with effects off he stands still.
    if (isActive && bone2DModel) bone2DModel->Pause(!Util::Context::MapEffects);
}

}  // namespace Ivra::Scenes::Home

REGISTER_COMPONENT(Ivra::Scenes::Home::CharactorView)
