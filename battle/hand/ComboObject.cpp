#include "battle/hand/ComboObject.h"

#include "battle/flow/GameManager.h"
#include "battle/flow/View.h"
#include "battle/view/BattleComboView.h"
#include "battle/view/BattleForeView.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::ComboObject)

namespace Ivra::Scenes::Battle {

namespace {

void Show(Engine::Image& image, const std::vector<Engine::SpriteAsset>& sprites, int32_t index) {
    const auto i = static_cast<size_t>(index);
    if (i < sprites.size()) image.SetSprite(sprites[i]);
}

}  // namespace

void ComboObject::OnFirstFrame() {
    isPlayEnd = false;
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

void ComboObject::SetCount(int32_t num, int32_t ones, int32_t dec) {
    Show(*count, numSprites, num - 1);
    Show(*rateOnes, rateOnesSprites, ones);
    Show(*rateDecimal, rateDecimalSprites, dec);
}

void ComboObject::OnAnimEvent(int32_t id) {
    if (id != 0 && id != 1) return;
    isPlayEnd = true;
    if (id == 1) GameManager::Instance()->view->foreView->ComboView->ComboAnimMove();
}

}  // namespace Ivra::Scenes::Battle
