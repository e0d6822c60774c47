// What is shown between the phases of a battle and changes nothing in it.

#include <algorithm>

#include "assets/sound/BgmPlayer.h"
#include "battle/damage/BattleField.h"
#include "battle/damage/FieldUtil.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/Arguments.h"
#include "battle/dialogs/QuizQuestVoice.h"
#include "battle/flow/Control.h"
#include "battle/flow/Reply.h"
#include "battle/row/DispKanaOptionController.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleStageView.h"
#include "battle/view/FieldBgManger.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/StoredPrefs.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Scenes::Battle {

using Util::StoredPrefsArray;

namespace {

constexpr const char* SawPopupTypes = "SawPopupTypes";
constexpr int32_t LastLesson = 9999;  // what lies above are messages of the battle's story

}  // namespace

std::string Control::GetBossBgmName(const Common::BgSetData* bsd) {
    return bsd ? bsd->master->boss_battle_bgm : DefaultBossBgmName;
}

Engine::Routine Control::PlayBossProduct(std::shared_ptr<Common::BgSetData> bsd, std::string waveBgmName) {
    const std::string music = waveBgmName.empty() ? GetBossBgmName(bsd.get()) : waveBgmName;
    const float volume = BgmPlayer::GetVolume();
    if (bsd && music == bsd->master->nomal_battle_bgm)
        BgmPlayer::SetVolume(volume / 2, 0.1f);
    else
        BgmPlayer::Stop(0.5f);
    Quiz::QuizQuestVoice::Play(Quiz::QuizQuestVoice::Type::boss);
    co_await UiView().PlayBossStart(bsd);
    BgmPlayer::Play(music, 0.5f);
    BgmPlayer::SetVolume(volume, 0.1f);
}

Engine::Routine Control::CheckBattleMessage(int64_t waveId) { return CheckPopup(waveId, true); }
Engine::Routine Control::CheckTutorialPopup(int64_t waveId) { return CheckPopup(waveId, false); }

Engine::Routine Control::CheckPopup(int64_t waveId, bool isMessage) {
    const auto row = repository->GetBtlTutorialBase(waveId);
    if (!row || row->tutorial_type.empty()) co_return;
    const int32_t type = row->tutorial_type[0];
    if ((type > LastLesson) != isMessage) co_return;
    std::vector<int32_t> seen = StoredPrefsArray::GetInts(SawPopupTypes);
    const bool isReplayed = isMessage && Util::Context::BtlMsgReplay;
    if (std::ranges::find(seen, type) != seen.end() && !isReplayed) co_return;
    seen.push_back(type);
    co_await PopupOpen(type, std::move(seen));
}

Engine::Routine Control::PopupOpen(int32_t selectType, std::vector<int32_t> sawList) {
    GameManager& game = Game();
    const bool isScripted = std::exchange(game.IsTutorial, true);
    game.TutorialCardDragDisableAll();
    view_->foreView->CloseDetailWindow();
    const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
    if (scene && scene->sceneName() == "Ivra.Scenes.Battle.SkillWindow.Scene") {
        ZLKIT::Scene::Manager::BackSceneResultNothing();
    }
    game.battleUIManager->KanaOption->ActiveOptionRoot(false);
    game.cardManager->ResetCollision(true, false);
    while (game.OpenMenuWindow) co_await Engine::NextFrame{};

    Reply isClosed;
    game.OpenTutorialPopup(
        selectType, 0, [closed = isClosed.Callback()](int32_t) { closed(); }, true, true);
    co_await isClosed.Wait();
    game.TutorialCardDragEnableAll();
    StoredPrefsArray::SetInts(SawPopupTypes, sawList);
    game.IsTutorial = isScripted;
}

Engine::Routine Control::CheckFieldDisplay() {
    BattleField& field = *Game().BattleField;
    const std::string name = field.FieldBgName();
    const BattleStageView* stage = BattleStageView::instance;
    const FieldUnit* shown = stage ? stage->FieldBgManger->CurrentFieldUnit() : nullptr;
    const std::string shownName = shown ? shown->BgName() : "";
    if (name.empty() && shownName.empty()) co_return;
    Reply isDone;
    if (name.empty())
        FieldBgManger::PlayFieldOut(isDone.Callback());
    else if (shownName.empty())
        FieldBgManger::PlayFieldEntry(name, isDone.Callback());
    co_await isDone.Wait();
    FieldUtil::UpdateFieldButton(field.CurrentField() != nullptr);
    FieldUtil::SetFieldBuffIcon();
}

Engine::Routine Control::CheckRaid(std::shared_ptr<Common::BattleData> battleData) {
    if (battleData->extraEncountQuestId < 1) co_return;
    if (ZLKIT::Common::Time::Manager::clientTime() >= battleData->extraEncountEndTs) co_return;
    view_->foreView->WinLoseReset();
    co_await UiView().PlayExtraEncount(battleData->extraEncountEffect);
    Reply isClosed;
    ZLKIT::Scene::Manager::AddScene(
        "Battle.ExtraEncount",
        std::make_shared<ExtraEncount::Argument>(battleData, [closed = isClosed.Callback()](int32_t) { closed(); }));
    co_await isClosed.Wait();
}

}  // namespace Ivra::Scenes::Battle
