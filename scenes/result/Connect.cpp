/*
 * Sends the result of a finished battle to the server and spreads the answer over the local data.
 * RequestBattleResult builds the request from resultBattleData and selectedBattleData, which must
 * both be set. An answer goes through TakeOver into the battle, the result and the repository,
 * then amulets are noted, a win is reported, the saved battle is deleted and the caller is called
 * last. A refusal goes to OnRefused, which decides whether the saved battle may be tried once
 * more, and the caller hears nothing.
 */
#include "scenes/result/Connect.h"

#include "api/base/Game.h"
#include "api/battle/BattleResult.h"
#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "api/tower/Tower.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "data/util/IvraCommon.h"
#include "data/util/MapRecorder.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Result {

using Util::Context;
using Util::IDataRepository;

namespace {

constexpr int32_t kPoint = 0;

// The cards as they fought, in the forms that they have now.
std::vector<std::shared_ptr<Http::Card::CardInfo>> CardsOf(const IDataRepository& store, const Http::Card::Deck& deck) {
    std::vector<std::shared_ptr<Http::Card::CardInfo>> cards;
    for (const auto& card : deck.cards) {
        // Empty places are left out, so the list can be shorter than the deck.
        if (!card) continue;
        // A copy, because the form is changed below and the answer should stay as it came.
        auto copy = std::make_shared<Http::Card::CardInfo>(*card);
        const auto known = store.GetCardDataByCardId(card->card_id);
        // The repository knows the present form. A card that it doesn't know keeps the one from
        // the answer.
        if (known && known->individual) copy->current_base_id = known->individual->current_base_id;
        cards.push_back(std::move(copy));
    }
    return cards;
}

void FillBattle(Common::BattleData& battle, const Http::Battle::BattleResultResponse& answer) {
    // Only 1 counts as a win; RequestBattleResult reads this flag afterwards to decide whether to
    // report the quest.
    battle.IsCleared = answer.cleared_mission == 1;
    battle.missionItems = answer.mission_items;
    battle.NewMissionClear = answer.new_mission_clear;
    battle.NewWords = answer.new_words;
    battle.UsrAddExp = answer.usr_add_exp;
    battle.CardAddExp = answer.card_add_exp;
    battle.UserLvUp = answer.usr_lv;
    battle.CardLvUps = answer.card_lv;
    battle.items = answer.items;
    battle.SetCards(answer.add_cards);
    battle.evolveIds = answer.evolve_ids;
    battle.AddCp = answer.add_cp;
    battle.campaiginInfo = answer.campaigin_info;
    battle.collectWord()->totalBonus = answer.gold_ivra;
    battle.collectWord()->totalBonusRate = answer.gold_ivra_bonus_rate;
}

// The choice between amulets comes last, and outlives the application.
void StoreAmulets(const Http::Battle::BattleResultResponse& answer) {
    std::string ids;
    const auto addAmulets = [&ids](const auto& items) {
        for (const auto& item : items) {
            if (!item || item->type != Server::Define::Game::PRIZE_TYPE_AMULET) continue;
            // The comma goes before each id but the first, so amulets 7 and 12 become "7,12". One
            // that was won twice is listed twice.
            ids += (ids.empty() ? "" : ",") + std::to_string(item->item_id);
        }
    };
    addAmulets(answer.items);
    // What single enemies dropped is kept with the battle and not in answer.items, so both are
    // searched.
    for (const auto& enemy : Context::data().selectedBattleData->enemyItems) addAmulets(enemy->items);
    using Setting::PrefsManager;
    // Without amulets the stored value is left untouched.
    if (!ids.empty()) PrefsManager::SetString(PrefsManager::BattleResume::RESULT_AMULET_DATA, ids);
}

// Tells of a won quest, by where it belongs.
void Report(const Common::QuestData& quest, const Http::Tower::TowerInfo* tower) {
    using Events = EventTracking::TrackName;
    using EventTracking::Wrapper;
    using Kind = Server::Define::Game;
    // Wins before the end of the main tutorial are not reported.
    if (!Tutorial::TutorialManager::IsTutorialMainComplete()) return;
    // A tower goes first, so its quest is never reported as a story or an event as well.
    if (tower) return Wrapper::Track(Events::QUEST_CLEAR_TOWER, "階数", std::to_string(tower->floor) + "階");
    const auto event = Context::data().GetEventData(quest.master->event_id);
    // A quest whose event is not found counts as story. An event of another type than a trial
    // falls through below and is not reported.
    if (!event) return Wrapper::Track(Events::QUEST_CLEAR_STORY, "クエスト名", quest.master->quest_name);
    if (event->master->event_type == Kind::EVENT_TYPE_TRIAL) {
        constexpr int32_t kAdvanced = 5;
        // A rarity of 4 is still the plain event, 5 is the advanced one.
        Wrapper::Track(event->master->trial_rarity < kAdvanced ? Events::QUEST_CLEAR_ADVENT
                                                               : Events::QUEST_CLEAR_ADVENT_ADVANCED);
    }
}

void ReturnToHub() { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", nullptr, nullptr, {}, true); }

}  // namespace

void Connect::RequestBattleResult(Callback callback) {
    const IDataRepository& store = Context::data();
    const Common::ResultData& result = *store.resultBattleData;
    const Common::BattleData& battle = *store.selectedBattleData;
    const int32_t rooms = MultiplayManager::Instance().GetTotalActiveRooms(),
                  users = MultiplayManager::Instance().GetTotalActiveUsers();
    // The argument for a lost sync is 0 as long as the sync held. Otherwise it is made from the
    // two counts: 3 rooms and 8 users give 12, and the 1 keeps it above 0 even when both counts
    // are 0.
    const auto request = Http::Battle::BattleResultRequest::Create(
        result.result, result.questId, result.words, result.wordsCount, result.missionResult, kPoint, result.deckNo,
        result.isMulti, result.room_id, result.collectWord, rooms, users, result.found_weaks_ids, result.alive_user_ids,
        battle.IsRestartTime, result.isSyncLost ? rooms + users + 1 : 0, result.quiz_ids, result.quiz_results,
        result.comboCountList, result.totalElapsedTurn);
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code, const std::string&) {
        if (!answer) return OnRefused(code);
        // This has to come before the report, which depends on the IsCleared that is set in it.
        TakeOver(*answer);
        StoreAmulets(*answer);
        const auto& quest = Context::data().selectedBattleData->questData;
        if (quest && Context::data().selectedBattleData->IsCleared) Report(*quest, answer->tower_info.get());
        // Before any screen shows: a battle that counts must not be found again.
        Util::IvraCommon::DeleteBattlePrefs();
        // An accepted result ends the row of refusals, so the next battle has its second try
        // again.
        wasRefused_ = false;
        // Last, so that whatever the caller opens finds the data already brought up to date.
        if (callback) callback(answer);
    };
    IVKT::Common::Connect::Request(request, answered, true);
}

void Connect::OnRefused(int32_t code) {
    if (code < 0) return;  // the game starts anew
    // Two codes are final at once, since sending the same battle again would not help. Any other
    // code gets one more try: the first refusal sets wasRefused_ and keeps the saved battle, and a
    // second one in a row is final and deletes it.
    const bool isFinal =
        code == ResCode::QUEST_MISSION_PARAMETER_ERROR || code == ResCode::QUEST_ALREADY_CLEARED || wasRefused_;
    // A final refusal clears the mark again, so it does not count against the next battle.
    wasRefused_ = !isFinal;
    if (isFinal) Util::IvraCommon::DeleteBattlePrefs();
    ReturnToHub();
}

void Connect::TakeOver(const Http::Battle::BattleResultResponse& answer) {
    IDataRepository& store = Context::data();
    FillBattle(*store.selectedBattleData, answer);
    store.UpdateUser(answer.usr);
    Common::ResultData& result = *store.resultBattleData;
    // The result may still hold the infos of an earlier answer, and they must not be shown again.
    result.resultInfos.clear();
    for (const auto& info : answer.battle_pass_infos) {
        if (info) result.resultInfos.push_back(std::make_shared<BattlePass::BattlePassResultInfo>(info));
    }
    // Without any info the repository keeps what it has.
    if (!result.resultInfos.empty()) store.BattlePassRepository().SetAfterBattlePassData(result.resultInfos);
    result.userLevelRewards = answer.user_level_rewards;
    for (const auto& quest : answer.quest_list) result.oepn_quest_id_list.push_back(quest->quest_id);
    result.oepn_quest_id_list.insert(result.oepn_quest_id_list.end(), answer.release_quest_ids.begin(),
                                     answer.release_quest_ids.end());
    store.SaveUserRank_Open = answer.user_rank_up;
    // The deck's cards go in before the new ones. CardsOf has to read the forms from the
    // repository before this update writes to it.
    if (answer.deck) store.UpdateUserCardDataList(CardsOf(store, *answer.deck));
    store.UpdateUserCardDataList(answer.add_cards);
    store.updateClearQuest(answer.clear_quest);
    store.updateQuestOpenList(answer.area_list, answer.clear_quest);
    if (answer.clear_quest) store.UpdateQuestData({answer.clear_quest});
    if (answer.update_stage_data) store.UpdateStageData(answer.update_stage_data);
    store.updateGetItem(answer.clear_item);
    Util::MapRecorder& recorder = store.MapRecorder();
    // Several areas may be released at once, but the recorder takes just the first.
    if (!answer.release_story_area_infos.empty())
        recorder.ReleaseSotryAreaInfo = answer.release_story_area_infos.front();
    if (answer.complete_story_area_info) {
        recorder.CompleteStoryAreaInfo = answer.complete_story_area_info;
        // A completed area makes the remembered list out of date, so it is dropped.
        recorder.LastAreaList.reset();
    }
    if (!answer.release_story_map_infos.empty()) recorder.SetReleaseStoryMapInfo(answer.release_story_map_infos);
    // The block reads tower_info without a check, so a true result must mean that the answer had
    // one.
    if (store.UpdateTowerDataSingle(answer.tower_info)) {
        const auto tower = store.GetTowerBaseDataById(answer.tower_info->base_id);
        // The name is set only at the top: with a max_floor of 30, floor 29 sets nothing and floor
        // 30 does.
        if (tower && answer.tower_info->floor >= tower->master->max_floor) store.eventClearName = tower->master->name;
    }
    store.ReleasedQuestIdList = answer.release_quest_ids;
}

}  // namespace Ivra::Scenes::Result
