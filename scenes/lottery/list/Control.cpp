/*
 * Drives the lottery screen: it fetches the lotteries, downloads their pictures and music, fills
 * the list and opens a lottery's page, where the player draws, picks candidates or opens overlays.
 * Loading runs through RequestGachaTop, AssetDownload, CallbackLoadAsset and CallbackSetupScroll,
 * each started when the one before is done. selectGacha holds the lottery whose page is open and
 * is null while the list is shown. Overlays opened through OpenAbove hide the featured characters,
 * and the callback from ShowPickup brings them back.
 */
#include "api/base/Game.h"
#include "api/gacha/GachaCalls.h"
#include "api/gacha/SelectGacha.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "assets/sound/BgmPlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/detail/Argument.h"
#include "scenes/lottery/Connect.h"
#include "scenes/lottery/GachaExec.h"
#include "scenes/lottery/detail/Argument.h"
#include "scenes/lottery/list/Scene.h"
#include "scenes/lottery_rooms/Arguments.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"
#include "scenes/settings/gacha_history/Argument.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::GachaList {

using Common::CardData;
using Kind = Server::Define::Game;
using Map::Entrance;
using Map::MainMenuView;
using Map::PlayerInfoManager;
using Tutorial::TutorialManager;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kHighestOfOthers = 5;  // rarity; above it begin those that the game calls rare

// A piece of music consists of two files, and both must be in the download list.
void AddMusic(const std::string& name, std::vector<std::string>& names) {
    names.push_back(name + ".acb");
    names.push_back(name + ".awb");
}

}  // namespace

void Scene::OnInitScene() {
    ZLKIT::Scene::Manager::ClearStack();
    control_->OnInit();
}

// The footer stays disabled until CallbackSetupScroll has filled the list, and during the tutorial
// even after that.
void Control::OnInit() {
    if (auto* const menu = MainMenuView::GetInstance()) menu->footerMenu().SetEnableFooterMenu(false);
}

// The first start creates the view and begins loading. Later ones keep the view and refresh only
// the draw buttons, and that only if a page is open.
void Control::OnStart() {
    if (!view_) {
        view_ = View::Create();
        Setup();
    } else if (selectGacha) {
        view_->SetupGachaButtons(*selectGacha);  // an overlay may have changed what the player has
    }
}

void Control::OnFrame() {
    if (!scene_->enableBack) return;  // something lies above
    // While a page is open the end of the day isn't looked at, so the list is renewed only after
    // the player has gone back to it.
    if (selectGacha) return view_->pickup->Rotate();
    if (!IsFreeAndTaught() || !day_.IsOver()) return;
    // OpenSelected returns at once when this is set. Otherwise the reload would jump to the
    // lottery that selectedGachaId still names.
    model_->isList = true;  // which stays open
    RequestGachaTop();
}

void Control::OnOverrideDestroy() { Util::ImageResourceManager::FlushRemoveLoadedIcon(); }

// Needs view_, which OnStart assigns just before, since BindButtons goes through it unchecked.
void Control::Setup() {
    MainMenuView::Create()->SetState(MainMenuView::State::Gacha);
    PlayerInfoManager::Show(PlayerInfoManager::Type::Simple);
    BindButtons();
    RequestGachaTop();
}

// Used at the start, when the day is over and after a draw. The day is begun anew when the request
// is sent, not when it is answered, so OnFrame measures from here while the answer is still on its
// way.
void Control::RequestGachaTop() {
    day_.Begin();
    Connect::RequestGachaTop(
        [self = Engine::Ref<Control>(this)](const auto& answer) {
            // Tested before the answer: without it, a failed request would change the scene even
            // though this screen is already gone.
            if (!self) return;
            if (answer) return self->AssetDownload();
            // The player knows why.
            IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true);
        },
        true);
}

// Music, banners and whoever is featured.
void Control::AssetDownload() {
    Util::IDataRepository& store = Context::data();
    std::vector<std::string> names;
    AddMusic("bgm_battle_result", names);
    AddMusic("bgm_gacha", names);
    for (const GachaPtr& lottery : store.GachaRepository().GachaData->gachaList) {
        if (!lottery->bgm.empty()) AddMusic(lottery->bgm, names);
        names.push_back(PickupView::GetBannerPath(lottery->banner_id));
        names.push_back(PickupView::GetBannerPath(lottery->banner_id, "_b"));
        for (const auto& entry : lottery->pickup_list) {
            // For a banner entry item_id is the number of a picture, not of a card. SetupPickup
            // later shows the same "_l" variant, so it has to be downloaded here.
            if (entry->is_banner) names.push_back(PickupView::GetBannerPath(entry->item_id, "_l"));
            // Null for other prizes and for characters that aren't known, which then add no files.
            const auto card =
                entry->type == Kind::PRIZE_TYPE_CHARACTER ? CardData::GetMaxCard(entry->item_id) : nullptr;
            if (card) PickupView::AddFiles(*card, names);
        }
    }
    // The list is built only after this, so that its cells find their pictures. The download can
    // outlast the screen, hence the test of both control and view.
    Util::SceneResourceContainer::DownloadNotExistAsset(names, [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->CallbackLoadAsset();
    });
}

void Control::CallbackLoadAsset() {
    view_->ScrollSetup(Context::data().GachaRepository().GachaData->gachaList, [this] { CallbackSetupScroll(); });
}

void Control::CallbackSetupScroll() {
    const auto& lotteries = Context::data().GachaRepository().GachaData->gachaList;
    const auto& cells = view_->GachaListItems();
    // Cell i is taken to belong to lottery i, so the view has to create its cells in the order of
    // gachaList and never more of them than there are lotteries.
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->button->onClick.AddListener(this, [this, lottery = lotteries[i]] {
            // Once a lottery is chosen, further taps on cells do nothing until OnClickBack or a
            // finished draw clears selectGacha.
            if (!selectGacha) OnGachaSelect(lottery, false);
        });
    }
    ChangeBgm();
    // In the tutorial the footer stays off and no page opens by itself; the first step leads the
    // player to the list instead.
    if (TutorialManager::IsTutorialMainComplete()) {
        if (auto* const menu = MainMenuView::GetInstance()) menu->footerMenu().SetEnableFooterMenu(true);
        OpenSelected();
    } else {
        TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_GACHA, TutorialManager::Step1);
    }
}

// selectedGachaId is compared with the group's id, not with gacha_id. If no lottery matches, the
// list simply stays open. A match is opened with isInit true, so its candidate choice follows as
// soon as the candidates have come.
void Control::OpenSelected() {
    if (model_->isList || model_->selectedGachaId <= 0) return;
    for (const GachaPtr& lottery : Context::data().GachaRepository().GachaData->gachaList) {
        if (lottery->gacha_group_id == model_->selectedGachaId) return OnGachaSelect(lottery, true);
    }
}

void Control::ChangeBgm() {
    std::string music = "bgm_gacha";
    // The first lottery in the list with music of its own decides: with "", "a" and "b" it is "a"
    // that plays. If none has any, the default stays.
    for (const GachaPtr& lottery : Context::data().GachaRepository().GachaData->gachaList) {
        if (lottery->bgm.empty()) continue;
        music = lottery->bgm;
        break;
    }
    BgmPlayer::Play(music);
}

void Control::BindButtons() {
    view_->draws->onClickGachaSingle = [this] { ConfirmGachaExec(true); };
    view_->draws->onClickGachaMulti = [this] { ConfirmGachaExec(false); };
    view_->onClickBack = [this] { OnClickBack(); };
    view_->onClickHelp = [this] { OnClickHelp(); };
    view_->onClickGachaChoice = [this] { OnClickGachaChoice(); };
    view_->onClickGachaDetail = [this] { OnClickGachaDetail(); };
    view_->onClickGachaHistory = [this] { OnClickGachaHistory(); };
    view_->onClickMultiGachaSolo = [this] { OnClickMultiGachaSolo(); };
    view_->onClickMultiGachaMulti = [this] { OnClickMultiGachaMulti(); };
    view_->pickup->onClickPickupChara = [this](const PickupView::CardPtr& card) { OnClickPickupChara(card); };
    // Comes last, so that the view is set up with its callbacks already in place.
    view_->Setup();
}

void Control::OnGachaSelect(const GachaPtr& lottery, bool isInit) {
    selectGacha = lottery;
    const Engine::Ref<Control> self = this;
    // The player may go back or open another lottery while the candidates are on their way.
    // SetCandidates stores them under whatever selectGacha is then, so a late answer would end up
    // with the wrong lottery, or meet a null one.
    const auto isStillOpen = [self, lottery] { return self && self->view_ && self->selectGacha == lottery; };
    if (lottery->category == Kind::GACHA_TYPE_SELECT) {
        Connect::RequestSelectGachaCandidate(lottery->gacha_group_id, [=](const auto& answer) {
            if (answer && isStillOpen()) self->SetCandidates(*answer, isInit);
        });
    } else if (lottery->category == Kind::GACHA_TYPE_ALL_SELECT) {
        Connect::RequestAllSelectGachaCandidate(lottery->gacha_group_id, [=](const auto& answer) {
            if (answer && isStillOpen()) self->SetCandidates(*answer, isInit);
        });
    }
    // The page opens without waiting for the candidates; until they arrive OnClickGachaChoice does
    // nothing.
    view_->ChangeDispMode(false, selectGacha);
    if (!TutorialManager::IsTutorialMainComplete()) {
        TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_GACHA, TutorialManager::Step2);
    }
}

void Control::SetCandidates(const Http::Gacha::SelectGachaCandidateResponse& answer, bool isInit) {
    std::vector<std::shared_ptr<CardData>> picked;
    for (const int32_t id : answer.saved_card_list) {
        // Saved cards that can't be found are left out, so the stored picks may be fewer than the
        // server's list.
        if (const auto card = CardData::GetMaxCard(id)) picked.push_back(card);
    }
    Context::data().GachaRepository().UpdatePickGachaCharas(selectGacha->gacha_group_id, std::move(picked));
    model_->Lineup = answer.lineup_list;
    model_->RecommendList = answer.recommend_list;
    // The total over all line-ups: with one that allows 3 picks and one that allows 2, the view is
    // told 5.
    int32_t count = 0;
    for (const auto& lineup : answer.lineup_list) count += lineup->num_of_selection;
    view_->SetChoiceCount(*selectGacha, count);
    if (isInit) OnClickGachaChoice();
}

// Splits one list of candidates by rarity into two groups and builds a third, the preset, which
// has the line-up and the number of picks of the lower group.
void Control::SetCandidates(const Http::Gacha::AllSelectGachaCandidateResponse& answer, bool isInit) {
    const auto group = [](int32_t num) {
        auto selection = std::make_shared<Choice::GachaSelection>();
        selection->num = num;
        return selection;
    };
    const auto rare = group(answer.rarity5_num_of_selection), others = group(answer.other_rarity_num_of_selection),
               preset = group(answer.other_rarity_num_of_selection);
    for (const int32_t id : answer.candidate_card_base_ids) {
        const auto card = CardData::GetMaxCard(id);
        // The rarity is that of the card GetMaxCard returns: 5 still goes to the others, 6 to the
        // rare. The line-up takes families, whereas the saved lists below keep the ids as the
        // server sent them.
        if (card) (card->Rarity() > kHighestOfOthers ? rare : others)->lineup.push_back(card->Family());
    }
    // Only now is the others' line-up complete; copied before the loop it would be empty.
    preset->lineup = others->lineup;
    std::vector<std::shared_ptr<CardData>> picked;
    for (const int32_t id : answer.saved_card_base_ids) {
        const auto card = CardData::GetMaxCard(id);
        if (!card) continue;
        (card->Rarity() > kHighestOfOthers ? rare : others)->saved.push_back(id);
        // Rare picks are stored as cards, the others further down as plain ids, because the
        // repository keeps the two apart.
        if (card->Rarity() > kHighestOfOthers) picked.push_back(card);
    }
    for (const int32_t id : answer.preset_card_base_ids) {
        const auto card = CardData::GetMaxCard(id);
        // A preset card of higher rarity is dropped, since the preset stands for the lower group
        // alone.
        if (card && card->Rarity() <= kHighestOfOthers) preset->saved.push_back(id);
    }
    auto& store = Context::data().GachaRepository();
    store.UpdatePickGachaCharas(selectGacha->gacha_group_id, std::move(picked));
    store.UpdatePickGachaNormalCharas(selectGacha->gacha_group_id, others->saved);
    model_->RareSelection = rare;
    model_->NormalSelection = others;
    model_->RestoreSelection = preset;
    // A negative number for the others counts as none: 2 rare and -1 others make 2, not 1.
    view_->SetChoiceCount(*selectGacha, rare->num + std::max(others->num, 0));
    if (isInit) OnClickGachaChoice();
}

// Back is ignored during the tutorial. Otherwise it closes an open page first, and only from the
// list does it leave the screen.
void Control::OnBackScene() {
    if (!TutorialManager::IsTutorialMainComplete()) return;
    if (selectGacha) return OnClickBack();
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true);
}

// For what the tutorial must not reach. Drawing and choosing candidates ask only IsFree, so they
// work during the tutorial too.
bool Control::IsFreeAndTaught() const { return IsFree() && TutorialManager::IsTutorialMainComplete(); }

void Control::OnClickBack() {
    if (!IsFreeAndTaught()) return;
    selectGacha = nullptr;
    // OnClickGachaChoice takes a filled Lineup or RareSelection as the sign that the candidates
    // have come. Left standing, those of this lottery would be offered for the next one opened.
    model_->Lineup.clear();
    model_->RareSelection = nullptr;
    view_->ChangeDispMode(true, nullptr);
}

// The callback holds the view by itself and not the control, so an overlay may call it even after
// this screen has gone.
std::function<void()> Control::ShowPickup() {
    return [view = view_] {
        if (view) view->PickupDisp(true);
    };
}

void Control::OpenAbove(const char* scene, const Engine::Value& argument) {
    // Tested before the characters are hidden: a scene that doesn't open would never call back to
    // show them again.
    if (!Entrance::Exists(scene)) return Entrance::SayClosed();
    view_->PickupDisp(false);
    Entrance::Open(scene, argument);
}

void Control::OnClickHelp() { Common::WebViewDialog::OpenHelp("help_gacha"); }

// Those of a lottery whose candidates haven't come can't be picked yet.
void Control::OnClickGachaChoice() {
    if (!IsFree() || !selectGacha) return;
    // Each kind of lottery has its own sign that the candidates are there, and each passes its own
    // set of arguments to the same scene.
    if (selectGacha->category == Kind::GACHA_TYPE_SELECT && !model_->Lineup.empty()) {
        OpenAbove("GachaList.Choice",
                  std::make_shared<Choice::Argument>(selectGacha, model_->Lineup, model_->RecommendList, ShowPickup()));
    } else if (selectGacha->category == Kind::GACHA_TYPE_ALL_SELECT && model_->RareSelection) {
        OpenAbove("GachaList.Choice",
                  std::make_shared<Choice::Argument>(selectGacha, model_->RareSelection, model_->NormalSelection,
                                                     model_->RestoreSelection, ShowPickup()));
    }
}

void Control::OnClickGachaDetail() {
    if (!IsFreeAndTaught()) return;
    // A lottery without a single draw has gacha_id 0 and is shown by its multiple one: 0 and 71
    // give 71.
    const int32_t id = selectGacha->gacha_id != 0 ? selectGacha->gacha_id : selectGacha->multi_gacha_id;
    OpenAbove("Gacha.Detail", std::make_shared<Gacha::Detail::Argument>(id, selectGacha->category,
                                                                        [show = ShowPickup()](int32_t) { show(); }));
}

void Control::OnClickGachaHistory() {
    if (!IsFreeAndTaught()) return;
    OpenAbove("Setting.GachaHistory", std::make_shared<Setting::GachaHistory::Argument>(
                                          selectGacha->gacha_group_id, [show = ShowPickup()](int32_t) { show(); }));
}

void Control::OnClickPickupChara(const PickupView::CardPtr& card) {
    if (!IsFreeAndTaught() || !view_->pickup->CharaModelLoadEnd()) return;
    OpenAbove("Common.Charadetail", std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                                        .card = card,
                                        .closed = [show = ShowPickup()](int32_t) { show(); },
                                        .isSampleChara = true,
                                        .enableInfoButton = true}));
}

// The characters are hidden before the dialog appears. Cancelling brings them back, while a draw
// that has been shown goes on to CallbackFreeGacha, which reloads the list.
void Control::ConfirmGachaExec(bool isSingle) {
    if (!IsFree()) return;
    view_->PickupDisp(false);
    GachaExec::ConfirmGachaExec({.screen = this,
                                 .lottery = selectGacha,
                                 .isSingle = isSingle,
                                 .cancelled = ShowPickup(),
                                 .shown = [self = Engine::Ref<Control>(this)] {
                                     if (self) self->CallbackFreeGacha();
                                 }});
}

// The lottery may have ended by that: its page opens again only if it is still there.
void Control::CallbackFreeGacha() {
    // Must be read before selectGacha is cleared below. OpenSelected looks for this group after
    // the reload.
    model_->selectedGachaId = selectGacha->gacha_group_id;
    // OnFrame may have set this when a day ended; left true, it would keep the page from opening
    // again.
    model_->isList = false;
    selectGacha = nullptr;
    view_->PickupDisp(true);
    view_->ChangeDispMode(true, nullptr);
    RequestGachaTop();
}

// Alone or with others, each pays for himself.
bool Control::CanDrawFromShared() {
    if (!IsFreeAndTaught()) return false;
    Context::data().GachaRepository().setGachaID(selectGacha->gacha_group_id);
    if (DrawButton::CanPay(*selectGacha->item)) return true;
    OpenMultiGachaResourceErrorDialig();
    return false;
}

void Control::OnClickMultiGachaSolo() {
    if (CanDrawFromShared()) OpenMultiGachaConfirmDialog();
}

void Control::OnClickMultiGachaMulti() {
    if (!CanDrawFromShared()) return;
    Entrance::Open("Gacha.Multi.HostOrGuest",
                   std::make_shared<Gacha::Multi::HostOrGuest::Argument>(selectGacha->gacha_id, nullptr));
}

// The shared lottery's two dialogs differ in their texts and in what agreeing does. The given text
// is a prefix: "multigacha_consume_item" leads to "multigacha_consume_item_title" and
// "multigacha_consume_item_detail". Cancelling shows the characters again in both.
Common::PopupItemUseCommon::Use Control::UseForShared(const std::string& texts, std::function<void()> execute) {
    const Http::Gacha::Resource& cost = *selectGacha->item;
    return {.txtTitle = TextTable::GetText(texts + "_title"),
            .txtConfirm = TextTable::GetText(texts + "_detail"),
            .txtUseNum = cost.num,
            .txtBtnExecute = TextTable::GetText("gacha_dialog.ok"),
            .itemDef = cost.item_id,
            .itemIconPath = Util::ItemUtil::GetItemImagePath(cost.item_id),
            .execute = std::move(execute),
            .executeCancel = ShowPickup()};
}

void Control::OpenMultiGachaResourceErrorDialig() {
    // Here the single button only closes the message, so what it executes is just showing the
    // characters again.
    auto use = UseForShared("multigacha_not_enough_item", ShowPickup());
    use.dialogType = Common::PopupItemUseCommon::DialogType::ONE_BUTTON;
    OpenAbove("Common.PopupItemUseCommon", std::make_shared<Common::PopupItemUseCommon::Argument>(std::move(use)));
}

void Control::OpenMultiGachaConfirmDialog() {
    // The id is copied now, so the draw is for the lottery that the dialog was opened for,
    // whatever selectGacha holds when the player agrees.
    const auto draw = [id = selectGacha->gacha_id, show = ShowPickup()] {
        show();
        Gacha::Multi::MultiGachaUtil::DrawAlone(id);
    };
    OpenAbove("Gacha.Multi.PopupItemDialogSolo",
              std::make_shared<Common::PopupItemUseCommon::Argument>(UseForShared("multigacha_consume_item", draw)));
}

}  // namespace Ivra::Scenes::GachaList

REGISTER_SCENE(Ivra::Scenes::GachaList)
