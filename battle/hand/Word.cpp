#include "battle/hand/Word.h"

#include "assets/sound/SePlayer.h"
#include "battle/damage/AttackParam.h"
#include "battle/flow/GameManager.h"
#include "battle/gimmick/WordCoreUnit.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/CardView.h"
#include "battle/hand/WordChara.h"
#include "battle/row/GhostData.h"
#include "battle/row/WordGhost.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Word)

namespace Ivra::Scenes::Battle {

using Common::BuffCategory;

namespace {

// What the battle waits for, until the animations are drawn.
[[maybe_unused]] const bool hasEvents = [] {
    for (const char* action :
         {"start", "predict", "decide", "gimmick_zoom", "gimmick_word_defined_start", "word_defined_start",
          "rock_word_defined_start", "gimmick_word_defined_end", "word_defined_end", "rock_word_defined_end"}) {
        Engine::Animator::SetMissingEvents(std::string("kanaaction_") + action, {0});
    }
    return true;
}();

template <class T>
T* Make(const Engine::TemplateAsset& drawn, Engine::Transform* parent) {
    return Engine::TemplateOf<T>(drawn).Instantiate(parent);
}

}  // namespace

Word::Word() = default;
Word::~Word() = default;

void Word::OnCreate() {
    const GameManager* game = GameManager::Instance();
    if (game && game->BattleData && game->BattleData->IsQuiz()) {
        // It moves with the letter, which it hides.
        quizInput = Make<WordQuizAnswerStateView>(quizInputPrefab_, kanaActionAnimator->transform);
        SetQuizInputActive(WordQuizAnswerStateView::Type::None);
    }
    wordGhost = Make<WordGhost>(ghostPrefab_, transform);
    wordChara = Make<WordChara>(charaPrefab_, wordCharaPos_->transform);
    wordChara->Setup();
    kanaActionEventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

std::vector<Engine::BoxCollider*> Word::HitAreasOfRow() {
    std::vector<Engine::BoxCollider*> areas;
    for (const Word* word : GameManager::Instance()->Words()) {
        if (auto* area = word ? word->GetComponent<Engine::BoxCollider>() : nullptr) areas.push_back(area);
    }
    return areas;
}

bool Word::IsValiedAttacker() const { return attacker_ && attacker_->charaData; }

bool Word::IsOtherPlayerInput() const { return quizInput && quizInput->State != WordQuizAnswerStateView::Type::None; }

void Word::SetQuizInputActive(WordQuizAnswerStateView::Type state) {
    if (quizInput) quizInput->Activate(state);
}

void Word::StartKanaaction(const char* trigger, Callback callback) {
    if (IsKanaactionPlaying) return;
    IsKanaactionPlaying = true;
    kanaActionAnimeCallback = std::move(callback);
    kanaActionAnimator->SetTrigger(trigger);
    if (!IsActive()) EndKanaaction();  // nothing moves on a hidden slot
}

void Word::KanaactionStart(Callback callback) { StartKanaaction("kanaaction_start", std::move(callback)); }
void Word::KanaactionPredict(Callback callback) { StartKanaaction("kanaaction_predict", std::move(callback)); }
void Word::KanaactionDecide(Callback callback) { StartKanaaction("kanaaction_decide", std::move(callback)); }
void Word::GimmickZoom(Callback callback) { StartKanaaction("kanaaction_gimmick_zoom", std::move(callback)); }

void Word::PlayWordDefinedStart(Callback callback) {
    if (IsKanaactionPlaying) return;
    const bool isCovered = status == Status::CoreGimmick || status == Status::BlockGimmick;
    StartKanaaction(isCovered                 ? "kanaaction_gimmick_word_defined_start"
                    : status == Status::Empty ? "kanaaction_word_defined_start"
                                              : "kanaaction_rock_word_defined_start",
                    std::move(callback));
    wordChara->PlayWordDefined();
}

void Word::PlayWordDefinedEnd(Callback callback) {
    const bool isCovered = status == Status::CoreGimmick || status == Status::BlockGimmick;
    StartKanaaction(isCovered                 ? "kanaaction_gimmick_word_defined_end"
                    : status == Status::Empty ? "kanaaction_word_defined_end"
                                              : "kanaaction_rock_word_defined_end",
                    std::move(callback));
}

void Word::Zoom() {
    if (!IsKanaactionPlaying) kanaActionAnimator->SetTrigger("kanaaction_zoom");
}

void Word::ZoomOut() {
    if (!IsKanaactionPlaying) kanaActionAnimator->SetTrigger("kanaaction_zoom_out");
}

void Word::KanaactionWait() {
    IsKanaactionPlaying = false;
    kanaActionAnimator->SetTrigger("kanaaction_wait");
}

void Word::KanaactionConfusion() { wordChara->PlayConfusion(); }

void Word::OnAnimEvent(int32_t id) {
    if (id == 0 || id == 10) IsKanaactionPlaying = false;
    if (const Callback callback = std::exchange(kanaActionAnimeCallback, {})) callback();
}

void Word::UpdateBuffIcon(BuffCategory category, bool isEffectDisp, bool isUpdate) {
    if (!IsValiedAttacker()) return;
    const Common::BuffList& buffs = attacker_->charaData->buffList;
    const int32_t level = buffs.GetBuffLevel(category);
    const bool hasChanged = BuffIcon::UpdateBuffIcons(wordChara->buffIcons, buffs.GetBuffAffect(category), level,
                                                      category, buffs.GetBuffStatus(category), isUpdate);
    if (level == 0 || hasChanged) DestroyWordBuffEffect(category);
    if (isEffectDisp && hasChanged) StartRoutine(DispEffect(category, level));
}

void Word::UpdateBuffVisualAll(bool isEffectDisp, bool isUpdate) {
    using enum BuffCategory;
    for (const BuffCategory category : {Atk, Defense, Heal, Attract, Field}) {
        UpdateBuffIcon(category, isEffectDisp, isUpdate);
    }
}

Engine::Routine Word::DispEffect(BuffCategory category, int32_t level) {
    const auto index = static_cast<size_t>(category);
    if (index >= kBuffCategories) co_return;
    const char* direction = level >= 1 ? "up" : "down";
    const char* ending = category == BuffCategory::SpecGimmick ? "once" : "01";
    const std::string path = Engine::Format("eff_btl_status_{0:00}_{1}_makimono_{2}.prefab",
                                            {static_cast<int32_t>(category), direction, ending});
    co_await CardView::LoadFromAb(path, [this, category, index](const Engine::TemplateAsset& effect) {
        DestroyWordBuffEffect(category);
        buffeffectObjects[index] = ZLKIT::GUI::Manager::Create(effect, wordChara->transform, "Battle");
    });
}

void Word::DestroyWordBuffEffect(BuffCategory category) {
    const auto index = static_cast<size_t>(category);
    if (index >= kBuffCategories) return;
    Engine::SceneObject::Destroy(std::exchange(buffeffectObjects[index], nullptr));
}

void Word::ResetBuffIcon() {
    for (BuffIcon* icon : wordChara->buffIcons) icon->Reset();
}

void Word::VoiceSetKanaPlay(float pitch) {
    if (GameManager::Instance()->BattleData->IsLive()) {
        SePlayer::Play(Sound::BATTLE::SE_CLAPHANDS);
        return;
    }
    // Small letters have no voice of their own.
    const bool isSmall = kana().Idx() >= KanaConfig::ToIdx(u'ぁ');
    const int32_t cue = isSmall ? KanaConfig::ToId(letter()) : kana().Idx();
    SePlayer::Play(static_cast<Sound::VOICE_SET>(cue), pitch);
}

GimmickType Word::LaidGimmick() const {
    return gimmickUnit ? gimmickUnit->Controller()->GimmickType() : GimmickType::None;
}

bool Word::HasWall() const { return LaidGimmick() == GimmickType::BlockWall; }

bool Word::IsMatchResistAbility(int32_t abilityType) const {
    return gimmickUnit &&
           gimmickUnit->Controller()->IsMatchResistAbility(static_cast<Common::AbilityType>(abilityType));
}

int32_t Word::EvaluationGimmick() const {
    using enum GimmickType;
    const GimmickType laid = LaidGimmick();
    if (status == Status::CellGimmick) {
        return laid == CellChenge || laid == CellCopy || laid == CellLandmine ? 100 : 1;
    }
    return status == Status::BlockGimmick && (laid == BlockElectric || laid == BlockSpike) ? 5 : 0;
}

void Word::SetDisplayOrder(size_t position) { transform->Parent()->SetSiblingIndex(position); }

}  // namespace Ivra::Scenes::Battle
