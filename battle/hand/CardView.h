#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/hand/BuffIcon.h"
#include "battle/hand/CardSkillTrigger.h"
#include "battle/hand/CardStateView.h"
#include "battle/hand/HitAreas.h"
#include "battle/view/ValidAbilityIconLayout.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "framework/ui/effects/ColorEffects.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "widgets/KanaFramePart.h"

namespace Ivra::Scenes::Common {
class Bone2DSnapshot;
class CharaData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

class BuffEffectController;
class CardRayEffect;
class Player;
class Word;

// One card of the hand: its figure, its letter, and all that marks its state. There is one for each place in the hand,
// for the whole battle; the decks put cards into it.
//
// While a finger carries the card it aims at one of the free letter slots that it lies over, always the nearest.
class CardView : public Engine::Component {
public:
    using CharaPtr = std::shared_ptr<Common::CharaData>;
    using BuffCategory = Common::BuffCategory;
    using Loaded = std::function<void(int32_t handIndex)>;

    enum class MoveStatus : int32_t { stay, start, move };

    CardView();
    ~CardView() override;

    int32_t handIndex = 0;
    bool IsAssist() const;
    bool isOtherCard = false;  // of a player whom this device doesn't move
    CharaPtr charaData;        // what is shown; change it with one of the next two
    // Shows a card, unless it is the very one that is shown already.
    void ShowCard(const CharaPtr& chara);
    void SetCharaData(const CharaPtr& chara);
    bool IsShown() const { return gameObject->IsActive(); }

    Engine::Ref<Engine::RawImage> charaImage;
    Engine::Ref<Common::KanaFramePart> kanaFrame;
    Engine::Ref<CardSkillTrigger> skillTrigger;
    Engine::Ref<CardStateView> StateView;
    Engine::Ref<Engine::SceneObject> DetailColliderArea;  // the figure: a tap tells about the card's skill
    Engine::Ref<Engine::SceneObject> KanaImg;
    Engine::OptionalRef<Engine::SceneObject> tutorialEffect;
    Engine::Ref<CardRayEffect> RayEffect;  // in live battles only
    Common::Bone2DSnapshot* studio = nullptr;
    bool IsAppearanceAnime = false;  // the card still comes into the hand
    bool IsRunAwayMoving() const { return isRunAwayMoving; }

    void Setup(int32_t index);
    void SetupAssist();
    // Loads the ribbon that a dragged card draws. Without one the battle goes on.
    Engine::Routine SetupLiveEffect();

    // Loads the figure. The callback comes in any case; if another load begins before, that one's end counts.
    void UpdateCharaModel(Loaded callback = {});
    void UpdateCharaModelFromPerformanceCheck(int32_t charaId);
    void UpdateAssistCharaIcon();
    void SetCharaColor(float r, float g, float b, float a);
    void SetDark() { SetTopColor(gradientColor, {0, 0, 0, 1}); }
    void SetLight() { SetTopColor(gradientColor, {}); }
    static void SetTopColor(UiEffect::GradientColor* gradient, const Engine::Color& color);

    // Loads an effect through the battle's cache. The callback comes only if there is one.
    static Engine::Routine LoadFromAb(std::string path, std::function<void(const Engine::TemplateAsset&)> callback);

    void StartAppearanceAnime() { StartAppearance("Stay2Out01"); }
    void StartAppearanceAnimeAssist() { StartAppearance("Stay2Out01"); }
    void StartAppearanceAbilityAnime() { StartAppearance("Stay2Out02"); }
    // None of these cuts off the way into the hand, whose end others wait for.
    void OnDragAnimeStart() { Move("entry"); }
    void OnDragAnimeEnd() { Move("return"); }
    void OnResetAnime() { Move("resetCard"); }
    void StartEquipAnime() { Move("equipActive"); }
    // The card escapes from the hand and places itself.
    void OnPanicAnimeStart();
    void EnableCardMask(bool isMask);

    // A finger takes the card, carries it to a point of the world, and lets it go: onto a slot, or back.
    void OnTouchStart();
    void OnTouchMove(float x, float y, float z);
    void OnTouchEnd(bool isSetCard);
    void ResetPosition();
    bool IsCarried() const { return moveStatus != MoveStatus::stay; }
    void SetTopPriority() { transform->SetAsLastSibling(); }

    // The marks of abilities that help against what lies on the slots now.
    bool CheckValidAbility();
    void ShowValidAbility(bool isShow);
    void HideAbilityIcon() { ShowValidAbility(false); }
    void ResetValidIcon();
    void ClearValidAbilityIcon() { ResetValidIcon(); }
    void UpdateKanaExtraAbility();

    void ChangeKana(const Kana& kana);
    // A state has come or gone that changes when the card's skill fires.
    void ChangeSkillTrigger(BadStateType badStateType);
    void ShowForgotten();
    // A state has left the card: what it had changed looks as before.
    void ShowRecovered(BadStateType badStateType);
    void ReAnimationMultiSkillObject();

    // Buffs: icons tell whether they changed, and changed icons get their effects shown. Loops and the parts that play
    // once are for cards that the player of this device looks at as theirs.
    bool UpdateBuffIcon(BuffCategory type, bool isReset, bool isLoopEffectDisp, bool isUpdate);
    bool UpdateBuffIcon(BuffCategory type, bool isEffectDisp, bool isUpdate) {
        return UpdateBuffIcon(type, false, isEffectDisp, isUpdate);
    }
    void ResetBuffIcon(BuffCategory type) { UpdateBuffIcon(type, true, false, true); }
    void UpdateBuffVisualAll(bool isLoopEffectDisp, bool isAttachEffectDisp, bool isUpdate);
    void ResetBuffVisualAll();
    void UpdateBuffEffect(BuffCategory type, bool isStateChange, bool isLoopEffectDisp, bool isAttachEffectDisp);
    // Shows the buffs that the rules have marked as new on the card.
    void UpdateBuffEffect(const Player& player, bool playEffects);
    Engine::Routine DispBuffEffect(BuffCategory category, int32_t level, bool isLoopEffectDisp,
                                   bool isAttachEffectDisp);
    void DispBuffEffectAll(bool isDisp);
    void DestroyCardBuffEffect(BuffCategory type, bool isDispEraseEff);
    void DestroyCardBuffEffectAll();
    Engine::Routine EraseBuffEffect();
    Engine::Routine PlayCrashBuffEffect(std::function<void()> callback);
    void PlayRecoverStateAnim() { animEffectState->SetTrigger("StateRecover"); }

protected:
    void OnFrame() override;
    void OnDisable() override;
    void OnDestroy() override;

    Engine::OptionalRef<Engine::Image> imgFrame;  // printed paper of the card's element
    Engine::OptionalRef<Engine::Image> assistCharaIcon;
    std::vector<Engine::Ref<BuffIcon>> buffIcons_;
    Engine::Ref<Engine::SceneObject> buffIconRoot;
    Engine::Ref<Engine::Animator> animEffectState;
    Engine::Ref<Engine::Animator> animCardDrawCtrl;
    Engine::Ref<Engine::RectMask> cardMask;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::SceneObject> charaStateRoot;
    Engine::TemplateOf<CardStateView> charaStatePrefab;
    Engine::OptionalRef<UiEffect::GradientColor> gradientColor;  // over the whole card
    Engine::Ref<Engine::SceneObject> validAbilityHigh;
    Engine::Ref<Engine::SceneObject> validAbilityLow;
    Engine::OptionalRef<Engine::SceneObject> assistBuffEffPos;
    Engine::Ref<Engine::SceneObject> abilityIconRoot_;
    Engine::Ref<ValidAbilityIconLayout> abilityIconLayout;
    Engine::Ref<Engine::BoxCollider> hitArea;

public:
    RECORD(CardView, imgFrame, charaImage, assistCharaIcon, kanaFrame, buffIcons_, buffIconRoot, tutorialEffect,
           animEffectState, animCardDrawCtrl, cardMask, eventReceiver, charaStateRoot, charaStatePrefab,
           DetailColliderArea, gradientColor, KanaImg, validAbilityHigh, validAbilityLow, assistBuffEffPos,
           abilityIconRoot_, abilityIconLayout, hitArea)

private:
    static constexpr size_t kBuffCategories = static_cast<size_t>(BuffCategory::CategoryNum);

    void SetupParts();
    void ShowSkillTrigger(bool isTuneup, bool isDelay);
    bool CanBeDragged() const;
    void OnAnimEvent(int32_t id);

    // Letter slots.
    void UpdateAim();
    void OnTriggerEnter(Engine::Collider& area);
    void OnTriggerExit(Engine::Collider& area);
    void AimAt(Word& word);
    void RunAway();
    static float RunAwayEnd(int32_t handIndex, int32_t slots, int32_t slot);

    void StartAppearance(const char* trigger);
    void Move(const char* trigger) {
        if (!IsAppearanceAnime) animCardDrawCtrl->SetTrigger(trigger);
    }
    void ShowFigure(const Engine::TextureAsset& texture, float scale);
    void ShowPicture(bool isShown);
    Engine::Routine LoadBuffEffect(BuffCategory type, int32_t level);
    int32_t BuffLevel(BuffCategory type) const;
    int32_t BarrierState() const;  // the bad state that the card's barrier blocks

    std::array<Engine::Ref<Engine::SceneObject>, kBuffCategories> buffeffectObjects;
    std::array<Engine::Ref<BuffEffectController>, kBuffCategories> buffeffectControllers;
    std::vector<Engine::Ref<Word>> currentWordQueue;  // the free slots under the card, as it reached them
    HitAreas slotAreas_;
    Engine::Vector3 charaImageScale{1, 1, 1};
    MoveStatus moveStatus = MoveStatus::stay;
    Engine::RoutineHandle updateModelRoutine;
    Loaded onModelLoaded_;

    bool isRunAwayAutoMove = false;
    bool isRunAwayMoving = false;
    float runAwayMoveTime = 0;
    float endPosX = 0;
};

}  // namespace Ivra::Scenes::Battle
