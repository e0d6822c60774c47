/*
 * Fills a character's detail view from the master row of a card and from the player's own copy of
 * it. SetCharaStatus is the main way in: it sets name, icons and pedestal, then passes the id on
 * to SetLuck and SetKana, which do their own lookups and can be called alone. The figure is
 * separate and changes only through UpdateCharaModel.
 */
#include "widgets/CharacterParamView.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common {

using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

void ShowPicture(const std::string& path, Engine::Image* image) {
    if (image) ImageResourceManager::LoadFromAB(path, image);
}

}  // namespace

void CharacterParamView::SetTrialDetail(int32_t cardId, const std::string& trialDescription) {
    if (_textTrialDesc) _textTrialDesc->SetText(trialDescription);
    // The flag reaches only the letter frame; the luck shown is still that of the player's card.
    if (const auto card = Context::data().GetCardDataByBaseId(cardId)) SetCharaStatus(card->baseId(), true);
}

void CharacterParamView::SetCharaStatus(int32_t cardId, bool isParameterMax) {
    constexpr const char* kPedestal = "Sprites/Pedestal/spr_chara_bgrare_{0:000000}";
    const auto row = Context::data().GetCardBase(cardId);
    // For an unknown id the view keeps what it showed before.
    if (!row) return;
    if (_txtName) _txtName->SetText(row->name);
    ShowPicture(ItemUtil::GetRarityIconPath(row->rarity), _imageRarity);
    ShowPicture(ItemUtil::GetRaceIconPath(row->species, ItemUtil::IconSize::SMALL), _imageRace);
    ShowPicture(ItemUtil::GetElementIconPath(row->element), _imageElement);
    if (_imgCharaRarityBg) {
        // Pedestal files count from 0 and rarities from 1, so rarity 6 loads the sprite ending in
        // 000005.
        _imgCharaRarityBg->SetSprite(
            Context::data().resourcesContainer().LoadSprite(Engine::Format(kPedestal, {row->rarity - 1})));
        _imgCharaRarityBg->SetEnabled(true);
    }
    SetLuck(cardId);
    SetKana(cardId, isParameterMax);
}

void CharacterParamView::SetLuck(int32_t card_id) {
    const auto row = Context::data().GetCardBase(card_id);
    if (!row) return;
    // The lookup goes by evolve_base_id, so the card found may differ from card_id. That is why
    // the limit then comes from the found card's own master row.
    const auto owned = Context::data().GetCardDataByEvolveId(row->evolve_base_id);
    const bool isOwned = owned && owned->individual;
    SetLuck(isOwned ? owned->Luck() : 0, isOwned ? owned->BaseMaster->max_luk : row->max_luk);
}

void CharacterParamView::SetLuck(int32_t luck, int32_t luck_max) {
    constexpr int32_t kHighest = 99;
    if (!_txtLuck || !_txtLuckPlus || !_luckFullObj) return;
    // With a limit of 90, a luck of 90 reads as a green 90, and 95 as a green 90 with the plus.
    // Only a limit of 99 that has been reached swaps the number for the full marker.
    const bool isFull = luck >= luck_max, isPerfect = isFull && luck_max == kHighest;
    _txtLuck->gameObject->SetActive(!isPerfect);
    _luckFullObj->SetActive(isPerfect);
    _txtLuckPlus->gameObject->SetActive(luck > luck_max);
    _txtLuck->SetText(isFull ? Engine::Format("<color=#00FF00FF>{0}</color>", {luck_max}) : std::to_string(luck));
}

void CharacterParamView::SetKana(int32_t cardId, bool isParameterMax) {
    const auto card = isParameterMax ? CardData::GetMaxCard(cardId) : Context::data().GetCardDataByBaseId(cardId);
    if (_kanaFramePart && card) _kanaFramePart->SetKana(card, false);
}

void CharacterParamView::UpdateCharaModel(int32_t charaId) {
    // The old figure goes at once, and model_ stays null until the callback delivers the new one,
    // so a call in between doesn't delete it twice.
    if (model_) model_->Delete();
    model_ = nullptr;
    Bone2DModel::ShowIn(*this, _imgCharaA2D, charaId, [this](Bone2DModel* model) {
        if (model_) model_->Delete();  // another one was asked for in the meantime
        model_ = model;
    });
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CharacterParamView)
