// The battle ends. A victory is kept on the device until the server has heard of it.

#include <algorithm>
#include <utility>

#include "api/base/Game.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/BattlePopups.h"
#include "battle/dialogs/QuizQuestVoice.h"
#include "battle/dialogs/QuizResultView.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/Control.h"
#include "battle/flow/ResultArgument.h"
#include "battle/flow/Room.h"
#include "battle/flow/Scene.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleMenuButtonView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Settings.h"
#include "engine/reflect/Json.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr int32_t FortunetellingQuest = 539050601;

}  // namespace

void Control::BattleEnd_Init() {
    view_->foreView->CloseDetailWindow();
    view_->foreView->DeckView->CloseWindow();
    view_->stampWindowView->CloseWindow();
    GameManager& game = Game();
    game.DisableSkillWindow = game.DisableDeckWindow = game.DisableBackKey = true;
    BeginState();
}

void Control::BattleEnd_Proc() {
    switch (phaseStep_) {
        case 0:
            StartRoutine(ProcBattleEnd());
            break;
        case 1:
            StartRoutine(ProcBattleEndWin());
            break;
        case 2:
            StartRoutine(ProcBattleEndLose());
            break;
        case end:
            EndState();
            break;
    }
    CheckDisconnectAction();
}

Engine::Routine Control::ProcBattleEnd() {
    const Phase phase(*this);
    GameManager& game = Game();
    if (!Party().IsAlive()) Party().OnPlayerDeadEvent();
    isContinue = IsContinue::None;
    game.DisableSkillWindow = game.DisableDeckWindow = true;
    while (game.isDisconnectActionProcessing) co_await Engine::NextFrame{};
    co_await Engine::Seconds{0.8f};
    CloseMenuWindowIfOpened();
    phase.Go(game.IsWin ? 1 : 2);
}

Engine::Routine Control::ProcBattleEndWin() {
    const Phase phase(*this);
    GameManager& game = Game();
    const auto battle = repository->selectedBattleData;
    const bool isStoryOnly = battle->IsStoryOnly();

    // First of all the victory is made safe: whatever happens from here on, it counts.
    BattleMissionClearCheck();
    if (!battle->collectWord()->missions.empty()) {
        battle->collectWord()->CollectBonusStage(battle->questData->master->quest_id);
    }
    const auto result = std::make_shared<Common::ResultData>(MakeResult());
    StoreResult(*result);

    view_->foreView->MenuBtnView->MenuButton->SetInteractable(false);
    DispWordController& row = SlotRow();
    for (int32_t slot = 0; slot < WordManager::WordMax; ++slot) row.ActiveCharaImage(slot, false);
    UiView().SwitchPlayerWindow(-1);
    if (!isStoryOnly) {
        Quiz::QuizQuestVoice::Play(Quiz::QuizQuestVoice::Type::clear);
        BgmPlayer::Stop(0.5f);  // the victory has a tune of its own
        co_await view_->foreView->PlayWin();
    }

    result->isMulti = game.isMultiplay;
    result->alive_user_ids = ConnectedUserIds();
    if (game.isMultiplay) co_await UpdateBattleRoomInfo();
    co_await StartSyncWaitBattleEnd();
    while (!isStoryOnly && !view_->foreView->IsWinLoseAnimEnd()) co_await Engine::NextFrame{};
    BgmPlayer::Play("bgm_battle_result", 0.5f);
    SePlayer::Stop();
    result->isSyncLost = game.AllPlayerSyncLost;
    StoreResult(*result);

    co_await CheckRaid(battle);
    if (battle->IsQuiz() && battle->QuizType == QuizQuestType::Normal) {
        view_->foreView->WinLoseReset();
        Quiz::QuizResultView::Create(battle->quizData->QuizCorrectAnsweredNum, [this, battle] { BattleEnd(battle); });
    } else {
        BattleEnd(battle);
    }
}

std::vector<int64_t> Control::ConnectedUserIds() const {
    std::vector<int64_t> ids;
    for (const Battle::Player* player : Party().Players()) {
        if (!player->IsDisconnected) ids.push_back(player->userId);
    }
    return ids;
}

Common::ResultData Control::MakeResult() const {
    const GameManager& game = Game();
    const auto battle = repository->selectedBattleData;
    Common::ResultData result;
    result.result = game.IsWin ? 1 : 0;
    result.questId = battle->questData->master->quest_id;
    result.deckNo = battle->IsStoryOnly() ? -1 : repository->selectedDeckNo();
    result.isMulti = game.isMultiplay;
    result.room_id = Room::Id();
    result.alive_user_ids = ConnectedUserIds();
    result.isSyncLost = game.AllPlayerSyncLost;
    result.totalElapsedTurn = game.TotalElapsedTurn;
    result.comboCountList = repository->BattleLogRepository().GetComboArray();
    result.found_weaks_ids = battle->FoundWeaksIds;
    if (battle->quizData) {
        for (const auto& [question, isRight] : battle->quizData->CorrectAnswerRate) {
            result.quiz_ids.push_back(question);
            result.quiz_results.push_back(isRight);
        }
    }
    if (!game.IsWin) return result;

    for (const auto& [word, count] : usedWordIdList) {
        result.words.push_back(word);
        result.wordsCount.push_back(count);
    }
    result.missionResult = battle->missionClear;
    for (const auto& mission : battle->collectWord()->missions) result.collectWord.push_back(mission->count);
    return result;
}

void Control::StoreResult(const Common::ResultData& result) {
    repository->resultBattleData = std::make_shared<Common::ResultData>(result);
    Setting::PrefsManager::SetString("ResultData", Engine::ToJson(result));
    Engine::Settings::Flush();
}

void Control::BattleMissionClearCheck() {
    const GameManager& game = Game();
    Common::BattleData& battle = *repository->selectedBattleData;
    battle.LessMissionClear(MissionType::LESS_N_BREAK_BLOCK_CLEAR, game.BreakBlockCount);
    const auto& missions = battle.MissionDatas();
    for (size_t i = 0; i < missions.size(); ++i) {
        switch (static_cast<MissionType>(missions[i]->master->mission_type)) {
            case MissionType::NEVER_DAMAGE_CLEAR:
                battle.missionClear[i] = game.IsNoDamage;
                break;
            case MissionType::UNUSED_SKILL_HEAL_CLEAR:
                battle.missionClear[i] = game.IsUnusedHeal;
                break;
            case MissionType::NEVER_DAMAGE_SPIKE_CLEAR:
                battle.missionClear[i] = game.IsNoSpikeDamage;
                break;
            case MissionType::NEVER_PALSY_CLEAR:
                battle.missionClear[i] = game.IsNoElectricDamage;
                break;
            case MissionType::NEVER_DAMAGE_DOOM_CLEAR:
                battle.missionClear[i] = game.IsNoTimeBomb;
                break;
            case MissionType::NO_CONTINUE_CLEAR:
                battle.missionClear[i] = game.IsNoContinue;
                break;
            default:
                break;  // judged during the battle
        }
    }
}

void Control::BattleEnd(std::shared_ptr<Common::BattleData> battleData) {
    const auto argument = std::make_shared<Result::Argument>(Game().IsWin);
    const BattleServices& services = BattleServices::current;
    const char* scene = nullptr;
    const BattleServices::Fortune* fortune = nullptr;
    switch (battleData->questData->master->quest_id) {
        case Server::Define::Game::WATER_DEVINATION_QUEST_ID:
            scene = "Common.Collabo.WaterDivination.Animation";
            fortune = &services.waterDivination;
            break;
        case FortunetellingQuest:
            scene = "Common.Fortunetelling.Animation";
            fortune = &services.fortunetelling;
            break;
        default:
            LeaveFor("Result", argument);
            return;
    }
    (*fortune)(std::make_shared<IVKT::Scene::ChangeSceneExecutor>("Result", argument),
               [self = Engine::Ref<Control>(this), scene, argument](Engine::Value fortuneArgument) {
                   if (!self) return;
                   if (!fortuneArgument) {
                       self->LeaveFor("Result", argument);
                       return;
                   }
                   BgmPlayer::Stop(0.5f);
                   self->LeaveFor(scene, fortuneArgument);
               });
}

void Control::LeaveFor(const std::string& sceneId, Engine::Value argument) {
    scene_->OnNextScene(sceneId, std::move(argument));
    SetModeDirect(State::None);
}

void Control::BattleEnd_Term() {
    const GameManager& game = Game();
    if (CurrentState() == State::BattleEnd) SetModeDirect(State::Term);
    if (!game.isMultiplay || game.isMasterClient || game.IsWin || !game.IsEnableContinue) return;
    if (isContinue != IsContinue::None) {
        GuestContinue(isContinue == IsContinue::Yes);
        return;
    }
    continueThinkingPopup = ContinueThinkingPopup::Create(view_->transform, [this] {
        if (std::exchange(isPopupDisp, false)) RequestRetire(true);
    });
    isPopupDisp = true;
    view_->foreView->CloseDetailWindow();
    view_->foreView->DeckView->CloseWindow();
}

}  // namespace Ivra::Scenes::Battle
