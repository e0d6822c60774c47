/*
 * Shows the card: its texts, capsule, stars, luck and figure, and the panel for an evolution.
 * Create wires the buttons and hides what comes later; SetupCardData then fills everything and
 * reports back once the figure is there. After that the Control calls the other methods as its
 * states and animation events go by. The view keeps no state of the gift, so each call is handed
 * the cards it needs.
 */
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/card_get/Scene.h"
#include "widgets/Bone2DModel.h"
#include "words/kana/Kana.h"

namespace Ivra::Scenes::Common::CardGet {

using TextTable = ZLKIT::Text::Manager;

namespace {

CharaIconView* AddIcon(Engine::Transform* place, const std::shared_ptr<CardData>& card) {
    auto* icon = CharaIconView::Create(place, "", CharaIconView::DisplayType::DISPLAY_TYPE_C);
    // If no icon could be made, the place stays empty and the panel still opens.
    if (icon) icon->SetCardData(card);
    return icon;
}

}  // namespace

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/card_get", [](View& view) {
        view.SetupWall();
        view.PlayEntry();
        view.animEvent->onEvent = [&view](int32_t param) { view.OnAnimetionEvent(param); };
        view.closeBtn->onClick.AddListener(&view, [&view] {
            // Called through a local copy, so the function stays alive even if the handler
            // replaces onClickClose or destroys the view. Before the Control has set it, a tap
            // does nothing.
            if (const auto callback = view.onClickClose) callback();
        });
        SetupButton(*view.btnSkip, "common_skip", view.onClickSkip);
        SetupButton(*view.btnEvolveAttension, "common_ok", view.onEvolveAttentionAction);
        // These three stay hidden until the Control turns them on: the badge and the figure when
        // the capsule opens, the panel in Evolve.
        view.objEvolveAttension->SetActive(false);
        view.objNewBadge->SetActive(false);
        view.SetEnableBone2DModel(false);
    });
}

// `gift` gives the capsule's colour and the luck, `shown` the rest. They can differ in rarity when
// the player owns a better form.
void View::SetupCardData(const Gift& gift, const CardData& shown, std::function<void()> ready) {
    for (const auto& star : animeReality) star->gameObject->SetActive(false);  // until the sheet has come in
    constexpr const char* kPedestal = "Sprites/Pedestal/spr_chara_bgrare_{0:000000}";
    const Http::Card::CardBase& row = *shown.master();
    const std::string letter = Kana(static_cast<char16_t>(row.base_word), 0).String();
    txtCardName->SetText(row.name);
    txtCardDetail->SetText(row.card_world);
    txtCardIntroduction->SetText(row.card_intro);
    txtCardDropWordLeft->SetText(letter);
    txtCardDropWordRight->SetText(letter);
    const auto rarity = static_cast<size_t>(gift.card->Rarity());
    for (const auto& half : imgCapsule) {
        // A rarity beyond the table leaves the colour of the prefab. A negative one does too, as
        // the cast to size_t makes it huge.
        if (rarity < capsuleColors.size()) half->SetColor(capsuleColors[rarity]);
    }
    kanaFrame->SetKana(std::make_shared<CardData>(shown), false);
    // Pedestals count from 0 and rarities from 1: rarity 5 loads "spr_chara_bgrare_000004". Rarity
    // 0 shares the first pedestal with rarity 1.
    imgCharaStage->SetSprite(Util::Context::data().resourcesContainer().LoadSprite(
        Engine::Format(kPedestal, {std::max(row.rarity - 1, 0)})));
    imgCharaStage->SetEnabled(true);
    SetLuck(gift, shown);
    ViewEvolveCard(shown);
    // `ready` starts the capsule, so it is called only after bone2dModel is set.
    Bone2DModel::ShowIn(*this, charaPos, shown.baseId(), [this, ready](Bone2DModel* model) {
        bone2dModel = model;
        ready();
    });
}

void View::SetLuck(const Gift& gift, const CardData& shown) {
    // From 5 to 8 the gain is 3, and with a limit_bonus_point of 2 the boost text says 6. With no
    // gain the numbers, the arrow and the boost are cleared or hidden, but the icon is still
    // loaded.
    const int32_t gain = gift.after_luk_num - gift.before_luk_num;
    // The boost needs all three: a gain, a card with a limit bonus, and points above 0.
    const bool hasPoints = gain > 0 && shown.ExistLimitbonus() && shown.master()->limit_bonus_point > 0;
    txtLuckUpNumBefore->SetText(gain > 0 ? std::to_string(gift.before_luk_num) : "");
    txtLuckUpNumAfter->SetText(gain > 0 ? std::to_string(gift.after_luk_num) : "");
    objLuckUpYajirushi->SetActive(gain > 0);
    const int32_t points = shown.master()->limit_bonus_point * gain;
    txtLbUpNum->SetText(hasPoints ? TextTable::GetText("common_card_get_luck_boost_up", {points}) : "");
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(shown.baseId()), imgLukUpCradIcon);
}

void View::ViewEvolveCard(const CardData& shown) {
    const auto last = CardData::GetMaxCard(shown.Family());
    // A card that is already the last form of its family has nothing to become, so the picture is
    // hidden.
    const bool canEvolve = last && last->baseId() != shown.baseId();
    imgCardEvolve->gameObject->SetActive(canEvolve);
    if (canEvolve) {
        Util::ImageResourceManager::LoadFromAB(std::to_string(last->baseId()) + ".png", imgCardEvolve);
    }
}

// As many stars as the family can reach; those of this form shine.
void View::StartAnimeReality(const CardData& shown) {
    constexpr Engine::Color kBright{1, 1, 1, 1}, kDark{0.35f, 0.33f, 0.4f, 0.6f};
    const auto last = CardData::GetMaxCard(shown.Family());
    // If no last form is found, the card's own rarity is the limit, and no dark stars appear.
    const int32_t reachable = last ? last->Rarity() : shown.Rarity();
    for (size_t i = 0; i < animeReality.size(); ++i) {
        // The first star stands for rarity 1. For a card of rarity 3 whose family reaches 5, stars
        // 1 to 3 are bright, 4 and 5 dark, and the rest hidden.
        const auto rarity = static_cast<int32_t>(i) + 1;
        animeReality[i]->gameObject->SetActive(rarity <= reachable);
        animeReality[i]->SetColor(rarity <= shown.Rarity() ? kBright : kDark);
    }
}

void View::StartLipSync() {
    if (bone2dModel) bone2dModel->StartLipSync();
}

void View::Hurry() {
    // The events come sooner too, and with them the states that they set. The wait in StartVoice
    // runs on its own time and isn't shortened by this. The speed isn't set back afterwards.
    for (const auto& animator : {animeCardGet, animeCardInfoDialog, animeCardIntroduction}) animator->speed = 5;
}

// `after` must not be null, as its name and level are read directly. `before` is copied because
// the icon takes a shared card.
void View::CreateAttentionDialog(const CardData& before, const std::shared_ptr<CardData>& after) {
    objEvolveAttension->SetActive(true);
    AddIcon(posBeforeIcon, std::make_shared<CardData>(before));
    AddIcon(posAfterIcon, after);
    txtBeforeName->SetText(TextTable::GetText("common_card_get_evolve_before", {before.master()->name}));
    txtAfterName->SetText(TextTable::GetText("common_card_get_evolve_after", {after->master()->name}));
    // A card without individual data is shown at level 1.
    txtEvolveLevel->SetText(
        TextTable::GetText("common_card_get_evolve_level", {after->individual ? after->individual->lv : 1}));
}

}  // namespace Ivra::Scenes::Common::CardGet

REGISTER_COMPONENT(Ivra::Scenes::Common::CardGet::View)
VIEW_TEMPLATE("Prefabs/_Common/card_get", Ivra::Scenes::Common::CardGet::View)
