// The beginning of a battle: everything is loaded, the members meet, the first hand is dealt.

#include <algorithm>
#include <string_view>

#include "api/story/Story.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "assets/sound/VoicePlayer.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/FieldUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/QuizQuestVoice.h"
#include "battle/dialogs/SkillWindowView.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/Control.h"
#include "battle/flow/Reply.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleMenuButtonView.h"
#include "battle/view/BattleStageView.h"
#include "battle/view/FieldBgManger.h"
#include "battle/view/WaveScenarioFacade.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr const char* SoundFile = ".acb";

// "eff_unq123_fire" has its sounds in "se_eff_unq123"; nothing for an effect without sounds of its own.
std::string UniqueSoundSheet(std::string_view effectName) {
    while (!effectName.empty()) {
        const std::string_view part = effectName.substr(0, effectName.find('_'));
        if (part.find("unq") != part.npos) return "se_eff_" + std::string(part);
        effectName.remove_prefix(std::min(part.size() + 1, effectName.size()));
    }
    return "";
}

// What a battle has to load before it begins.
class SoundList {
public:
    std::vector<std::string> sheets{"battle", "voice_set", "voice_combo", "battle_skill_unique"};
    std::vector<std::string> downloads;

    void AddSheet(const std::string& sheet) {
        if (!sheet.empty()) sheets.push_back(sheet);
    }
    void AddDownload(const std::string& sheet) {
        if (sheet.empty()) return;
        downloads.push_back(sheet + SoundFile);
        sheets.push_back(sheet);
    }
    void AddSkill(Util::IDataRepository& store, const Common::SkillData* skill) {
        if (!skill) return;
        for (const auto& affect : skill->skillAffect) {
            if (!store.IsUniqueEffect(affect.skill_effect_id)) continue;
            if (const auto effect = store.GetSkillEffectData(affect.skill_effect_id)) {
                AddDownload(UniqueSoundSheet(effect->effect_name));
            }
        }
    }
};

}  // namespace

void Control::BattleStart_Init() {
    SePlayer::SetVolume(0, 0);
    repository->selectedBattleData->SetCollectWord(nullptr);
    ActivePlayerIdx = waveQuizIndex = quizIndex = 0;
    BeginState();
}

void Control::BattleStart_Proc() {
    if (!view_ || !GameManager::Instance()) return;
    const auto battle = repository->selectedBattleData;
    switch (phaseStep_) {
        case 0:
            StartRoutine(InitializeScenarioSystemAsync());
            StartRoutine(ProcBattleStageLoad());
            break;
        case 1:
            ProcBattleStartSetting();
            break;
        case 2:
            StartRoutine(ProcBattleStartSync());
            break;
        case 3:
            ProcBattleStartAssistSetting();
            break;
        case 4:
            if (battle->startScenario) {
                StartRoutine(PlayScenario(battle->startScenario, [phase = Phase(*this)] { phase.Go(5); }));
            } else {
                phaseStep_ = 5;
            }
            break;
        case 5:
            if (battle->IsStoryOnly()) {
                Game().IsWin = true;
                nextState_ = State::BattleEnd;
                Util::ScreenServices::current.stopIndicator(true);
                SePlayer::ResetVolume(0);
                phaseStep_ = end;
            } else {
                StartRoutine(ProcBattleStart());
            }
            break;
        case end:
            EndState();
            break;
    }
}

void Control::BattleStart_Term() { SetModeDirect(nextState_); }

Engine::Routine Control::ProcBattleStageLoad() {
    const Phase phase(*this);
    GameManager& game = Game();
    view_->SetupSubView();
    while (game.WordCreateCnt < WordManager::WordMax || game.SkillTextCreateCnt < WordManager::WordMax) {
        co_await Engine::NextFrame{};
    }
    while (!GameManager::IsEnableWordManager() || !game.wordManager->IsReady()) co_await Engine::NextFrame{};

    BattleStageView::Create(view_->stageViewPos->transform, "Battle");
    RestartWave = repository->resumeData().data.wave;

    const auto battle = repository->selectedBattleData;
    const auto bgSet = repository->GetBgSetData();
    SoundList sounds;
    sounds.AddSheet(Common::BgSetData::GetComboResultSound(bgSet.get()));
    if (!battle->QuizVoiceFilename.empty() && VoicePlayer::IsDownloaded()) {
        if (!VoicePlayer::VoiceExists(battle->QuizVoiceFilename)) {
            sounds.downloads.push_back(battle->QuizVoiceFilename + SoundFile);
        }
        sounds.AddSheet(battle->QuizVoiceFilename);
    }
    if (IsHighQuality()) {
        for (const auto& [player, cardIds] : game.playerDecks) {
            for (const int32_t id : cardIds) {
                const auto card = repository->GetCardDataByBaseId(id);
                if (!card) continue;
                sounds.AddSkill(*repository, card->SuperSkillData().get());
                for (const auto& skill : card->SubSkillDatas()) sounds.AddSkill(*repository, skill.get());
            }
        }
    }
    Reply isDownloaded;
    Util::SceneResourceContainer::DownloadNotExistAsset(sounds.downloads, isDownloaded.Callback());
    co_await isDownloaded.Wait();

    BattleServices::current.setLoadingDisplay(true);
    Util::ScreenServices::current.startIndicator(false);
    co_await game.battleResources->LoadSoundResource(sounds.sheets);

    game.liveSetData = nullptr;
    if (battle->IsLive()) co_await ProcLiveAssetLoad();
    co_await BattleStageView::instance->LoadStage(std::max(RestartWave, 1));
    while (!game.IsReady()) co_await Engine::NextFrame{};

    if (RestartWave < 1) {
        repository->resumeData().FinishResume();
        BgmPlayer::Play(Common::BgSetData::GetBgmName(*battle->questData, bgSet.get(), 0), 0.5f);
        phase.Go(1);
    } else {
        nextState_ = State::BattleRestart;
        phase.Go(end);
    }
    co_await LoadField();
}

Engine::Routine Control::LoadField() {
    const int32_t fieldId = repository->selectedBattleData->questData->master->quest_field_id;
    if (fieldId < 1) co_return;
    BattleField& field = *Game().BattleField;
    field.SetStageField(fieldId);
    if (const std::string name = field.FieldBgName(); !name.empty()) {
        Reply isShown;
        FieldBgManger::PlayFieldEntry(name, isShown.Callback());
        co_await isShown.Wait();
    }
    FieldUtil::UpdateFieldButton(true);
}

void Control::InitializeScenarioSystem() { StartRoutine(InitializeScenarioSystemAsync()); }

Engine::Routine Control::InitializeScenarioSystemAsync() {
    const auto battle = repository->selectedBattleData;
    const auto initializer = BattleServices::current.scenarioInitializer();
    if (!battle->useWaves().empty()) {
        _waveScenarioFacade =
            std::make_unique<Model::WaveScenarioFacade>(battle->useWaves(), Util::Context::BtlMsgReplay);
        if (initializer) co_await _waveScenarioFacade->ScenarioSystemInitialize(initializer);
        _waveScenarioFacade->PlayOnWaveStart.AddListener(this, [this] { CloseAllWindows(); });
        _waveScenarioFacade->PlayOnWaveEnd.AddListener(this, [this] { CloseAllWindows(); });
    }
    if (battle->startScenario && initializer) {
        co_await initializer->InitializeAsync(battle->startScenario->chapter_file_name);
        while (!initializer->IsInitialized() && !initializer->IsLoadError()) co_await Engine::NextFrame{};
    }
}

void Control::ProcBattleStartSetting() {
    GameManager& game = Game();
    game.IsWin = game.AllPlayerSyncLost = false;

    BattleUIView& ui = UiView();
    ui.SetupPlayerInfo();
    ui.DispQuizResetButton();
    ui.CreatePlayerInfo();
    const bool isLive = game.BattleData->IsLive();
    ui.HPGauge->gameObject->SetActive(!isLive);

    game.cardManager->StartRoutine(game.cardManager->CreateHands());
    BattleForeView& fore = *view_->foreView;
    charaDetail = fore.SkillWindowView;
    DispWordController& row = SlotRow();
    row.DeactiveUpperSheet();

    game.DelegateRestartGameSet([this] { RestartGame(); });
    game.DelegateFlickMultiplaySet([this](const SelectedCardReplicationInfo& info) { OnSetCardMultiplay(info); });
    game.DelegateFlickSet([this](int32_t index) { OnSetCard(index); });

    if (!game.IsTutorial) SetFooterButtonsEvent(game.isSoloDeck && !isLive);
    fore.MenuBtnView->HandsBtn->SetInteractable(false);
    row.isEnableInput = false;
    view_->stampWindowView->CloseWindow();
    ui.ActivePlayerWindow(false);
    game.DisableSkillWindow = game.DisableDeckWindow = true;
    Party().SetPlayerDeadEvent([this] { OnPlayerDead(); });

    const bool hasEquipment = IsDisplayEquipButton();
    ui.EquipActivateButton->gameObject->SetActive(hasEquipment);
    if (hasEquipment) {
        ui.EquipActivateButton->Initialize([this] { OnClickEquipActivateButton(); });
        // Or its place would look empty, and ready, until the first turn.
        ui.EquipActivateButton->SetEquipItem(Party().GetPlayer(ActivePlayerIdx)->EquipData);
        ui.EquipActivateButton->PlayAnimation(EquipActivateButton::AnimationType::Off);
    }
    isSet_ = true;
    phaseStep_ = 2;
}

void Control::SetFooterButtonsEvent(bool soloPlay) {
    const auto wire = [this](Engine::Button* button, void (Control::*onClick)()) {
        button->onClick.RemoveListeners(this);
        button->onClick.AddListener(this, [this, onClick] { (this->*onClick)(); });
    };
    BattleMenuButtonView& menu = *view_->foreView->MenuBtnView;
    wire(menu.MenuButton, &Control::OnClickMenu);
    wire(menu.HandsBtn, &Control::OnClickHandsWindow);
    if (!soloPlay) wire(menu.StampWindowButton, &Control::OnClickStampWindow);
}

bool Control::IsDisplayEquipButton() const {
    const GameManager& game = Game();
    if (game.BattleData->IsLive() || game.BattleData->IsQuiz()) return false;
    return std::ranges::any_of(Party().Players(),
                               [](const Battle::Player* player) { return player->EquipData != nullptr; });
}

Engine::Routine Control::ProcBattleStartSync() {
    const Phase phase(*this);
    GameManager& game = Game();
    QueueEarlyRoomEvents();
    const auto isMissing = [](const Engine::Ref<CardView>& card) { return !card; };
    while (game.cardManager->cardViews().empty() || std::ranges::any_of(game.cardManager->cardViews(), isMissing)) {
        co_await Engine::NextFrame{};
    }
    CheckDisconnectAction();
    leaveUserInfo.clear();
    view_->stampWindowView->SetupStamp();
    while (view_->stampWindowView->IsLoading()) co_await Engine::NextFrame{};

    co_await StartSyncFirst();
    if (game.isMultiplay) co_await Engine::Seconds{0.4f};
    CheckDisconnectAction();
    if (!game.isMultiplay) {
        const auto& quest = game.BattleData->questData->master;
        if (quest) game.IsEnableContinue = quest->is_enable_continue;
    }
    co_await StartSyncPlayer();
    if (game.isMultiplay) co_await Engine::Seconds{0.5f};
    phase.Go(3);
}

void Control::ProcBattleStartAssistSetting() {
    if (!Game().isSoloDeck) {
        for (Battle::Player* player : Party().Players()) player->Deck().SetupAssistCards();
    }
    phaseStep_ = 4;
}

Engine::Routine Control::PlayScenario(std::shared_ptr<Http::Story::Scenario> scenario,
                                      std::function<void()> onFinished) {
    CloseAllWindows();
    Util::ScreenServices::current.stopIndicator(true);
    SePlayer::ResetVolume(0);
    if (const auto executor = BattleServices::current.scenarioExecutor()) {
        co_await executor->StartScenarioAsync(Scenario::ScenarioTranslator::BaseDataToStructure(*scenario));
    }
    onFinished();
}

Engine::Routine Control::ProcBattleStart() {
    const Phase phase(*this);
    GameManager& game = Game();
    while (game.CardCreateCnt != CardManager::HandCardNum) co_await Engine::NextFrame{};
    PlayerManager& party = Party();
    for (Battle::Player* player : party.Players()) {
        player->Deck().InitializeDeck();
        player->Deck().LastPosIndex = -1;
    }
    PlayerDeck& deck = party.LocalPlayer()->Deck();
    if (!game.isMultiplay || party.LocalPlayer()->userId == party.GetPlayer(0)->userId) co_await deck.SetupCanvas();

    UiView().OnClickPlayerInfo(party.LocalPlayerIndex(), true, false, false);
    deck.DeckMissionClearCheck();
    view_->foreView->MenuBtnView->HandsBtn->SetInteractable(!game.IsTutorial);
    Util::ScreenServices::current.stopIndicator(true);
    SePlayer::ResetVolume(0);
    Quiz::QuizQuestVoice::Play(Quiz::QuizQuestVoice::Type::start);
    co_await UiView().PlayQuestStart(false);

    game.DisableDeckWindow = false;
    nextState_ = State::WaveStart;
    phase.Go(end);
}

}  // namespace Ivra::Scenes::Battle
