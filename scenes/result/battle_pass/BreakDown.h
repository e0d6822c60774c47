#pragma once

#include <memory>

#include "data/store/model/BattlePassResultInfo.h"
#include "engine/assets/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http::BattlePass {
struct BattlePassBonusResult;
}

namespace Ivra::Scenes::Result::BattlePass {

// A condition that brings extra points, and how often the battle has met it.
class BonusCell : public Engine::Component {
public:
    Engine::Ref<Engine::Image> iconImage;  // of a card
    Engine::Ref<Engine::Text> taskLabel, achieveCount, pointLabel;
    Engine::Ref<Engine::SceneObject> incompleteOverlay, upperLimit;
    RECORD(BonusCell, iconImage, taskLabel, achieveCount, pointLabel, incompleteOverlay, upperLimit)

    void SetUp(const Http::BattlePass::BattlePassBonusResult& result);
};

// What a battle's points are made of: its words, how hard it was, and the bonuses, a group for each kind.
class PointBreakDownView : public Engine::Component {
public:
    struct BonusHolder {
        Engine::Ref<Engine::SceneObject> labelRoot;
        Engine::Ref<Engine::Transform> cellInstantiateParent;
        RECORD(BonusHolder, labelRoot, cellInstantiateParent)
    };

    Engine::Ref<Engine::Text> makeWordCount, questDifficultyRate;
    BonusHolder themeBonus, wordNumBonus, cardBonus, questBonus;
    Engine::TemplateOf<BonusCell> bonusCell;
    RECORD(PointBreakDownView, makeWordCount, questDifficultyRate, themeBonus, wordNumBonus, cardBonus, questBonus,
           bonusCell)

    void ShowBreakDown(const BattlePassResultInfo& info);

private:
    void ShowMakeWordCount(int32_t count, bool isLimit);
    void ShowDifficultyRate(double rate);
    BonusHolder* HolderOf(int32_t bonusType);  // nullptr for a kind that this client doesn't know
};

}  // namespace Ivra::Scenes::Result::BattlePass
