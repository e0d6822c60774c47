/*
 * Draws one entry in a list of quests and decides what a tap on it does. The creator fills
 * questSelect and calls Setup, which first hides every optional part and then fills the face for a
 * quest or, if there is none, for a trial. Locks are laid over the face afterwards, and they in
 * turn hide the marks for cleared and new. A tap anywhere on the button or its lock ends in
 * OnClick, which stops inactive and used-up entries and otherwise runs the creator's callback.
 * SetEventMask changes parts that Setup resets, so it has to come after it.
 */
#include "scenes/map/select/QuestBtnView.h"

#include <algorithm>

#include "api/event/Event.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaData.h"
#include "data/cards/Rarity.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/Static.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/requests/EntryRules.h"
#include "scenes/map/select/QuestRules.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Quest::Select {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;

void TrialBossInfo::setCharaDara(const std::shared_ptr<Common::CardData>& card) const {
    // Without a card the whole block is hidden, and the old texts and images in it may stay as
    // they are.
    objStat->SetActive(card != nullptr);
    if (!card) return;
    const Http::Card::CardBase& row = *card->master();
    SetRarity(row.rarity);
    txtName->SetText(row.name);
    txtKana->SetText(Common::CharaData(card).Kana.String());
    // The frame has two styles: 1 for a rarity above RARITY_SR, 0 for the rest. A card above it
    // with element 3 gets kana_frame_1_3.
    const int32_t frame = row.rarity > RARITY_SR ? 1 : 0;
    imageKana->SetSprite(Context::data().resourcesContainer().LoadSprite(
        Engine::Format("Sprites/Kana/S/kana_frame_{0:0}_{1:0}", {frame, row.element})));
    ImageResourceManager::LoadFromAB(ItemUtil::GetRaceIconPath(row.species, ItemUtil::IconSize::SMALL), raceImage);
    ImageResourceManager::LoadFromAB(ItemUtil::GetElementIconPath(row.element), elementImage);
}

void TrialBossInfo::SetRarity(int32_t rarity) const {
    // Rarities count from 1 and the images from 0, so rarity 3 enables the image at index 2 alone.
    // A rarity outside the list enables none.
    for (size_t i = 0; i < rarityImage.size(); ++i) rarityImage[i]->SetEnabled(static_cast<int32_t>(i) + 1 == rarity);
}

// Family is used as the base id of the first form. Below 1 there is no other form to look up, and
// if the lookup finds nothing, the named card serves instead.
std::shared_ptr<Common::CardData> TrialBossInfo::CardOf(const Http::Event::EventBase& event) {
    const auto card = Context::data().GetCardDataByBaseId(event.card_id);
    if (!card || card->Family() < 1) return card;
    const auto first = Context::data().GetCardDataByBaseId(card->Family());
    return first ? first : card;
}

void normalQuest::setStars(const std::vector<bool>& flags) const {
    // With fewer flags than stars nothing is changed, since the loop would read past the end of
    // flags. Surplus flags are ignored.
    if (flags.size() < starObj.size()) return;
    for (size_t i = 0; i < starObj.size(); ++i) starObj[i]->SetActive(flags[i]);
}

QuestBtnView* QuestBtnView::Create(Engine::Transform* root) {
    return ZLKIT::GUI::Manager::Create<QuestBtnView>("Prefabs/_Common/UI/btn_quest_select", root);
}

void QuestBtnView::OnCreate() {
    // Setup overwrites this text with the finished cost, so the pattern has to be saved before
    // that. Otherwise a second Setup would find no "{0}" left to fill.
    costText_ = txtCostStamina->GetText();
    // The lock lies over the button and takes its taps, so its two buttons lead to the same
    // handler.
    for (Engine::Button* const part : {button.Get(), questLockPanel.btnMask.Get(), questLockPanel.btnQuestion.Get()}) {
        part->onClick.AddListener(this, [this] { OnClick(); });
    }
}

// May be called again on the same button: the optional parts are all switched off first, and the
// steps below only switch on what applies.
void QuestBtnView::Setup() {
    for (const auto& object : {normalPanel.starRoot, conditionObj, questLockPanel.panel, questLockPanel.panelCondition,
                               isNewObj, eventLockObj}) {
        object->SetActive(false);
    }
    const auto& quest = questSelect->GetQuestData();
    const auto& trial = questSelect->GetTrialData();
    normalPanel.panel->SetActive(quest != nullptr);
    eventPanel.panel->SetActive(!quest && trial);
    if (quest) {
        SetupQuest(*quest);
    } else if (trial) {
        SetupTrial(*trial);
    }
    // Has to be last, because both SetupQuest and SetupTrial may have switched the marks on before
    // or after the lock was decided.
    if (!questLockPanel.panel->IsActiveSelf()) return;
    for (const auto& mark : {isClearObj, isNewObj}) mark->SetActive(false);  // the lock has their place
}

void QuestBtnView::SetupQuest(const Common::QuestData& quest) {
    const Http::Quest::QuestBase& row = *quest.master;
    const bool isClear = quest.individual && quest.individual->is_clear;
    // Only a tower's floor can lead past others; isSkipQuest alone isn't enough.
    const bool leadsPastOthers = questSelect->isTower && questSelect->isSkipQuest;
    normalPanel.txtQuest->SetText(row.quest_name);
    ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(row.ap_item_id), normalPanel.imgIconCostStamina);
    txtCostStamina->SetText(Engine::Format(costText_, {row.ap}));

    const char* const badge = QuestRules::BadgePath(quest);
    // The sprite is only replaced when there is a badge. Without one the image is disabled, so an
    // old sprite doesn't show.
    if (badge) normalPanel.badgeImg->SetSprite(Context::data().resourcesContainer().LoadSprite(badge));
    normalPanel.badgeImg->SetEnabled(badge != nullptr);

    isClearObj->SetActive(isClear);
    normalPanel.bgBrown->SetEnabled(isClear);
    normalPanel.bgGreen->SetEnabled(!isClear && !leadsPastOthers);
    normalPanel.bgRed->SetEnabled(leadsPastOthers);

    conditionObj->SetActive(!row.quest_free_text.empty());
    txtCondition->SetText(row.quest_free_text);
    SetupStars(quest);
    // Comes after the badge, which it may switch off again, and before the height below, which
    // depends on whether the lock shows a condition.
    SetupLock(quest);
    isNewObj->SetActive(IsMapStageList && !isClear);

    const bool hasRemark = conditionObj->IsActiveSelf() || questLockPanel.panelCondition->IsActiveSelf();
    // The button only gets lower when neither the quest's own text nor a lock's condition needs
    // the last line, and when the creator has given a height. 0 keeps the template's size.
    if (!hasRemark && heightWithoutRemark > 0) transform->SetSize({transform->Size().x, heightWithoutRemark});
}

void QuestBtnView::SetupStars(const Common::QuestData& quest) {
    const std::vector<bool> stars = QuestRules::StarsOf(quest);
    normalPanel.starRoot->SetActive(!stars.empty());
    normalPanel.setStars(stars);
}

// Three reasons in order of rank: a release condition, too little luck, and a trial used up for
// today. A release condition returns early, so the other two never change its look.
void QuestBtnView::SetupLock(const Common::QuestData& quest) {
    hintObj->SetActive(false);
    if (QuestRules::IsLocked(quest)) {
        questLockPanel.panel->SetActive(true);
        questLockPanel.panelCondition->SetActive(true);
        // IsLocked has already made sure that individual and release_condition are there. Only
        // condition_info can still be missing, and then the lock shows without a new text.
        const auto& needed = quest.individual->release_condition->condition_info;
        if (!needed) return;
        // A condition without a quest is one about cards, and only that one gets the hint.
        hintObj->SetActive(needed->quest_id == 0);
        questLockPanel.txtCondition->SetText(QuestRules::ConditionText(*needed));
        return;
    }
    if (quest.individual && Common::EntryRules::HasTooLittleLuck(quest)) {
        questLockPanel.panel->SetActive(true);
        normalPanel.badgeImg->SetEnabled(false);
    }
    if (IsDailyLimitedZeroQuest()) SetNormalQuestGrayOut(true);
}

void QuestBtnView::SetupTrial(const Http::Event::EventInfo& trial) {
    constexpr int32_t kSudden = 8, kStory = 12;
    const auto event = Context::data().GetEventData(trial.event_id);
    if (event) {
        ImageResourceManager::LoadFromAB(event->master->banner_image + ".png", eventPanel.bannerImage);
        const int32_t type = event->master->event_type;
        // These two types have no card to show, so the block for it is hidden even if the event
        // names one.
        const bool hasBoss = type != kSudden && type != kStory;
        eventPanel.trialBossInfo.setCharaDara(hasBoss ? TrialBossInfo::CardOf(*event->master) : nullptr);
    }
    eventPanel.timeCountObj->SetActive(trial.event_end_ts > 0);
    if (trial.event_end_ts > 0) {
        eventPanel.txtRemain->SetText(Util::Static::GetRemainModelTransfer(trial.event_end_ts));
    }
    // One cleared quest is enough to mark the whole trial as cleared.
    isClearObj->SetActive(std::ranges::any_of(trial.quest_list, [](const auto& quest) { return quest->is_clear; }));
    eventPanel.remainCountObj->SetActive(trial.daily_limit_num > 0);
    if (trial.daily_limit_num > 0) {
        eventPanel.txtRemainCount->SetText(TextTable::GetText("quest_list_entry_times", {trial.daily_limit_num}));
    }
    // The limit has three cases: above 0 the remaining entries are shown, at 0 the trial is
    // locked, and below 0 neither happens. This comes last because the lock may hide the time and
    // the count that were set above.
    if (trial.daily_limit_num == 0) SetUpQuestPanelGrayOut();
}

bool QuestBtnView::IsDailyLimitedZeroQuest() const {
    const auto& trial = questSelect->GetTrialData();
    return trial && trial->daily_limit_num == 0;
}

// Greys the quest out without a condition: the lock's panel and its condition line are switched in
// opposite directions.
void QuestBtnView::SetNormalQuestGrayOut(bool visible) {
    questLockPanel.panel->SetActive(visible);
    questLockPanel.panelCondition->SetActive(!visible);
}

// The event portal's buttons name their event.
void QuestBtnView::SetUpQuestPanelGrayOut() {
    if (questSelect->eventID < 0) return SetNormalQuestGrayOut(true);
    eventLockObj->SetActive(true);
    SetEventPanelInfoVisible(false);
}

void QuestBtnView::SetEventPanelInfoVisible(bool visible) {
    eventPanel.timeCountObj->SetActive(visible);
    eventPanel.remainCountObj->SetActive(visible);
}

// active shows the event's lock in place of the time and the count. A startTime above 0 means that
// the event is still ahead: the button stops reacting and the start is shown.
void QuestBtnView::SetEventMask(bool active, bool buttonActive, int64_t startTime) {
    eventLockObj->SetActive(active);
    SetEventPanelInfoVisible(!active);
    // The lock's own buttons aren't covered by SetInteractable below, so OnClick checks this flag
    // to stop their taps too.
    isButtonActive = buttonActive;
    const bool isAhead = startTime > 0;
    button->SetInteractable(!isAhead);
    txtLockEventStart->transform->Parent()->gameObject->SetActive(isAhead);
    if (!isAhead) return;
    eventPanel.timeCountObj->SetActive(false);
    const auto start = Util::DateTimeExtension::FromUnixTime(startTime);
    // Minutes are padded to two digits, so five past nine gives 9 and "05".
    txtLockEventStart->SetText(
        TextTable::GetText("event_portal_trial_hold_time",
                           {start.Month(), start.Day(), start.Hour(), Engine::Format("{0:00}", {start.Minute()})}));
}

void QuestBtnView::OnClick() {
    using Tutorial::TutorialManager;
    if (!isButtonActive) return;
    if (TutorialManager::IsTutorial()) {
        TutorialManager::doTutorial();
        TutorialManager::doRecommend_Dpart();
    }
    // A used-up trial still reacts to the tap, but with a notice; the creator's callback isn't
    // run.
    if (IsDailyLimitedZeroQuest()) {
        namespace Dialog = Common::Dialog;
        const auto notice = std::make_shared<Dialog::Argument>(
            "", TextTable::GetText("event_portal_daily_limit_num_zero_msg"), Dialog::Closed(), Dialog::Size::Medium,
            false, false, Dialog::Buttons{Dialog::Button::Cancel()});
        return ZLKIT::Scene::Manager::AddScene("Common.Dialog", notice);
    }
    // The local copy keeps the function alive while it runs, even if it replaces onClick.
    if (const auto callback = onClick) callback(*this);
}

}  // namespace Ivra::Scenes::Map::Quest::Select

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Select::QuestBtnView)
VIEW_TEMPLATE("Prefabs/_Common/UI/btn_quest_select", Ivra::Scenes::Map::Quest::Select::QuestBtnView)
