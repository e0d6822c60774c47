#include "scenes/growth/limit_bonus/ResetAnim.h"

#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop {

LimitBonusResetAnim* LimitBonusResetAnim::Create(const Common::CardData& card) {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<LimitBonusResetAnim>("Prefabs/Result/limit_bonus_reset", nullptr,
                                                                "BringUp.LimitBonusTop");
    LimitBonusResetAnim& view = *instance;
    view.btnTouch->onClick.AddListener(&view, [&view] { view.anim->SetTrigger("end"); });
    view.reciver->onEvent = [&view](int32_t) { Engine::SceneObject::Destroy(view.gameObject); };
    view.stage->Show(card, card.modelId());
    view.anim->SetTrigger("entry");
    SePlayer::Play(Sound::SIM::SE_EXCEED);
    return instance;
}

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop

REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::LimitBonusResetAnim)
VIEW_TEMPLATE("Prefabs/Result/limit_bonus_reset", Ivra::Scenes::BringUp::LimitBonusTop::LimitBonusResetAnim)
