#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/hand/CardStateItem.h"
#include "data/cards/BadStateType.h"
#include "data/cards/BuffList.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// The bad states of a hand card, a letter slot or an enemy: one icon at a time, a new one each second.
//
// A hand card's view and the card itself share one map of states, so that either may change it, until RemoveStateAll
// gives the view a map of its own.
class CardStateView : public Engine::Component {
public:
    using BuffCategory = Scenes::Common::BuffCategory;
    using States = std::map<BadStateType, int32_t>;  // turns left; 0 or less never runs out

    void AddState(BadStateType addType, int32_t level);
    void RemoveState(BadStateType removeType);
    void RemoveStateAll();
    // From now on works on the card's own map; on none without a card.
    void SetupState(const std::shared_ptr<Scenes::Common::CharaData>& chara);
    // One turn has passed.
    const States& StateTurn();
    const States& StateDic() const { return *stateDic; }

    // Someone resisted a state, or a barrier blocked it; `registText` names the state and may be empty.
    void PlayRegistAnim(const std::string& registText);
    void PlayBarrierActiveAnim(const std::string& registText);
    void PlayBarrierActiveAnimOnce(const std::string& registText);
    void PlayBarrierActiveAnimEnemy(const std::string& registText);
    // The barrier as it waits; nullptr when it has no display.
    Engine::SceneObject* PlayBarrierIdleAnim(BuffCategory type, int32_t subCategory);
    void DestroyBarrier();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

    Engine::Ref<Engine::SceneObject> animRoot;
    std::vector<Engine::Ref<CardStateItem>> badStatusItems;  // that of state t is the one at t - 1
    Engine::TemplateAsset registEffectPrefab;
    Engine::TemplateAsset protectEffectPrefab;

public:
    RECORD(CardStateView, animRoot, badStatusItems, registEffectPrefab, protectEffectPrefab)

private:
    void UpdateDispList();
    CardStateItem* ItemOf(BadStateType type) const;
    Engine::Transform* EffectRoot() const;
    Engine::SceneObject* MakeBarrier() const;
    static Engine::Routine PlayOut(Engine::Ref<Engine::SceneObject> effect);

    std::shared_ptr<States> stateDic = std::make_shared<States>();
    std::vector<std::pair<BadStateType, int32_t>> dispStateList;
    float dispTime = 0;
    size_t dispIndex = 0;
    Engine::Ref<Engine::SceneObject> effectBarrier;
};

}  // namespace Ivra::Scenes::Battle
