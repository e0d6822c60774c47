#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/result/battle_pass/Model.h"

namespace Ivra::Scenes::Result::BattlePass {

// The name of the player's rank.
class RankCell : public Engine::Component {
public:
    Engine::Ref<Engine::Text> rankText, rankUpText;
    Engine::Ref<Engine::Animator> anim;  // trigger "jump"
    RECORD(RankCell, rankText, rankUpText, anim)

    void SetUp(const RankPtr& rank, bool isRankUp);
    void ScaleJump() { anim->SetTrigger("jump"); }
};

// What a rank begins with. For a player with the paid pass, the rewards of both lanes take turns.
class BattlePassResultRewardItem : public Engine::Component {
public:
    Engine::Ref<Common::DropItemPart> rewardObjectNormal, rewardObjectPaid;
    Engine::Ref<Engine::Animator> anim;  // state "turns"
    Engine::Ref<Engine::Text> rankText, specialNameText;
    Engine::Ref<Engine::SceneObject> specialNameObject, checkMark;
    RECORD(BattlePassResultRewardItem, rewardObjectNormal, rewardObjectPaid, anim, rankText, specialNameText,
           specialNameObject, checkMark)

    // Without a rank, there is no cell.
    void SetReward(const RankPtr& rank, bool isPaidUser);
    void SetCheck(bool isCheck) { checkMark->SetActive(isCheck); }
    void SetRankText(const std::string& text) { rankText->SetText(text); }

private:
    int32_t shownRank_ = 0;
};

// The gauge towards the next rank, which the points fill, over what the next ranks bring.
class BattlePassProgressView : public Engine::Component {
public:
    Engine::Ref<RankCell> rankCell;
    Engine::Ref<BattlePassResultRewardItem> pickupRewardItem;          // the next rank with a name of its own
    std::vector<Engine::Ref<BattlePassResultRewardItem>> rewardItems;  // the rank reached, and those that follow
    std::vector<Engine::Ref<Engine::SceneObject>> rankGauge;           // behind each of them, what joins it to the next
    Engine::Ref<Engine::Transform> imageGaugeExpBar;
    Engine::Ref<Engine::Text> textNextRequirePoint;
    RECORD(BattlePassProgressView, rankCell, pickupRewardItem, rewardItems, rankGauge, imageGaugeExpBar,
           textNextRequirePoint)

    void Setup(const Model& model);
    bool IsNeedAnimation() const { return isNeedAnimation; }
    void StartProgressAnimation();
    void SkipProgressAnimation();

private:
    Engine::Routine Count();
    Engine::Routine PlayGaugeSound();
    // Shows the points; a new rank is announced. False once there is nothing more to count.
    bool UpdateProgress(int32_t points);
    void EndProgress();
    void ShowNextRank();
    void ShowRewards();

    const Model* model = nullptr;
    RankPtr beforeRank;
    int32_t currentPoint = 0;
    bool isNeedAnimation = false;
};

}  // namespace Ivra::Scenes::Result::BattlePass
