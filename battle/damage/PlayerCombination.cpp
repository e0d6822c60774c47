// Skills in which other cards of the turn take part.

#include <algorithm>

#include "battle/damage/AttackerListCreater.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Reply.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/TokenUtil.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

// Another card that can join, as a copy: what it does now changes nothing about its own turn.
AttackerPtr Joining(const AttackParam& caster, const AttackerPtr& placed) {
    // Cards are told apart by word index, so the caster does not join its own skill. Callers skip
    // the nullptr that stands for a card staying out.
    if (!placed || !placed->charaData || placed->wordIndex == caster.wordIndex) return nullptr;
    return AttackTypeExtension::IsSkillType(placed->type) && !placed->incapacity() ? placed->Clone() : nullptr;
}

// In low quality the word itself acts and isSkill makes no difference.
void Pose(const AttackParam& ap, bool isSkill) {
    if (!IsHighQuality()) {
        Game().Words()[ap.wordIndex]->KanaactionDecide();
    } else if (isSkill) {
        SlotRow().GetWordChara(ap.wordIndex).PlayAtkSkill();
    } else {
        SlotRow().GetWordChara(ap.wordIndex).PlayAtkNormal();
    }
}

}  // namespace

// The joining cards strike one after another in the order of setCharaList, each blow finished
// before the next card comes forward.
Routine Player::SkillAllOutAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList) {
    if (!AttackTargetCheck(sa.get(), eIndex)) co_return;
    for (const AttackerPtr& placed : setCharaList) {
        const AttackerPtr joining = Joining(*ap, placed);
        if (!joining) continue;
        SlotRow().SetForeground(joining->wordIndex);
        Pose(*joining, false);
        // The blow waits for the bullet, so NormalAttack works out its damage from the state of
        // the battle on arrival.
        Reply arrival;
        SlotRow().PlayBullet(joining->wordIndex, eIndex, arrival.Callback());
        co_await arrival.Wait();
        // The joining card brings its attack value and critical chance, the skill its category,
        // element and rate. The caster goes in as owner, so the enemy's barrier is asked about the
        // caster and not about the joining card.
        co_await NormalAttack(joining, ap, eIndex, std::make_shared<Common::SkillAffect>(*sa));
        SlotRow().SetBackground(joining->wordIndex);
    }
}

Routine Player::SkillAllOutSkillAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList) {
    // A card that joins does not call the others in its turn: two such cards would never come to an end.
    if (allOutDepth_ > 0 || !AttackTargetCheck(sa.get(), eIndex)) co_return;
    // Stays raised while the joining skills run, because SkillExecRoutine may lead back to this
    // method.
    ++allOutDepth_;
    for (const AttackerPtr& placed : setCharaList) {
        const AttackerPtr joining = Joining(*ap, placed);
        if (!joining) continue;
        // Takes the placed card, not the copy, which is only there for this one pass.
        if (!placed->enableSuperSkill) CountSkill(*placed);
        SlotRow().SetForeground(joining->wordIndex);
        Pose(*joining, true);
        // A card without a skill takes the pose and does no more.
        if (joining->skill) co_await SkillExecRoutine(joining, joining->skill->skillAffect, setCharaList, eIndex);
        SlotRow().SetBackground(joining->wordIndex);
    }
    --allOutDepth_;
}

// Hands back the placed cards themselves, not copies as Joining does, in the order of
// setCharaList. A partner has to pass both the group and the card check of the affect.
Attackers Player::GetPartnerList(const AttackParam& ap, const Common::SkillAffect& affect,
                                 const Attackers& setCharaList) {
    Attackers partners;
    for (const AttackerPtr& placed : setCharaList) {
        // The caster may itself be a copy made by Joining, which the pointer would not recognise;
        // the word index does.
        if (!placed || placed.get() == &ap || !placed->charaData || placed->wordIndex == ap.wordIndex) continue;
        if (AttackTypeExtension::IsSkillType(placed->type) && placed->charaData->GroupCheck(affect.target_group) &&
            placed->charaData->CharaCheck(affect.target_card) && !placed->incapacity()) {
            partners.push_back(placed);
        }
    }
    return partners;
}

// The first sub-skill needs no partner, the second needs one and a main affect of its own. With
// fewer than two sub-skills neither runs.
Routine Player::SkillCombinationAttack(AttackerPtr ap, Affect affect, int32_t eIndex, Attackers setCharaList) {
    if (ap->subSkill.size() < 2) co_return;
    const auto main = ap->subSkill[0], second = ap->subSkill[1];
    co_await SkillExecRoutine(ap, main->skillAffect, setCharaList, eIndex);
    // Looked up after the first skill has ended, so a card that can no longer act by then does not
    // count.
    const Attackers partners = GetPartnerList(*ap, *affect, setCharaList);
    if (partners.empty() || !second || !second->mainAffect()) co_return;
    co_await PlayWordCharaAction(Game().Words()[ap->wordIndex], Game().Words()[partners.front()->wordIndex]);
    co_await SkillExecRoutine(ap, second->skillAffect, setCharaList, eIndex);
}

// Adds one strike of the caster per partner: two partners give two strikes, each in that partner's
// element but with the caster's attack value. Targets are chosen anew each time, so once no enemy
// lives the remaining strikes hit nobody.
Routine Player::SkillCombinationAddAttack(AttackerPtr ap, Affect sa, int32_t eIndex, Attackers setCharaList) {
    for (const AttackerPtr& partner : GetPartnerList(*ap, *sa, setCharaList)) {
        co_await PlayWordCharaAction(Game().Words()[ap->wordIndex], Game().Words()[partner->wordIndex]);
        // A copy, because sa is shared and a changed element would stay in it after this strike.
        auto blow = std::make_shared<Common::SkillAffect>(*sa);
        blow->element = partner->element;
        co_await SkillDamageEffectSingle(ap, blow, setCharaList);
    }
}

Routine Player::PlayWordCharaAction(Word* main, Word* partner) {
    if (!IsHighQuality()) {
        partner->KanaactionDecide();
        main->KanaactionDecide();
        co_return;
    }
    WordChara& partnerChara = SlotRow().GetWordChara(partner->index);
    WordChara& mainChara = SlotRow().GetWordChara(main->index);
    partnerChara.PlayAtkSkill();
    mainChara.PlayAtkSkill();
    while (!partnerChara.isPlayEnd && !mainChara.isPlayEnd) co_await Engine::NextFrame{};
}

}  // namespace Ivra::Scenes::Battle
