/*
 * Shows what a lottery features: a banner and a row of characters, one of them large with its
 * model and description. SetupPickup fills the row and makes the first choice; after that Select
 * is reached by taps or by Rotate, which counts down the time until the next character.
 * nowCharaIndex is kBanner or an index into pickupCards, and selectedChara is null while no
 * character is shown. Models arrive through callbacks, and until then charaModelLoadEnd_ is false
 * and holds back icon taps and rotation.
 */
#include "scenes/lottery/list/PickupView.h"

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/GachaUtil.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::GachaList {

using Common::CardData;
using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;
using TextTable = ZLKIT::Text::Manager;

// The number is padded to seven digits: 42 with "_l" gives "gacha_banner_0000042_l.png".
std::string PickupView::GetBannerPath(int32_t bannerId, const char* variant) {
    return Engine::Format("gacha_banner_{0:0000000}{1}.png", {bannerId, variant});
}

void PickupView::AddFiles(const CardData& card, std::vector<std::string>& names) {
    // The files of every form in the card's family are added, not just those of the card passed
    // in.
    for (const auto& [id, row] : Context::data().GetCardBaseAllEvolve(card.Family())) {
        Gacha::GachaUtil::AddCardFiles(id, names);
    }
}

void PickupView::OnCreate() {
    btnPickupBanner->onClick.AddListener(this, [this] { OnClickPickupBanner(); });
    btnPickupChara->onClick.AddListener(this, [this] {
        // The handler is copied before the call, so it stays alive even if onClickPickupChara is
        // replaced while it runs.
        if (const auto callback = onClickPickupChara; callback && selectedChara) callback(selectedChara);
    });
    for (size_t i = 0; i < pickupChara.size(); ++i) {
        pickupChara[i].button->onClick.AddListener(this, [this, i] { OnClickPickupIcon(static_cast<int32_t>(i)); });
    }
}

void PickupView::SetupPickup(const Http::Gacha::GachaTop& lottery) {
    int32_t banner = 0;
    pickupCards.clear();
    for (const auto& entry : lottery.pickup_list) {
        if (entry->is_banner) {
            banner = entry->item_id;
        } else if (entry->type == Server::Define::Game::PRIZE_TYPE_CHARACTER &&
                   pickupCards.size() < pickupChara.size() && CardData::GetMaxCard(entry->item_id)) {
            pickupCards.push_back(entry);
        }
    }
    for (size_t i = 0; i < pickupChara.size(); ++i) {
        const bool isFilled = i < pickupCards.size();
        pickupChara[i].button->gameObject->SetActive(isFilled);
        if (!isFilled) continue;
        const int32_t form = CardData::GetMaxCard(pickupCards[i]->item_id)->baseId();
        ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(form), pickupChara[i].imgChara);
    }
    btnPickupBanner->gameObject->SetActive(banner != 0);
    if (banner != 0) ImageResourceManager::LoadFromAB(GetBannerPath(banner, "_l"), mainBannerImg);
    // The banner goes first if there is one. With neither banner nor characters, Select(0) finds
    // pickupCards empty and shows no character.
    Select(banner != 0 ? kBanner : 0);
}

void PickupView::OnClickPickupIcon(int32_t index) {
    // An icon waits until the current model has come. The banner doesn't, so a load can be
    // overtaken, which is why the callbacks below compare the card.
    if (charaModelLoadEnd_ && index != nowCharaIndex) Select(index);
}

void PickupView::OnClickPickupBanner() {
    if (nowCharaIndex != kBanner) Select(kBanner);
}

void PickupView::Select(int32_t index) {
    nowCharaIndex = index;
    changeCharaTime = PICKUP_DISP_TIME;
    const bool isChara = index != kBanner && !pickupCards.empty();
    mainBannerImg->gameObject->SetActive(index == kBanner);
    charaRoot->SetActive(isChara);
    pickupBannerHighlight->SetActive(index == kBanner);
    for (size_t i = 0; i < pickupChara.size(); ++i) {
        pickupChara[i].imgHightlight->SetActive(static_cast<int32_t>(i) == index);
    }
    // The index is used only when isChara holds; for the banner or an empty row it would not point
    // to an entry.
    selectedChara = isChara ? CardData::GetMaxCard(pickupCards[static_cast<size_t>(index)]->item_id) : nullptr;
    // Without a character there is nothing to wait for, so loading counts as finished at once.
    charaModelLoadEnd_ = !selectedChara;
    if (!selectedChara) return;
    SetCharacterView();
    ShowDescription();
    SetCharaVoiceName();
    animatorChara->SetTrigger("entry");
}

void PickupView::SetCharacterView() {
    if (bone2DModel) bone2DModel->Delete();
    bone2DModel = nullptr;
    // Rarity counts from 1 and the pictures from 0: rarity 5 takes "spr_chara_bgrare_000004".
    const int32_t pedestal = selectedChara->Rarity() - 1;
    imgBase->SetSprite(Context::data().resourcesContainer().LoadSprite(
        Engine::Format("Sprites/Pedestal/spr_chara_bgrare_{0:000000}", {pedestal})));
    SetCardStatus();

    std::vector<std::string> names;
    AddFiles(*selectedChara, names);
    const auto view = [self = Engine::Ref<PickupView>(this), card = selectedChara] {
        // The download may end after another choice, and then this card's model isn't even
        // requested.
        if (self && self->selectedChara == card) self->ViewChara(card);
    };
    Util::SceneResourceContainer::DownloadNotExistAsset(names, view);
}

// Another may have been chosen by the time the character is there.
void PickupView::ViewChara(const CardPtr& card) {
    Common::Bone2DModel::ShowIn(*this, imgSelectChara, card->modelId(), [this, card](Common::Bone2DModel* model) {
        if (selectedChara != card) {
            // Nothing else holds this late model, so it is deleted here. bone2DModel and
            // charaModelLoadEnd_ stay untouched, as they now belong to the newer choice.
            if (model) model->Delete();
            return;
        }
        bone2DModel = model;
        charaModelLoadEnd_ = true;
    });
}

void PickupView::SetCardStatus() {
    const Http::Card::CardBase& row = *selectedChara->master();
    const auto evolve = Context::data().GetEvolveDataByBaseId(row.base_id);
    // The mark is shown only if the evolution found for this card has the card itself as its
    // result.
    imgEvolved->SetActive(evolve && evolve->master->after_id == row.base_id);
    ImageResourceManager::LoadFromAB(ItemUtil::GetRarityIconPath(row.rarity), imgRarity);
    ImageResourceManager::LoadFromAB(ItemUtil::GetRaceIconPath(row.species, ItemUtil::IconSize::LARGE), imgRace);
    txtCharaName->SetText(row.name);
    kanaframe->SetKana(selectedChara, true);
}

// Reads the entry at nowCharaIndex, so it may be called only while a character is chosen; Select
// returns before this for the banner.
void PickupView::ShowDescription() {
    const Http::Gacha::PickUp& entry = *pickupCards[static_cast<size_t>(nowCharaIndex)];
    txtSelectCharaDesc->SetText(entry.card_desc);
    objSelectCharaDesc->SetActive(!entry.card_desc.empty());
    imgPickupTag->gameObject->SetActive(entry.category >= 1);
    if (entry.category >= 1) {
        ImageResourceManager::LoadFromAB(ItemUtil::GetGachaCategoryImagePath(entry.category), imgPickupTag);
    }
}

void PickupView::SetCharaVoiceName() {
    const std::string& actor = selectedChara->master()->voice_actor;
    cvObj->SetActive(!actor.empty());
    if (!actor.empty()) cvText->SetText(TextTable::GetText("charadetail_cv", {actor}));
}

void PickupView::PickupDisp(bool isDisp) {
    isDisp_ = isDisp;
    imgSelectChara->gameObject->SetActive(isDisp);
    // An empty description stays hidden even when the rest is shown again.
    objSelectCharaDesc->SetActive(isDisp && selectedChara && !txtSelectCharaDesc->GetText().empty());
    if (isDisp) changeCharaTime = PICKUP_DISP_TIME;
}

void PickupView::Rotate() {
    // While hidden or loading, the countdown stands still, so each character gets its full time
    // once its model is there.
    if (!isDisp_ || !charaModelLoadEnd_ || pickupCards.empty()) return;
    changeCharaTime -= Engine::Time::Delta();
    if (changeCharaTime >= 0) return;
    // Wraps around: with three characters, 2 is followed by 0. With just one, next equals the
    // current index, and only the time starts again, without reloading the model.
    const int32_t next = (nowCharaIndex + 1) % static_cast<int32_t>(pickupCards.size());
    changeCharaTime = PICKUP_DISP_TIME;
    if (next != nowCharaIndex) Select(next);
}

}  // namespace Ivra::Scenes::GachaList

REGISTER_COMPONENT(Ivra::Scenes::GachaList::PickupView)
