#include "scenes/events/list/TrialCell.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/event/Event.h"
#include "api/master/Card.h"
#include "api/quest/Quest.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "data/util/Static.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventListDialog {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

constexpr const char* LucMaxColorTag = "<color=#3E9B5F>{0}</color>";

void Widen(Engine::SceneObject& object, float width) {
    Engine::Transform& transform = *object.transform;
    transform.SetSize({width, transform.Size().y});
}

}  // namespace

bool TrialData::HasQuest() const { return eventData && !eventData->quest_list.empty(); }

std::string TrialData::CategoryTitle() const {
    switch (categoryType) {
        case CategoryType::Attention:
            return TextTable::GetText("event_list_category_attention");
        case CategoryType::Beginner:
            return TextTable::GetText("event_list_category_beginner");
        case CategoryType::Rarity5:
            return TextTable::GetText("event_list_category_rarity_5");
        case CategoryType::Rarity4:
            return TextTable::GetText("event_list_category_rarity_4");
        case CategoryType::Playable:
            return TextTable::GetText("event_list_category_holding");
        case CategoryType::Unplayable:
            return TextTable::GetText("event_list_category_not_holding");
        default:
            return "";
    }
}

void TrialCell::Badge::SetTag(const Tag* tag) {
    root->SetActive(tag != nullptr);
    if (!tag) return;
    image->SetColor(tag->bgColor);
    outLine->effectColor = tag->outLineColor;
    text->SetText(TextTable::GetText("quest_level_" + std::to_string(tag->difficult)));
}

void TrialCell::TrialUnplayableObjects::Activate(const std::string& labelText) {
    for (const auto& object : activateObjects) object->SetActive(true);
    txtLockInfo->SetText(labelText);
    button->SetInteractable(false);
}

void TrialCell::TrialUnplayableObjects::Deactivate() {
    for (const auto& object : activateObjects) object->SetActive(false);
    button->SetInteractable(true);
}

void TrialCell::UpdateContent(const TrialData& row, int) {
    trialData = row;
    trialRoot->SetActive(row.eventData != nullptr);
    titleRoot->SetActive(!row.eventData);
    if (!row.eventData) return categoryTitle->SetText(row.CategoryTitle());
    Init();
    const auto event = Context::data().GetEventData(row.eventData->event_id);
    if (!event) return;
    SetEventData(*event->master);
    SetPlayerData(event->master->card_id);
}

void TrialCell::Init() {
    txtLimitTime->SetText("");
    objLimitTime->SetActive(false);
    objNotis->SetActive(true);
    Widen(*objNotis, widthObjNotisLong);
    txtNotis->SetText("");
    openPanel->SetActive(false);
    openObj->SetActive(false);
    txtTitle->SetText("");
    txtDetail->SetText("");
    button->onClick.Clear();
    button->onClick.AddListener(this, [this] { OnClickTrial(); });
}

void TrialCell::SetEventData(const Http::Event::EventBase& event) {
    using Server::Define::Game;
    const Http::Event::EventInfo& trial = *trialData.eventData;
    const bool isIntruder = event.event_type == Game::EVENT_TYPE_INTRUTION_TRIAL;
    const bool isReleased = trial.is_library || trial.stage_id == Game::TRIAL_LIBRARY_APPEAR_STAGE_ID;
    openPanel->SetActive(isIntruder || isReleased);
    openObj->SetActive(!isIntruder && isReleased);
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(event.card_id), iconImage);
    txtTitle->SetText(event.event_name);
    txtDetail->SetText(event.caption);
    if (trial.event_end_ts != 0) {
        objLimitTime->SetActive(true);
        txtLimitTime->SetText(Util::Static::GetRemainModelTransfer(trial.event_end_ts));
        Widen(*objNotis, widthObjNotisShort);
    }
    SetNotices();
    SetDifficultyBadge();
    if (trial.is_open) return trialUnplayableObjects.Deactivate();
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    trialUnplayableObjects.Activate(trial.trial_start_ts > now
                                        ? Util::IvraCommon::GetStartTimeText(trial.trial_start_ts)
                                        : TextTable::GetText("event_portal_trial_finished"));
}

void TrialCell::SetNotices() {
    std::string text;
    if (trialData.HasQuest()) {
        for (const auto& notice : trialData.eventData->quest_list.front()->notice_list) {
            if (!text.empty()) text += TextTable::GetText("event_list_trial_notis_between");
            text += notice->solo_text;
            if (notice->multi_text != notice->solo_text) text += notice->multi_text;
        }
    }
    txtNotis->SetText(text);
    Widen(*txtNotis->gameObject, txtNotis->PreferredWidth());
    objNotis->SetActive(!text.empty() && trialData.eventData->is_open);
}

void TrialCell::SetDifficultyBadge() {
    const auto difficulties = Context::data().GetEventDifficulty(*trialData.eventData);
    for (size_t i = 0; i < badges.size(); ++i) {
        const auto tag =
            i < difficulties.size() ? std::ranges::find(tags, difficulties[i], &Tag::difficult) : tags.end();
        badges[i].SetTag(tag == tags.end() ? nullptr : &*tag);
    }
}

void TrialCell::SetPlayerData(int32_t cardId) {
    constexpr int32_t kFull = 99;
    txtLuc->gameObject->SetActive(true);
    txtLuc->SetText("0");
    lucFullObj->SetActive(false);
    txtLucPlus->SetActive(false);
    const auto card = Context::data().GetCardDataByBaseId(cardId);
    const auto owned = card && card->master() ? Context::data().GetCardDataByEvolveId(card->Family()) : nullptr;
    if (!owned || !owned->individual || !owned->master()) return;
    const int32_t luck = owned->individual->luk, most = owned->BaseMaster->max_luk;
    txtLuc->SetText(std::to_string(luck));
    if (luck < most) return;
    txtLuc->gameObject->SetActive(most != kFull);
    lucFullObj->SetActive(most == kFull);
    txtLuc->SetText(Engine::Format(LucMaxColorTag, {most}));
    txtLucPlus->SetActive(luck > most);
}

// The text's place is its right end, counted from the left end of the box.
void TrialCell::UpdateNotisTxtScroll() {
    constexpr float kLead = 5;
    if (!objNotis->IsActive() || txtNotis->GetText().empty()) return;
    const float width = txtNotis->transform->Size().x, box = objNotis->transform->Size().x;
    Engine::Vector2 place = txtNotis->transform->AnchoredPosition();
    if (box > width + textScrollOption.scroll_width_margin) {
        place.x = width + 2 * kLead;
    } else if (place.x > width + kLead) {
        place.x -= textScrollOption.scroll_speed_high;
    } else if ((stop_delta_time += Engine::Time::Delta()) < textScrollOption.scroll_stop_time) {
        place.x = width + kLead;
    } else {
        place.x -= textScrollOption.scroll_speed_low;
    }
    if (place.x < 0) {
        place.x = box + width;
        stop_delta_time = 0;
    }
    txtNotis->transform->SetAnchoredPosition(place);
}

void TrialCell::OnClickTrial() {
    if (!onClickTrial || !trialData.eventData || !trialData.eventData->is_open) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    const auto callback = onClickTrial;
    callback(trialData.eventData);
}

}  // namespace Ivra::Scenes::Map::EventListDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialCell)
