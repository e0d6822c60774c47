#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/damage/AttackParam.h"
#include "battle/row/GhostData.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "framework/core/touch/Info.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "words/kana/Kana.h"
#include "words/logic/WordPrediction.h"

namespace Ivra::Scenes::Battle {

class CardStateView;
class Player;
class SkillTextView;
class Word;
class WordChara;
struct SelectedCardReplicationInfo;
struct SelectedGhostReplicationInfo;

// The row of letter slots on its scroll, between the party and the enemies: it lays out four to seven slots, shows the
// letters that are given in a turn, and takes the cards that are placed.
//
// One enabling of the input takes one card. A routine of a placement ends when the card lies there and everything that
// reacts to it has done so.
//
// One class in several files: DispWordGhosts.cpp has what hovers over the slots, DispWordCharas.cpp the cards' pictures
// and bullets, DispWordPlacement.cpp the placement.
class DispWordController : public Engine::Component, public IPredictedBattle {
public:
    static constexpr int32_t SlotNum = 7;
    static constexpr char16_t ClosedSlot = u'-';  // in a turn's letters: nothing can be placed there
    using Chara = std::shared_ptr<Common::CharaData>;

    bool isEnableInput = false;                              // a card may be placed
    int32_t CurrentWordId() const { return currentWordId; }  // the slot for it; -1 for none
    void InitCurrentWord() { currentWordId = -1; }
    void OnClickWord(int32_t index);

    // The row. With `isKanaAction` the letters move in.
    void SetWordLength(int32_t len);  // fewer than four slots are followed by closed ones
    void SetDungeonWord(bool isKanaAction);
    void ClearWordImages();
    void ShowWordDarkAll(bool show);

    // The scroll, and the sheet that lies over the row.
    void ActiveFrame();
    void DeactiveFrame();
    bool IsMakimonoOpenPlaying = false;
    bool IsMakimonoClosePlaying = false;
    void ActiveUpperSheet() { upperSheetGobj->SetActive(true); }
    void DeactiveUpperSheet() { upperSheetGobj->SetActive(false); }
    Engine::Transform* LiveMakimonoTrans() const { return makimonoGobj->transform; }

    // What belongs to a slot.
    SkillTextView* GetSkillTextView(int32_t wordIndex) const { return skillTextViews_[wordIndex]; }
    void HideSkillTextAll();
    WordChara& GetWordChara(int32_t wordIndex) const;
    CardStateView& GetStateView(int32_t wordIndex) const;
    // Brings a slot before the effects, and back.
    void SetForeground(int32_t wordIndex) { MoveTo(wordIndex, wordFgPos_); }
    void SetBackground(int32_t wordIndex) { MoveTo(wordIndex, wordBgPos_); }

    // Shows a card on a slot as the attacker's. A gimmick that has changed the letter of a card that lies there says
    // so, and so does a battle that is taken up again, with the attacker's place among those of the turn.
    void SetCard(int32_t cardIdx, const Chara& card, Word& word, const Kana& kana, bool isGimmickSet,
                 int32_t order = -1, bool isResumeSet = false);
    void UpdateSkillIcon(int32_t wordIdx, const Chara& card);
    void UpdateCharaIcon(int32_t wordIdx, const Chara& card);
    void UpdateCharaImage(int32_t wordIdx, const Chara& card);
    // A card's picture, which the battle keeps from then on.
    static Engine::Routine LoadCharaImage(int32_t modelId, std::function<void(const Engine::TextureAsset&)> callback);
    void ActiveCharaImage(int32_t wordIdx, bool isActive);
    // The slot's letter flies to an enemy.
    void PlayBullet(int32_t wordIndex, int32_t enemyIndex, std::function<void()> callback);

    // A placement: by this player, and by another one.
    Engine::Routine OnSetCard(int32_t cardIndex, std::function<void()> callback);
    Engine::Routine OnSetCardMultiplay(std::shared_ptr<SelectedCardReplicationInfo> info);

    // Cards that hover over slots.
    void ClearGhosts();
    void SetGhost(int32_t cardIndex, int32_t wordId, BalloonDispMode mode);
    void OnSetGhostMultiplay(const SelectedGhostReplicationInfo& info);
    void DecideReserveTargetWord(int32_t wordIndex, int32_t cardIndex);
    void CancelReserveTargetWord(int32_t wordIndex);
    void CancelReserveGhostTargetWord(int32_t wordIndex);
    int32_t GetSmallestEmptyIndex() const;

    // For the word prediction.
    bool IsTutorial() const override;
    bool EnableWordHint() const override;
    bool IsHint() const override;
    bool IsAutoPlay() const override;
    bool IsSoloDeck() const override;
    bool IsTimerPaused() const override;
    const WordManager* GetWordManager() const override;
    bool IsRowShown() const override { return isReady_; }
    std::vector<std::vector<Kana>> HandLetters() const override;
    void OnPredictSetCard() override;
    void OnPredictClearCard() override;
    void OnAutoSetCard() override;

protected:
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;

    using Places = std::array<Engine::Ref<Engine::Transform>, SlotNum>;
    Places wordBgPos_, skillTextBgPos_, wordFgPos_;
    Engine::Ref<Engine::SceneObject> makimonoGobj;
    Engine::Ref<Engine::Animator> makimonoAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> animEventReceivers;
    Engine::Ref<Engine::SceneObject> upperSheetGobj;

public:
    RECORD(DispWordController, wordBgPos_, skillTextBgPos_, wordFgPos_, makimonoGobj, makimonoAnimator,
           animEventReceivers, upperSheetGobj)

private:
    Engine::Routine Setup();
    Engine::Routine CreateSlot(int32_t index);
    void OnMakimonoCloseFinished(int32_t id);
    void MoveTo(int32_t wordIndex, const Places& places);
    void ShowLetter(Word& word, const Kana& kana, int32_t rarity, int32_t element);
    void SetCard(int32_t cardIdx, const Chara& card, Word& word, const Kana& kana, Player& player,
                 const AttackerPtr& attacker, bool isGimmickSet, bool isResumeSet);
    void ActivateAbilities(const Chara& card, const Word& word, Player& player) const;
    Engine::Routine React(int32_t cardIndex, Chara card, Word& word);
    int32_t DrawConfusedSlot() const;
    Engine::Routine MoveConfusionChara(int32_t from, Engine::Ref<Word> to) const;

    void Listen();
    void OnTouchStart(const ZLKIT::Touch::Info& info);
    void OnTouchEnd();

    void SetGhostFrame(int32_t wordId, const Chara& card, BalloonDispMode mode, const Kana& kana);
    void HideGhostIconFromDangeon(int32_t wordId);
    void ChooseRequestedPlacement(int32_t& handIndex);

    std::array<Engine::Ref<SkillTextView>, SlotNum> skillTextViews_;
    bool isReady_ = false;
    int32_t currentWordId = -1;
    int32_t prevTargetGhostId = -1;  // the slot that this player last asked for
    Kana ghostKana;                  // the letter that another player last asked for; empty without one
    bool isDispSkill = false;        // a tap on a slot has opened the skill window
};

}  // namespace Ivra::Scenes::Battle
