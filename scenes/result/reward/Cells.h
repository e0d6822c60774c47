#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "api/result/Result.h"
#include "engine/animation/Animator.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "framework/ui/text/TextWithIcon.h"

namespace Ivra::Scenes::Common {
class AbilityData;
struct ItemData;
}  // namespace Ivra::Scenes::Common

// The parts of the reward screen.
namespace Ivra::Scenes::Result::Reward {

using Reward = std::shared_ptr<Http::Result::RewardItem>;

// Tells when a finger rests on a reward, which then explains itself, and when it leaves.
class RewardTouch : public Engine::Component, public Engine::PointerDownHandler, public Engine::PointerUpHandler {
public:
    std::function<void(const Reward& item, Engine::Transform* place)> OnDown;
    std::function<void()> OnUp;
    Reward item;

    void OnPointerDown(Engine::PointerEvent&) override {
        if (item && OnDown) OnDown(item, transform);
    }
    void OnPointerUp(Engine::PointerEvent&) override {
        if (item && OnUp) OnUp();
    }
};

// One reward: a closed barrel that opens with an animation.
class RewardView : public RewardTouch {
public:
    enum class TaruType : int32_t { SILVER, GOLD, FUKU, DROP };

    std::vector<Engine::Ref<Engine::SceneObject>> gobjs;  // the kinds of barrels; one is shown
    std::vector<Engine::Ref<Engine::Animator>> anis;      // of each: "open", which ends with an event
    Engine::Ref<Engine::Text> txtReward;                  // how many
    Engine::OptionalRef<Engine::Text> txtRewardFst;       // what it was given for
    Engine::OptionalRef<Engine::Text> txtName;
    Engine::Ref<Engine::Image> imgReward;
    Engine::SpriteAsset emptyImage;
    Engine::Ref<Engine::Image> backGround;
    RECORD(RewardView, gobjs, anis, txtReward, txtRewardFst, txtName, imgReward, emptyImage, backGround)

    void Set(Reward reward, TaruType type);
    Engine::Routine StartAnim();
    static std::string GetAddCause(const Http::Result::RewardItem& item);
    // The picture of a reward, as all parts here show it.
    static std::string PictureOf(const Http::Result::RewardItem& item);

private:
    size_t BarrelOf(TaruType type) const;
    void EndAnim();

    TaruType type_ = TaruType::SILVER;
    size_t index = 0;
};

// A row of up to five of them. Without words on the rewards it is lower.
class RewardHorizontalLayoutView : public Engine::Component {
public:
    Engine::Ref<Engine::LayoutElement> _layoutElement;
    float rewardViewHeight = 184, rewardWithoutLabelViewHeight = 158;
    RECORD(RewardHorizontalLayoutView, _layoutElement, rewardViewHeight, rewardWithoutLabelViewHeight)

    static RewardHorizontalLayoutView* Create(Engine::Transform* parent, const std::string& group);
    void SetIsUnUsedRewardLabel(bool isUnused) {
        _layoutElement->preferredHeight = isUnused ? rewardWithoutLabelViewHeight : rewardViewHeight;
    }
    // For a few rewards, which have the sheet for themselves.
    void Enlarge() {
        constexpr float kScale = 1.24f;
        transform->SetLocalScale({kScale, kScale, 1});
    }
    RewardView* AddReward(const Reward& item, RewardView::TaruType type, const std::string& group);
};

// What a reward is, in a box above it.
class RewardDetailView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> _currentGetCountDescriptionLabel, _currentGetCountText, _rewardName, _description,
        _totalCountText;
    Engine::Ref<Engine::Image> _itemImage;
    Engine::Ref<Engine::SceneObject> ownLabel;
    Engine::Ref<Engine::Transform> tail;
    RECORD(RewardDetailView, _currentGetCountDescriptionLabel, _currentGetCountText, _rewardName, _description,
           _totalCountText, _itemImage, ownLabel, tail)

    static RewardDetailView* Create(Engine::Transform* parent);
    // The tail goes to the edge that faces the cell.
    void PointAt(const Engine::Transform& cell);
    // With how many the player has now; of a character, how lucky it is.
    void SetupItemDetail(const Http::Result::RewardItem& item, int32_t totalCount, const Common::ItemData& itemData);
    void SetupCharacterDetail(const Http::Result::RewardItem& item, int32_t totalCount, const std::string& cardName);
    void SetupAmuletDetail(const Http::Result::RewardItem& item, const Common::AbilityData& ability);

private:
    void SetupText(const std::string& unitText, int32_t currentGetCount, int32_t totalCount, const std::string& name,
                   const std::string& description);
};

// A reward that a character's luck has brought.
class BonusRewardView : public RewardTouch {
public:
    Engine::Ref<Engine::Animator> _fukuOpenAnimator;  // "entry" with the bool "is_open"; ends with an event
    Engine::Ref<Engine::Text> _itemCountText;
    Engine::Ref<Engine::Image> _rewardImage;
    RECORD(BonusRewardView, _fukuOpenAnimator, _itemCountText, _rewardImage)

    static BonusRewardView* Create(Engine::Transform* parent, const std::string& group);
    Engine::Routine AnimationStart();
};

// Whose luck it was.
class BonusRewardUserInfoView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> _characterIcon;
    Engine::Ref<ZLKIT::GUI::TextWithIcon> _luckText;
    Engine::Ref<Engine::Animator> _luckAnimator;  // "full_01_stay" in place of the number
    RECORD(BonusRewardUserInfoView, _characterIcon, _luckText, _luckAnimator)

    void Setup(int32_t characterBaseId, int32_t luck);
};

// The lucky rewards of one player.
class BonusRewardLayoutView : public Engine::Component {
public:
    static constexpr size_t MAX_BONUS_REWARD_COUNT = 2;

    Engine::Ref<BonusRewardUserInfoView> _userInfoView;
    std::array<Engine::Ref<Engine::Transform>, MAX_BONUS_REWARD_COUNT> _itemRectTransforms;
    Engine::Ref<Engine::Text> _username;
    Engine::Ref<Engine::SceneObject> _lackCampaign;
    RECORD(BonusRewardLayoutView, _userInfoView, _itemRectTransforms, _username, _lackCampaign)

    void SetupUserInfo(const Http::Result::LuckBonus& bonus);
    // nullptr when there is no room for another one.
    BonusRewardView* AddReward(const Reward& item, const std::string& group);
    void AnimationStart();
    void Disable() { gameObject->SetActive(false); }
    void SetActiveLuckCampaign(bool isShown) { _lackCampaign->SetActive(isShown); }

private:
    std::vector<Engine::Ref<BonusRewardView>> _bonusRewardViews;
};

}  // namespace Ivra::Scenes::Result::Reward
