// The large banners at the beginning of a quest, when the boss comes, and when somebody unexpected turns up.

#include "assets/sound/SePlayer.h"
#include "assets/sound/SoundResource.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/QuestStart.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleStageView.h"
#include "battle/view/BattleUIView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/resources/SceneResourceContainer.h"
#include "engine/assets/Resources.h"

namespace Ivra::Scenes::Battle {

using Engine::Ref;
using Engine::Routine;

Routine BattleUIView::LoadBanner(std::string name, Engine::TemplateAsset& banner) const {
    Util::SceneResourceContainer& resources = *Game().battleResources;
    co_await resources.LoadAbObject(name + ".prefab", {});
    banner = resources.GetLodeadObject(name + ".prefab");
}

// Ends with the banner's event 0.
Routine BattleUIView::PlayBanner(Ref<Engine::SceneObject> banner, std::function<void(int32_t)> onEvent) {
    const auto isOver = std::make_shared<bool>(false);
    banner->SetActive(true);
    auto* receiver = banner->GetComponentInChildren<IVKT::Animation::EventReceiver>(true);
    if (!receiver) {
        if (onEvent) onEvent(1);
        co_await Engine::Seconds{1};
        co_return;
    }
    receiver->onEvent = [isOver, onEvent](int32_t id) {
        if (id == 0) *isOver = true;
        if (onEvent) onEvent(id);
    };
    while (banner && !*isOver) co_await Engine::NextFrame{};
}

Routine BattleUIView::PlayQuestStart(bool isRestart) {
    if (isRestart || Game().BattleData->IsLive()) co_return;
    Engine::Animator::SetMissingEvents("start", {0});
    Engine::Animator::SetMissingEvents("start_leader", {0});
    const Player* local = Party().LocalPlayer();
    const bool hasLeader = local && local->Deck().enableLdAbility && local->Deck().leader;
    questStartGo->gameObject->SetActive(true);
    if (hasLeader) questStartGo->Setup(local->Deck().leader->param);
    questStartAnimator->SetTrigger(hasLeader ? "start_leader" : "start");
    co_await PlayBanner(questStartGo->gameObject, {});
    if (questStartGo) Engine::SceneObject::Destroy(questStartGo->gameObject);
}

Routine BattleUIView::PlayBossStart(std::shared_ptr<Common::BgSetData> bsd) {
    if (!bossStartGo) co_return;
    const auto switchStage = [bsd](int32_t id) {
        BattleStageView* stage = BattleStageView::instance;
        if (id == 1 && stage) stage->StartRoutine(stage->SwitchBossStage(bsd));
    };
    ShowMenu(false);
    co_await PlayBanner(bossStartGo, switchStage);
    ShowMenu(true);
    if (bossStartGo) bossStartGo->SetActive(false);
}

Routine BattleUIView::PlayExtraEncount(std::string name) {
    Engine::TemplateAsset banner;
    std::shared_ptr<IVKT::Sound::SoundResource> sounds;  // the banner's own
    if (!name.empty()) {
        co_await LoadBanner(name, banner);
        sounds = IVKT::Sound::SoundResource::Request("se_" + name);
        if (sounds) co_await sounds->CheckDone();
    }
    if (!banner) banner = Engine::Resources::LoadTemplate("Prefabs/Battle/battle_boss_extraencount");
    if (!banner) co_return;
    SePlayer::Stop();
    ShowMenu(false);
    co_await PlayBanner(banner->Instantiate(bossStartRootGo), {});
    ShowMenu(true);
    SePlayer::Stop();
}

}  // namespace Ivra::Scenes::Battle
