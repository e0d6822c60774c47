#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "battle/view/WordQuizAnswerStateView.h"
#include "data/cards/BuffList.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/input/Physics.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "words/logic/LetterSlot.h"

namespace Ivra::Scenes::Battle {

class GhostData;
class WordChara;
class WordCoreUnit;
class WordGhost;
class WordGimmickUnit;
enum class GimmickType : int32_t;
struct AttackParam;

// One slot of the battle's letter row as the party sees it: its letter and status, which card was placed there in this
// turn, what lies on it, and how it moves when something happens to its letter.
//
// One kana action plays at a time. Those that take a callback are dropped while another one plays, and the callback
// with them; whoever has to wait looks at IsKanaactionPlaying.
class Word : public Engine::Component, public LetterSlot {
public:
    Word();
    ~Word() override;

    Engine::Ref<WordChara> wordChara;                // the placed card's figure
    Engine::Ref<WordGhost> wordGhost;                // a card that somebody holds over the slot
    Engine::Ref<WordQuizAnswerStateView> quizInput;  // in quiz battles only
    Engine::Ref<Engine::SceneObject> emptyWord;      // shown while the slot is empty
    Engine::Ref<Engine::SceneObject> gimmickEffectPos;
    Engine::Ref<Engine::SceneObject> gimmickWallPos;
    Engine::OptionalRef<Engine::SceneObject> tutorialEffect;

    std::shared_ptr<Battle::GhostData> GhostData;
    Engine::Ref<WordGimmickUnit> gimmickUnit;
    Engine::Ref<WordCoreUnit> coreUnit;
    bool IsKanaactionPlaying = false;

    // The record of the card that was placed in this turn.
    const std::shared_ptr<AttackParam>& Attacker() const { return attacker_; }
    void SetAttacker(std::shared_ptr<AttackParam> attacker) { attacker_ = std::move(attacker); }
    bool IsValiedAttacker() const;
    // Another player fills this slot of a quiz answer.
    bool IsOtherPlayerInput() const;

    // Where cards can be aimed at, for the slots that are there.
    static std::vector<Engine::BoxCollider*> HitAreasOfRow();

    using Callback = std::function<void()>;
    void KanaactionStart(Callback callback = {});
    void KanaactionPredict(Callback callback = {});
    void KanaactionDecide(Callback callback = {});
    void GimmickZoom(Callback callback = {});
    void PlayWordDefinedStart(Callback callback = {});
    void PlayWordDefinedEnd(Callback callback = {});
    void Zoom();
    void ZoomOut();
    void KanaactionWait();
    void KanaactionConfusion();

    // The buffs of the placed card.
    void UpdateBuffIcon(Common::BuffCategory category, bool isEffectDisp, bool isUpdate);
    void UpdateBuffVisualAll(bool isEffectDisp, bool isUpdate);
    Engine::Routine DispEffect(Common::BuffCategory category, int32_t level);
    void DestroyWordBuffEffect(Common::BuffCategory category);
    void ResetBuffIcon();

    // Says the slot's letter.
    void VoiceSetKanaPlay(float pitch);
    void SetQuizInputActive(WordQuizAnswerStateView::Type state);

    bool HasWall() const override;
    bool IsMatchResistAbility(int32_t abilityType) const override;
    int32_t EvaluationGimmick() const override;
    void SetDisplayOrder(size_t position) override;

protected:
    void OnCreate() override;
    void OnDisable() override { EndKanaaction(); }

    Engine::Ref<Engine::SceneObject> wordCharaPos_;
    Engine::TemplateAsset charaPrefab_;
    Engine::TemplateAsset ghostPrefab_;
    Engine::TemplateAsset quizInputPrefab_;
    Engine::Ref<Engine::Animator> kanaActionAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> kanaActionEventReceiver;

public:
    RECORD(Word, wordCharaPos_, charaPrefab_, ghostPrefab_, quizInputPrefab_, emptyWord, gimmickEffectPos,
           gimmickWallPos, tutorialEffect, kanaActionAnimator, kanaActionEventReceiver)

private:
    static constexpr size_t kBuffCategories = static_cast<size_t>(Common::BuffCategory::CategoryNum);

    void StartKanaaction(const char* trigger, Callback callback);
    void OnAnimEvent(int32_t id);
    void EndKanaaction() { OnAnimEvent(0); }
    GimmickType LaidGimmick() const;

    std::shared_ptr<AttackParam> attacker_;
    Callback kanaActionAnimeCallback;
    std::array<Engine::Ref<Engine::SceneObject>, kBuffCategories> buffeffectObjects;
};

}  // namespace Ivra::Scenes::Battle
