#include "battle/flow/Control.h"

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "battle/damage/AttackParam.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/GameMultiplay.h"
#include "battle/flow/Room.h"
#include "battle/flow/Scene.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/row/SkillTextView.h"
#include "battle/view/WaveScenarioFacade.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Settings.h"
#include "engine/frame/Time.h"
#include "framework/ui/factory/Manager.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr float BattleTimeScale = 1.2f;

}  // namespace

BattleServices BattleServices::current;

Control::Control() = default;
Control::~Control() = default;

void Control::OnCreate() {
    sync_ = gameObject->AddComponent<GameMultiplay>();
    Room::Enter(*this);
    SePlayer::RemoveCueSheet(SePlayer::SIM);
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
    BattleServices::current.closeOuterViews();
}

void Control::OnFirstFrame() {
    Util::IDataRepository& store = Util::Context::data();
    store.initAverageFrameRate();
    store.startAverageFrameRate();
}

void Control::OnFrame() {
    mode_->proc();
    Util::Context::data().updateAverageFrameRate();
}

void Control::OnDisable() {
    StopAllRoutines();
    Engine::Time::SetScale(1);
    GameManager* game = GameManager::Instance();
    if (game && game->playerManager) {
        for (Battle::Player* player : game->playerManager->Players()) {
            if (player && player->HasDeck()) player->Deck().ResetAbilityDisable();
        }
    }
    Room::Leave(*this, game && !game->isSoloDeck);
    SePlayer::Stop();
    BgmPlayer::ResetVolume();
    SePlayer::AddCueSheet(SePlayer::SIM);
    if (game) game->battleResources->Clear();
}

void Control::OnPause(bool isPaused) {
    if (isPaused) FlushSnapshot();
}
void Control::OnQuit() { FlushSnapshot(); }

void Control::SaveSnapshot(State state) {
    Util::Context::data().resumeData().SaveData(static_cast<int32_t>(state), usedWordIdList);
    Engine::Settings::Flush();
}

// The device may end the client at any time after this.
void Control::FlushSnapshot() {
    Util::Context::data().resumeData().SavePrefs();
    Engine::Settings::Flush();
}

void Control::OnInit() { BattleServices::current.closeOuterViews(); }

void Control::OnStart() {
    if (!isBoot_) return;
    Engine::Time::SetScale(BattleTimeScale);
    BattleServices::current.setLoadingDisplay(true);
    Util::ScreenServices::current.startIndicator(true);
    repository = &Util::Context::data();
    SetModeDirect(State::BattleStart);
}

void Control::StartControl() {
    if (!isBoot_) return;
    isBoot_ = false;
    StartRoutine(ZLKIT::GUI::Manager::CreateAsync(
        [self = Engine::Ref<Control>(this)](Engine::SceneObject* made) {
            if (self && made) self->view_ = made->GetComponent<View>();
        },
        "Prefabs/Battle/BattleView", nullptr, "Battle"));
}

void Control::OnOverrideDestroyScene() { UnLoadScenarioSystem(); }

void Control::UnLoadScenarioSystem() {
    _waveScenarioFacade.reset();
    BattleServices::current.destroyScenarioSystem();
}

Control::State Control::GetState(State state) {
    const auto battle = Util::Context::data().selectedBattleData;
    if (!battle) return state;
    if (battle->IsQuiz()) return GetStateQuiz(state);
    return battle->IsLive() ? GetStateLive(state) : state;
}

Control::State Control::GetStateQuiz(State state) {
    switch (state) {
        case State::TurnStart:
            return State::TurnStartQuiz;
        case State::Player:
            return GameManager::Instance()->isSoloDeck ? State::Player : State::PlayerMultiQuiz;
        case State::CheckWord:
            return State::CheckWordQuiz;
        case State::PlayerAttack:
            return State::PlayerAttackQuiz;
        case State::TurnEnd:
            return State::TurnEndQuiz;
        default:
            return state;
    }
}

Control::State Control::GetStateLive(State state) {
    switch (state) {
        case State::TurnStart:
            return State::TurnStartLive;
        case State::Player:
            return State::PlayerLive;
        case State::PlayerAttack:
            return State::PlayerAttackLive;
        case State::TurnEnd:
            return State::TurnEndLive;
        default:
            return state;
    }
}

void Control::InitWord() {
    for (Word* word : Game().Words()) {
        if (!word) continue;
        word->wordChara->StopSkillFix();
        SlotRow().GetSkillTextView(word->index)->Hide();
        if (const auto attacker = word->Attacker(); attacker && attacker->charaData) {
            attacker->charaData->buffList.ClearBuffAffect();
            attacker->SetCharaData(nullptr);
        }
        word->SetAttacker(nullptr);
        DestroyWordBuffEffect(word);
    }
}

}  // namespace Ivra::Scenes::Battle
