#include "scenes/lottery/summon/GachaDrop.h"

#include <utility>

#include "api/gacha/Gacha.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Gacha {

using Util::Context;

// The screens that play a draw take it away when they go.
static constexpr const char* kGroup = "Gacha.GachaDropCapsule";

namespace Summon {

void DropCapsule::OnFrame() {
    dispCount -= Engine::Time::Delta();
    if (dispCount <= 0) Engine::SceneObject::Destroy(gameObject);
}

GachaDrop* GachaDrop::Create(std::function<void()> endCallBack) {
    if (!endCallBack) return nullptr;
    auto* const drop =
        ZLKIT::GUI::Manager::Create<GachaDrop>("Prefabs/Gacha/GachaDrop/gacha_drop_capsule", nullptr, kGroup);
    drop->Setup(std::move(endCallBack));
    return drop;
}

void GachaDrop::Setup(std::function<void()> callback) {
    endCallBack = std::move(callback);
    skipBtn->onClick.AddListener(this, [this] { OnClickClose(); });
    eventReceiver->onEvent = [this](int32_t) {
        if (!dropping_.IsRunning()) dropping_ = StartRoutine(dropStart());
    };
    const auto& effects = Context::data().GachaRepository().GachaData->effectTypes;
    anim->SetTrigger("type" + std::to_string(effects.back()));
}

Engine::Routine GachaDrop::dropStart() {
    const auto prizes = Context::data().GachaRepository().GachaData->prizes;
    for (const auto& prize : prizes) {
        co_await Engine::Seconds{0.2f};
        DropCapsule* const fallen = capsuleObj.Instantiate(root);
        fallen->capsule->Setup(prize);
        const float side = Util::Random::Range(0.f, 9.f);
        fallen->anim->SetTrigger(side < 3 ? "left" : side > 6 ? "right" : "center");
        SePlayer::Play(prizes.size() > 1 ? Sound::SIM::SE_GACHA_WORDLING_MULTIPLE
                                         : Sound::SIM::SE_GACHA_WORDLING_SINGLE);
    }
    OnClickClose();
}

void GachaDrop::OnClickClose() {
    if (!std::exchange(isEnding_, true)) StartRoutine(DropEnd());
}

Engine::Routine GachaDrop::DropEnd() {
    dropping_.Stop();
    co_await Engine::Seconds{0.5f};
    Engine::SceneObject::Destroy(gameObject);
    endCallBack();
}

void GachaDrop::Skip() {
    isEnding_ = true;
    StopAllRoutines();
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Summon

namespace OpenCapsule {

itemView* itemView::Create(const Common::CapsuleView::Prize& prize) {
    auto* const view = ZLKIT::GUI::Manager::Create<itemView>("Prefabs/Gacha/gacha_open_capsule", nullptr, kGroup);
    view->capsule_ = Common::CapsuleView::Create(prize, view->place);
    view->skipBtn->onClick.AddListener(view, [view] { view->isAnimEnd = true; });
    return view;
}

void itemView::StartAnim(std::function<void()> callback) {
    capsule_->animeEvent_CapsuleEntryFinish = [this] { capsule_->SetTriggerAnime("open"); };
    capsule_->animeEvent_CapsuleOpenStart = [this](const auto&) {
        SePlayer::Play(Sound::SIM::SE_GACHA_OPEN);
        isAnimEnd = true;
    };
    capsule_->SetTriggerAnime("entry");
    StartRoutine(WaitForEnd(std::move(callback)));
}

Engine::Routine itemView::WaitForEnd(std::function<void()> callback) {
    while (!isAnimEnd) co_await Engine::NextFrame{};
    callback();
}

void itemView::Close() { Engine::SceneObject::Destroy(gameObject); }

}  // namespace OpenCapsule
}  // namespace Ivra::Scenes::Gacha

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Summon::DropCapsule)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Summon::GachaDrop)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::OpenCapsule::itemView)
VIEW_TEMPLATE("Prefabs/Gacha/GachaDrop/gacha_drop_capsule", Ivra::Scenes::Gacha::Summon::GachaDrop)
VIEW_TEMPLATE("Prefabs/Gacha/gacha_open_capsule", Ivra::Scenes::Gacha::OpenCapsule::itemView)
