#include "battle/damage/AttackerListCreater.h"

#include <algorithm>

#include "battle/damage/FieldUtil.h"
#include "battle/damage/Player.h"
#include "battle/enemy/EnemyManager.h"
#include "battle/flow/GameManager.h"
#include "data/cards/CharaData.h"
#include "data/cards/HitPoint.h"
#include "data/util/Random.h"

namespace Ivra::Scenes::Battle {

using Common::SkillAffect;
using Common::SkillCategory;
using Common::SkillData;
using SkillPtr = AttackParam::SkillPtr;

namespace {

bool IsUsable(const SkillPtr& skill) { return skill && skill->mainAffect(); }

SkillPtr CopyNamed(const SkillPtr& skill, const std::string& name) {
    auto copy = skill ? std::make_shared<SkillData>(*skill) : std::make_shared<SkillData>();
    copy->name = name;
    return copy;
}

int32_t UsesOf(const AttackParam& attacker, int32_t skillId) {
    const auto& uses = attacker.charaData->useSkillCountDictionary;
    const auto found = uses.find(skillId);
    return found == uses.end() ? 0 : found->second;
}

bool IsElementTarget(const SkillAffect& affect, int32_t element) {
    return element >= 0 && element < std::ssize(affect.target_element) && affect.target_element[element] == 1;
}

// Finds out which skill a super skill is in this turn. Several kinds choose one of the card's sub skills, which may
// choose again.
class SuperSkillResolution {
public:
    SuperSkillResolution(const Attackers& inSlotOrder, size_t index, const HitPoint& partyHp, int32_t comboCount)
        : attackers_(inSlotOrder),
          index_(index),
          partyHp_(partyHp),
          comboCount_(comboCount),
          attacker_(*inSlotOrder[index]),
          subject_(inSlotOrder[index]),
          name_(attacker_.superSkill ? attacker_.superSkill->name : "") {}

    void Run() {
        target_ = CopyNamed(attacker_.superSkill, name_);
        typeAffect_ = target_->mainAffect();
        // Each round takes one sub skill or earlier attacker; a circle among them ends in giving up.
        constexpr int kMostRounds = 16;
        int rounds = 0;
        while (typeAffect_ && Dispatch(*typeAffect_)) {
            if (++rounds == kMostRounds) GiveUp();
        }
        const AttackType type = Player::GetAttackType(typeAffect_);
        if (!extraAffects_.empty()) target_->AddSkillAffects(extraAffects_);
        attacker_.superSkill = target_;
        if (!pair_.empty()) attacker_.subSkill = pair_;
        attacker_.type = type;
    }

private:
    // Each handler answers whether what it chose has to be looked at in turn.
    bool Dispatch(const SkillAffect& affect) {
        switch (affect.category) {
            case SkillCategory::ExpandField:
                return NextWhenFieldIsThere(affect);
            case SkillCategory::Impersonation:
                return Impersonate();
            case SkillCategory::MultiSkill:
                return ByCondition();
            case SkillCategory::MultiElementSkill:
                return ByElement();
            case SkillCategory::ShiftSkill:
                return ByUses();
            case SkillCategory::RandomSkill:
                return ByChance();
            case SkillCategory::CombinationAttack:
                return Combine();
            case SkillCategory::FuryBurst:
                return Burst();
            default:
                return false;
        }
    }

    bool GiveUp() {
        attacker_.enableSuperSkill = false;
        target_ = attacker_.skill ? std::make_shared<SkillData>(*attacker_.skill) : std::make_shared<SkillData>();
        typeAffect_ = target_->mainAffect();
        return false;
    }

    // A sub skill that was taken once would lead to itself again.
    bool Take(size_t subIndex) {
        const SkillPtr sub = subIndex < subject_->subSkill.size() ? subject_->subSkill[subIndex] : nullptr;
        if (!IsUsable(sub) || std::find(taken_.begin(), taken_.end(), sub) != taken_.end()) return GiveUp();
        taken_.push_back(sub);
        target_ = CopyNamed(sub, name_);
        typeAffect_ = target_->mainAffect();
        return true;
    }

    // None when an attacker is impersonated that acts with its normal skill.
    const std::vector<SkillAffect>& Branches() const {
        static const std::vector<SkillAffect> none;
        return subject_->superSkill ? subject_->superSkill->skillAffect : none;
    }

    bool NextWhenFieldIsThere(const SkillAffect& affect) {
        if (!FieldUtil::IsAlrasdySameFieldExpanded(affect) || target_->skillAffect.size() < 2) return false;
        const SkillAffect& second = target_->skillAffect[1];
        if (second.category == SkillCategory::None) return false;
        typeAffect_ = &second;
        return second.category != SkillCategory::ExpandField;
    }

    // Acts like the nearest attacker to the left that has a skill of its own.
    bool Impersonate() {
        extraAffects_.clear();
        for (size_t i = 1; i < target_->skillAffect.size(); ++i) {
            const SkillAffect& affect = target_->skillAffect[i];
            if (affect.category != SkillCategory::None && affect.category != SkillCategory::Impersonation &&
                affect.category != SkillCategory::ReferenceParam) {
                extraAffects_.push_back(affect);
            }
        }
        for (size_t i = index_; i-- > 0;) {
            const AttackerPtr& model = attackers_[i];
            if (model->incapacity() || model->type == AttackType::None || model->type == AttackType::Attack) break;
            const SkillPtr& skill = model->ActiveSkill();
            if (!IsUsable(skill) || skill->HasMainCategory(SkillCategory::Impersonation)) continue;
            target_ = CopyNamed(skill, name_);
            typeAffect_ = target_->mainAffect();
            if (!model->subSkill.empty()) {
                attacker_.subSkill.clear();
                for (const SkillPtr& sub : model->subSkill)
                    attacker_.subSkill.push_back(std::make_shared<SkillData>(*sub));
            }
            subject_ = model;
            return true;
        }
        target_ = CopyNamed(attacker_.skill, name_);
        typeAffect_ = target_->mainAffect();
        return false;
    }

    bool ByCondition() {
        for (size_t k = 1; k < Branches().size(); ++k) {
            if (AttackerListCreater::CheckSkillTargetCondition(Branches()[k], *subject_, partyHp_, comboCount_)) {
                return Take(k - 1);
            }
        }
        return GiveUp();
    }

    bool ByElement() {
        for (size_t k = 1; k < Branches().size(); ++k) {
            const SkillAffect& branch = Branches()[k];
            const bool mayBeUsed = branch.count_max == 0 || UsesOf(*subject_, branch.target_skill) < branch.count_max;
            if (!IsElementTarget(branch, subject_->element) || !mayBeUsed) continue;
            if (k < subject_->subSkill.size() && IsUsable(subject_->subSkill[k])) return Take(k);
            break;
        }
        return subject_->IsDefaultElement() ? Take(0) : GiveUp();
    }

    bool ByUses() {
        const size_t count = Branches().size();
        for (size_t k = 1; k < count; ++k) {
            const SkillAffect& next = Branches()[k + 1 < count ? k + 1 : 1];
            const int32_t uses = UsesOf(*subject_, Branches()[k].target_skill);
            if (uses <= UsesOf(*subject_, next.target_skill) || Branches()[k].is_reselect == 0) return Take(k - 1);
        }
        return GiveUp();
    }

    bool ByChance() {
        std::vector<int32_t> weights;
        for (const SkillAffect& branch : Branches()) {
            if (branch.ex_rate > 0) weights.push_back(branch.ex_rate);
        }
        return Take(static_cast<size_t>(Util::Random::Weighted(weights)));
    }

    bool Combine() {
        const std::vector<SkillPtr>& subs = subject_->subSkill;
        size_t first = 0;
        if (subs.size() < 2) return GiveUp();
        if (subs.size() == 4) {
            if (IsElementTarget(*typeAffect_, subject_->element)) {
                first = 2;
            } else if (!subject_->IsDefaultElement()) {
                return GiveUp();
            }
        }
        target_ = CopyNamed(subject_->superSkill, name_);
        if (!IsUsable(subs[first])) return GiveUp();
        pair_ = {subs[first], subs[first + 1]};
        typeAffect_ = pair_[0]->mainAffect();
        return false;
    }

    // Stronger once the card has been hit often enough.
    bool Burst() {
        const int32_t hits = subject_->charaData->damageCount;
        const bool isReady = !Branches().empty() && hits >= Branches().front().count_max;
        const size_t chosen = isReady ? 1 : 0;
        if (chosen >= subject_->subSkill.size() || !IsUsable(subject_->subSkill[chosen])) return false;
        const std::string& raised = attacker_.superSkill->nameEx;
        target_ = CopyNamed(subject_->subSkill[chosen], isReady && !raised.empty() ? raised : name_);
        typeAffect_ = target_->mainAffect();
        return false;
    }

    const Attackers& attackers_;
    const size_t index_;
    const HitPoint& partyHp_;
    const int32_t comboCount_;
    AttackParam& attacker_;
    AttackerPtr subject_;  // whose branches count: the attacker, or the one that it impersonates
    const std::string name_;
    SkillPtr target_;
    const SkillAffect* typeAffect_ = nullptr;
    std::vector<SkillAffect> extraAffects_;
    std::vector<SkillPtr> pair_;
    std::vector<SkillPtr> taken_;
};

}  // namespace

Attackers AttackerListCreater::GetList(Attackers attackers, const HitPoint& partyHp, int32_t comboCount) {
    std::stable_sort(attackers.begin(), attackers.end(),
                     [](const auto& a, const auto& b) { return a->wordIndex < b->wordIndex; });
    for (size_t i = 0; i < attackers.size(); ++i) {
        AttackParam& attacker = *attackers[i];
        if (attacker.enableSuperSkill && attacker.superSkill && attacker.type != AttackType::Attack) {
            SuperSkillResolution(attackers, i, partyHp, comboCount).Run();
        }
    }
    std::stable_sort(attackers.begin(), attackers.end(),
                     [](const auto& a, const auto& b) { return a->type < b->type; });
    return attackers;
}

bool AttackerListCreater::CheckSkillTargetCondition(const SkillAffect& affect, const AttackParam& attacker,
                                                    const HitPoint& partyHp, int32_t comboCount) {
    return affect.IsActivateWord(attacker) && affect.IsActivateHpRatio(partyHp.Hp(), partyHp.CurrentMaxHp()) &&
           affect.IsActivateThemeNo(attacker) && affect.IsActivateComboCnt(comboCount) &&
           affect.IsActivateWordCnt(attacker) && affect.IsActivateEnableAbility(attacker) &&
           affect.IsActivateUseCount(attacker);
}

bool AttackerListCreater::IsFreezeWord(int32_t wordIndex) {
    const GameManager* game = GameManager::Instance();
    return game && game->enemyManager && game->enemyManager->IsFreezeWord(wordIndex);
}

}  // namespace Ivra::Scenes::Battle
