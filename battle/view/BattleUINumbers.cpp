// The numbers of blows and heals, with labels that say what made them large or small.

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>
#include <vector>

#include "assets/sound/SePlayer.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/view/BattleUIView.h"
#include "battle/view/EffectManager.h"
#include "data/cards/CharaData.h"
#include "engine/frame/Time.h"
#include "widgets/HiraganaBMFont.h"

namespace Ivra::Scenes::Battle {

using Engine::Decimal;
using Engine::Routine;
using Sound::BATTLE;

namespace {

using AddPosition = EnemyDamageTextView::AddPosition;

constexpr int64_t DAMAGE_RANGE_S = 1000, DAMAGE_RANGE_M = 10000, DAMAGE_RANGE_L = 100000;
constexpr float kAboveNumber = 58, kAboveTotal = 340;
constexpr float kNumberSeconds = 1.1f;
constexpr float kLine = 52, kLabelLine = 30;
constexpr size_t kMostNumbers = 3, kMostWithLabels = 2;  // above one enemy
constexpr float kScreen = 620, kDigit = 50, kPartyDigit = 38, kLeastAboveAnchor = 20;

std::string SizeName(SpriteSize size, int64_t damage) {
    const bool isSmall = size == SpriteSize::S;
    if (damage < DAMAGE_RANGE_S) return isSmall ? "S" : "M";
    if (damage >= DAMAGE_RANGE_M && damage < DAMAGE_RANGE_L) return isSmall ? "L" : "LL";
    return isSmall ? "M" : "L";
}

// A skill may strike several enemies at once, each with a sound of its own. Together they are as loud as one blow.
void PlayBlow(BATTLE sound) {
    static std::vector<SePlayer::Playback> together;
    static uint64_t frame = 0;
    if (std::exchange(frame, Engine::Time::FrameCount()) != frame) together.clear();
    const SePlayer::Playback blow = SePlayer::Play(sound);
    if (std::ranges::any_of(together, [&blow](const auto& other) { return other->IsOneWith(*blow); })) return;
    together.push_back(blow);
    for (const auto& part : together) part->SetVolume(1 / std::sqrt(static_cast<float>(together.size())));
}

// Where a number of the party stands: over its slot, but not beyond the screen.
Engine::Vector3 KeepOnScreen(Engine::Vector3 place, const EnemyDamageTextView& number) {
    const float room = (kScreen - kPartyDigit * static_cast<float>(number.DamageValue().size())) / 2;
    return {std::clamp(place.x, -room, room), place.y, place.z};
}

// "Buff" and the like for what raised or lowered a number.
std::string BuffTrigger(const Decimal& ordinary, const Decimal& special, bool ofSpecial) {
    const Decimal total = ordinary * special;
    const Decimal& rate = ofSpecial ? special : ordinary;
    if (total > 1 && rate > 1) return ofSpecial ? "Ibuff" : "buff";
    if (total < 1 && rate < 1) return ofSpecial ? "Idebuff" : "debuff";
    return {};
}

}  // namespace

EnemyDamageTextView* BattleUIView::MakeNumber(int64_t value, Engine::Transform* parent, TextColorMaterial color) {
    EnemyDamageTextView* number = damageTextPrefab.Instantiate(parent);
    number->SetDamageValue(std::to_string(value));
    if (const auto index = static_cast<size_t>(color); index < textColors.size())
        number->SetDamageColor(textColors[index]);
    number->StartRoutine([](Engine::Ref<EnemyDamageTextView> shown) -> Routine {
        co_await Engine::Seconds{kNumberSeconds};
        if (shown) Engine::SceneObject::Destroy(shown->gameObject);
    }(number));
    return number;
}

EnemyDamageAddTextView* BattleUIView::MakeLabel(const EnemyDamageTextView& number, AddPosition position) {
    EnemyDamageAddTextView* label = damageAddTextPrefab.Instantiate(number.AddPos(position));
    label->HideAll();
    return label;
}

BattleUIView::Labels BattleUIView::AddKillerAndGuard(const EnemyDamageTextView& number, const DamageParam& dp) {
    const Labels labels{dp.isElemKiller || dp.isRaceKiller, dp.isElemGuard || dp.isRaceGuard};
    if (labels.killer) {
        const EnemyDamageAddTextView& label = *MakeLabel(number, AddPosition::Killer);
        label.KillerRoot->SetActive(true);
        (dp.isElemKiller && dp.isRaceKiller ? label.BothKiller
         : dp.isRaceKiller                  ? label.RaceKiller
                                            : label.ElemKiller)
            ->SetActive(true);
    }
    if (labels.guard) {
        const EnemyDamageAddTextView& label =
            *MakeLabel(number, labels.killer ? AddPosition::Guard : AddPosition::Killer);
        label.GuardRoot->SetActive(true);
        (dp.isElemGuard && dp.isRaceGuard ? label.BothGuard
         : dp.isRaceGuard                 ? label.RaceGuard
                                          : label.ElemGuard)
            ->SetActive(true);
    }
    return labels;
}

// Enemies.

EnemyDamageTextView* BattleUIView::InstantiateEnemyDamage(int32_t enemyIndex, int64_t value, SpriteSize size,
                                                          TextColorMaterial color, bool isAll) {
    const std::vector<EnemyDamageTextView*> earlier = NumbersOf(enemyIndex);
    EnemyDamageTextView* number = MakeNumber(value, enemyDamageGo, color);
    number->TargetEnemyIndex = enemyIndex;
    // No two blows look the same, but those that follow each other quickly stand in one column.
    const auto frame = static_cast<int32_t>(Engine::Time::FrameCount());
    const auto spread = [](int32_t offset) { return static_cast<float>(offset % 2 == 0 ? -offset : offset); };
    const Engine::Vector3 place = Enemies().GetDamageSpritePosition(enemyIndex, static_cast<float>(size), isAll);
    // Those of neighbours that are struck at once share the screen; the longest ones are smaller.
    const float share = isAll ? kScreen / static_cast<float>(Enemies().EnemyNum()) : kScreen;
    const float length = kDigit * static_cast<float>(number->DamageValue().size());
    const float width = std::min(length, share);
    number->transform->SetLocalScale({width / length, width / length, 1});
    const float reach = (share - width) / 2, room = (kScreen - width) / 2;
    number->aside = std::clamp(earlier.empty() ? spread(frame / 2 % 40) : earlier.front()->aside, -reach, reach);
    // Further down, its labels would lie on the life bar and the name.
    const float lowest = Enemies().GetDamageSpritePosition(enemyIndex, 0, false).y + kLeastAboveAnchor;
    number->height = earlier.empty() ? std::max(place.y + spread(frame % 30) + 50, lowest) : lowest;
    number->transform->SetPosition({place.x, number->height, place.z});
    number->StartRoutine(number->Follow(GetEnemyUI(enemyIndex)->DamageSprPos(), room));
    return number;
}

std::vector<EnemyDamageTextView*> BattleUIView::NumbersOf(int32_t enemyIndex) const {
    std::vector<EnemyDamageTextView*> numbers;
    for (const Engine::Transform* child : enemyDamageGo->Children() | std::views::reverse) {
        auto* number = child->gameObject->GetComponent<EnemyDamageTextView>();
        if (number && number->TargetEnemyIndex == enemyIndex) numbers.push_back(number);
    }
    return numbers;
}

// The newest number pushes up the earlier ones, so that all can be read. Returns how high they reach, without those
// that fade.
float BattleUIView::PushUpNumbers(int32_t enemyIndex) {
    std::vector<EnemyDamageTextView*> numbers = NumbersOf(enemyIndex);
    const size_t most = numbers.front()->LabelsBelow() > 0 ? kMostWithLabels : kMostNumbers;
    for (; numbers.size() > most; numbers.pop_back()) Engine::SceneObject::Destroy(numbers.back()->gameObject);
    float top = numbers.front()->height;
    for (size_t i = 1; i < numbers.size(); ++i) {
        const EnemyDamageTextView& below = *numbers[i - 1];
        const auto labels = static_cast<float>(below.LabelsAbove() + numbers[i]->LabelsBelow());
        numbers[i]->height = std::max(numbers[i]->height, below.height + kLine + kLabelLine * labels);
        if (!numbers[i]->IsFading()) top = numbers[i]->height;
    }
    return top;
}

void BattleUIView::PlayEnemyAtackDamage(const AttackerPtr& ap, int32_t enemyIndex, const DamageParam& dp, bool isAll) {
    const SpriteSize size = dp.elementComp > 0 ? SpriteSize::L : dp.elementComp < 0 ? SpriteSize::S : SpriteSize::M;
    const bool isGood = dp.elementComp > 0;
    EnemyDamageTextView* number = InstantiateEnemyDamage(
        enemyIndex, dp.damage, size, isGood ? TextColorMaterial::Gold : TextColorMaterial::Silver, isAll);

    BATTLE sound = isGood ? BATTLE::BATTLE_SE_ATTACK_GOOD : BATTLE::BATTLE_SE_ATTACK;
    const Labels labels = AddKillerAndGuard(*number, dp);
    if (labels.killer != labels.guard) sound = labels.killer ? BATTLE::SE_ATTACK_KILLER : BATTLE::BATTLE_SE_ATTACK_BAD;
    if (labels.killer && labels.guard) sound = BATTLE::BATTLE_SE_ATTACK;
    if (dp.isCritical) {
        if (!dp.isWeakHit) {
            number->AddPos(AddPosition::CriticalHit)
                ->SetAnchoredPosition(number->AddPos(AddPosition::WeakHit)->AnchoredPosition());
        }
        MakeLabel(*number, AddPosition::CriticalHit)->CriticalHit->SetActive(true);
        sound = BATTLE::SE_ATTACK_KILLER;
    }
    if (dp.isWeakHit) {
        MakeLabel(*number, AddPosition::WeakHit)->WeakHit->SetActive(true);
        sound = BATTLE::SE_ATTACK_KILLER;
        if (Enemy* enemy = Enemies().GetEnemyByIndex(enemyIndex)) StartRoutine(enemy->ShowDetailDisp(1.5f));
    }
    PlayBlow(sound);
    const Engine::Vector3 place = number->transform->Position();
    const Engine::Vector3 top(place.x, PushUpNumbers(enemyIndex), place.z);

    const std::string sizeName = SizeName(size, dp.damage);
    number->DamageAnimator()->SetTrigger((isGood ? "damage" : "damageSilver") + sizeName);
    if (!AttackParam::IsNotNullAttackChara(ap)) return;
    const auto rate = [&](Common::BuffCategory category) {
        return Decimal(ap->charaData->buffList.GetBuffAffect(category)) / 100;
    };
    const Decimal attack = rate(Common::BuffCategory::Atk), special = rate(Common::BuffCategory::SpecGimmick);
    for (const bool ofSpecial : {false, true}) {
        const std::string trigger = BuffTrigger(attack, special, ofSpecial);
        if (!trigger.empty()) number->DamageAnimator()->SetTrigger(trigger + sizeName);
    }
    const Enemy* enemy = Enemies().GetEnemyByIndex(enemyIndex);
    const auto skill = enemy ? enemy->SelectSkill() : nullptr;
    const bool isSelfBomb = skill && skill->mainAffect().category == Common::SkillCategory::EoSelfBomb;
    if (ap->element > 0 && !isSelfBomb) ShowHitLetter(*ap, top);
}

// The letter of the card that has hit, above the numbers.
void BattleUIView::ShowHitLetter(const AttackParam& attacker, Engine::Vector3 place) {
    const auto show = [place, letter = attacker.charaData->Kana.Char()](const Engine::TemplateAsset& effect) {
        Engine::SceneObject* made = Game().effectManager->Start(effect, nullptr);
        if (!made) return;
        made->transform->SetPosition(place);
        made->transform->SetAnchoredPosition(made->transform->AnchoredPosition() + Engine::Vector2(0, kAboveNumber));
        Common::HiraganaBMFont::SetLetters(*made, letter);
    };
    StartRoutine(Game().effectManager->GetEffectDataObject(
        "fx_normal_count_" + Element::GetElementName(attacker.element), show));
}

void BattleUIView::PlayEnemyHeal(int32_t enemyIndex, int64_t heal, SpriteSize size, bool isAll) {
    InstantiateEnemyDamage(enemyIndex, heal, size, TextColorMaterial::Green, isAll)
        ->DamageAnimator()
        ->SetTrigger("heal");
    PushUpNumbers(enemyIndex);
}

void BattleUIView::InstantiateTotalEnemyDamage(int64_t totalDamage) {
    for (int32_t enemy = 0; enemy < Enemies().EnemyNum(); ++enemy) {
        const std::vector<EnemyDamageTextView*> numbers = NumbersOf(enemy);
        if (numbers.empty()) continue;
        numbers.front()->height = std::max(numbers.front()->height, kAboveTotal);
        PushUpNumbers(enemy);
    }
    EnemyDamageTextView* number = MakeNumber(totalDamage, enemyDamageGo, TextColorMaterial::Platinum);
    number->TargetEnemyIndex = -1;
    number->transform->SetPosition({0, 225, 0});
    number->transform->SetLocalScale({1.3f, 1.3f, 1});
    MakeLabel(*number, AddPosition::CriticalHit)->Total->SetActive(true);
    number->DamageAnimator()->SetTrigger("total");
}

// The party.

Engine::Transform* BattleUIView::SlotPicture(int32_t wordIndex) {
    return wordIndex < 0 ? nullptr : Game().Words()[wordIndex]->wordChara->charaImage->transform;
}

void BattleUIView::InstantiatePlayerDamage(PlayerDamageSpriteType type, const DamageParam& dp, int32_t wordIndex) {
    // Those of neighbouring slots don't cover each other.
    if (const Engine::Transform* slot = SlotPicture(wordIndex)) {
        Engine::Vector3 place = slot->Position();
        place.y += wordIndex % 2 == 0 ? 25 : -25;
        damageNumberPositionGo->SetPosition(place);
    }
    const bool isGood = dp.elementComp >= 1 && (type == PlayerDamageSpriteType::Damage || dp.damage > 0);
    EnemyDamageTextView* number =
        MakeNumber(dp.damage, playerDamageGo, isGood ? TextColorMaterial::Gold : TextColorMaterial::Silver);
    number->transform->SetPosition(KeepOnScreen(damageNumberPositionGo->Position(), *number));
    number->DamageAnimator()->SetTrigger("damage");
    AddKillerAndGuard(*number, dp);
    if (type == PlayerDamageSpriteType::Damage) Game().effectManager->StartEffect("fx_player_count", number->transform);
}

void BattleUIView::PlayPlayerResistDamage(const DamageParam& dp, int32_t wordIndex) {
    InstantiatePlayerDamage(PlayerDamageSpriteType::Resist, dp, wordIndex);
}

void BattleUIView::PlayPlayerHeal(const DamageParam& dp, const Decimal& atkbuff, const Decimal& violentBuff,
                                  TextColorMaterial mat, int32_t wordIndex) {
    EnemyDamageTextView* number = MakeNumber(dp.damage, playerDamageGo, mat);
    Engine::Vector3 place = healNumberPositionGo->Position();
    if (const Engine::Transform* slot = SlotPicture(wordIndex)) place = slot->Position() - Engine::Vector3(0, 25, 0);
    number->transform->SetPosition(KeepOnScreen(place, *number));
    if (wordIndex >= 0) {
        number->DamageAnimator()->SetTrigger("heal_Small");
        return;
    }
    number->DamageAnimator()->SetTrigger("heal");
    for (const auto& [trigger, name] : {std::pair("buff", "heal_Buff"),
                                        {"Ibuff", "heal_IBuff"},
                                        {"debuff", "heal_DeBuff"},
                                        {"Idebuff", "heal_IDeBuff"}}) {
        if (BuffTrigger(atkbuff, violentBuff, false) == trigger || BuffTrigger(atkbuff, violentBuff, true) == trigger) {
            number->DamageAnimator()->SetTrigger(name);
        }
    }
}

void BattleUIView::PlayPlayerDamage(const Enemy* enemy, std::shared_ptr<const Common::EnemySkillAffect> skillAffect,
                                    DamageParam dp, int32_t wordIndex, Callback onHit, Callback onEnd, bool) {
    const auto hit = [this, dp, wordIndex, onHit] {
        if (onHit) onHit();
        InstantiatePlayerDamage(PlayerDamageSpriteType::Damage, dp, wordIndex);
    };
    StartRoutine(
        StartPlayerDamageEffect(const_cast<Enemy*>(enemy), std::move(skillAffect), wordIndex, hit, std::move(onEnd)));
}

void BattleUIView::PlayAllPlayerDamage(const Enemy* enemy, std::shared_ptr<const Common::EnemySkillAffect> skillAffect,
                                       const Attackers& attackers, std::vector<DamageParam> damages, Callback onHit,
                                       Callback onEnd) {
    const auto hit = [this, attackers, damages, onHit] {
        if (onHit) onHit();
        for (size_t i = 0; i < std::min(attackers.size(), damages.size()); ++i) {
            InstantiatePlayerDamage(PlayerDamageSpriteType::Damage, damages[i], attackers[i]->wordIndex);
        }
    };
    StartRoutine(StartPlayerDamageEffect(const_cast<Enemy*>(enemy), std::move(skillAffect), -1, hit, std::move(onEnd)));
}

}  // namespace Ivra::Scenes::Battle
