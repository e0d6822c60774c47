#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/hand/ComboObject.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "words/facts/WordMaster.h"

namespace Ivra {
class WordCheckResult;
}

namespace Ivra::Scenes::Battle {

class Word;
struct AttackParam;

// A theme that the shown word belongs to.
class BattleThemeView : public Engine::Component {
public:
    void UnMatchTheme(const std::string& theme);

protected:
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<Engine::Text> txtUnMatchTheme;

public:
    RECORD(BattleThemeView, animator, txtUnMatchTheme)
};

// Shows the words of a turn, one after the other: how each is written and read and what it means, while its letters
// light up on the row; which cards' skills it sets off; and the combo that grows with every word. A turn without words
// is shown as such.
//
// Whatever reacts to words does so while they are shown. After a resumed battle's words were checked already, the same
// happens quickly and silently.
//
// One class in two files: ComboBeams.cpp has the beams that fly to the slots.
class BattleComboView : public Engine::Component {
public:
    using Result = std::shared_ptr<WordCheckResult>;
    using Results = std::vector<Result>;

    void SetWord(const Results& results);
    // Ends when all is shown; the last combo stays until CloseCombo. `onEnergyCharge` comes when the combo's energy has
    // reached the equipment.
    Engine::Routine Open(std::function<void()> onEnergyCharge);
    void CloseCombo();
    void FinishComboRoutine();
    // The party has fallen, or begins anew.
    void Stop() {
        FinishComboRoutine();
        CloseCombo();
    }
    // Makes room for the attacks.
    void ComboAnimMove() { comboBgAnimator->SetTrigger("btl_combo_out"); }
    static void RestoreWords(int32_t start, int32_t final);

    // A quiz answer: letter by letter whether it is right, and then what would have been.
    Engine::Routine WaitKanaActionForQuiz(Result resultWord);
    void ShowAnswerForQuiz(const WordMaster::Param& answer);

protected:
    void OnCreate() override;

    Engine::Ref<Engine::SceneObject> comboRootGo;
    Engine::Ref<Engine::Transform> comboAllPos;
    Engine::Ref<Engine::Animator> comboBgAnimator;
    Engine::Ref<Engine::Text> resultText, resultTextSub, yomiResultText, wordMeanText, meanSourceText;
    Engine::Ref<Engine::Text> abilityText;
    Engine::Ref<Engine::SceneObject> abilityRoot;
    std::vector<Engine::Ref<Engine::Text>> resultEffectTexts;  // the word again, when it sets off skills
    Engine::Ref<Engine::SceneObject> objComboSkillFix;
    Engine::Ref<Engine::Transform> transBeamPos;
    Engine::Ref<Engine::Animator> beamRoot;
    Engine::Ref<IVKT::Animation::EventReceiver> beamRootEventReceiver;
    Engine::TemplateOf<ComboObject> prefabComboAll;
    Engine::TemplateAsset prefabBeam, prefabImpactFinish, equipEnergyChargeBeamPrefab, NoWordPrefab;
    Engine::Ref<Engine::SceneObject> comboFrameGo;
    Engine::Ref<Engine::SceneObject> themesBoxPoint;
    std::vector<Engine::Ref<BattleThemeView>> themeViews = std::vector<Engine::Ref<BattleThemeView>>(3);

public:
    RECORD(BattleComboView, comboRootGo, comboAllPos, comboBgAnimator, resultText, resultTextSub, yomiResultText,
           wordMeanText, meanSourceText, abilityText, abilityRoot, resultEffectTexts, objComboSkillFix, transBeamPos,
           beamRoot, beamRootEventReceiver, prefabComboAll, prefabBeam, prefabImpactFinish, equipEnergyChargeBeamPrefab,
           NoWordPrefab, comboFrameGo, themesBoxPoint, themeViews)

private:
    static constexpr int32_t BeamNum = 4;
    struct Marks {
        bool skill = false, superSkill = false;  // of the slot's card, in this turn
    };
    using Words = std::vector<Engine::Ref<Word>>;

    void ActiveText(bool isShown);
    void ResetText();
    void SetResultText(const WordMaster::Param& word, const std::string& meaning, const std::string& source);
    void ActiveTheme(const WordCheckResult* resultWord);
    static void CheckCollectWord(WordCheckResult& resultWord);
    static void CheckColleckWordByAttackParam(const AttackParam& attacker);

    Engine::Routine NoWordCompleteRoutine();
    static Engine::Routine RestratCheckWordSkipFinish();
    Engine::Routine ComboRoutine(std::function<void()> onEnergyCharge);
    void ShowCount(int32_t word);
    Engine::Routine ComboRoutineOne(Result resultWord, int32_t comboCnt);
    Engine::Routine WaitKanaAction(Result resultWord, int32_t comboCnt);
    Engine::Routine ComboNormalRoutineOne(Result resultWord, int32_t comboCnt);
    void DecideSkill(const WordCheckResult& resultWord, const std::shared_ptr<AttackParam>& attacker, Word& word);
    void ShowAbilities() const;
    Engine::Routine ComboFinishRoutine(std::function<void()> onEnergyCharge);
    Engine::Routine ComboLiveFinishRoutine();

    void CreateBeams();
    void OnSkillDecide(int32_t id);
    Engine::Routine ProcessSkillDecide();
    Engine::Routine FlyBeams(Words targets, bool isFinish);
    void HideBeams();
    Engine::Routine PlayComboFinish(std::function<void()> onEnergyCharge);
    Engine::Routine PlayEnergyCharge(std::function<void()> onEnergyCharge);

    Results checkResults;
    Engine::Ref<ComboObject> comboGo;
    Engine::Ref<Engine::SceneObject> noWordGo;
    std::array<Marks, 7> marks_;
    Words superSkillWords, skillWords;  // whose skills the shown word sets off
    Words wordList;                     // all cards of the turn's words
    std::array<Engine::Ref<Engine::Animator>, BeamNum> beams;
    std::array<Engine::Ref<Engine::Animator>, BeamNum> finishImpacts;
    Engine::Ref<Engine::SceneObject> equipEnergyChargeBeam;
    Engine::Vector3 transInitialBeamPos;
    Engine::Ref<Engine::SceneObject> fireWork;  // of a live battle, while words are shown
};

}  // namespace Ivra::Scenes::Battle
