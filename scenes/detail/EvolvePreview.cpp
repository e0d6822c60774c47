#include <algorithm>
#include <cmath>

#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "scenes/detail/View.h"

// What an evolution has brought, one thing after another: higher limits, longer bars, the super skill, the leader's
// ability, the others.
namespace Ivra::Scenes::Common::Charadetail {

using Util::Context;

namespace {

int32_t AbilityAt(const Http::Card::CardBase& row, size_t index) {
    return index < row.abilities.size() ? row.abilities[index] : 0;
}

}  // namespace

void View::StartEvolveAnimation() {
    played_evolve_anime = true;
    InitEvolveAnime();
    const Http::Card::CardBase &before = *before_evolve_card_base, &after = *card_data->master();
    txtLvUp->SetText("+" + std::to_string(after.max_lv - before.max_lv));
    txtLukUp->SetText("+" + std::to_string(after.max_luk - before.max_luk));
    lvUpAnim->onEvent = [this](int32_t) {
        lvUpAnim->onEvent = nullptr;
        growth_ = StartRoutine(GrowFrames());
    };
    for (const auto& rise : {anmLvUp, anmLukUp}) {
        rise->gameObject->SetActive(true);
        rise->SetTrigger("entry");
    }
    txtLuckPlus->gameObject->SetActive(false);  // the rise has its place
}

// The card as it was.
void View::InitEvolveAnime() {
    const Http::Card::CardBase &before = *before_evolve_card_base, &after = *card_data->master();
    for (const GrowingFrame& it : Frames(before)) it.frame->SetSize({it.before, it.frame->Size().y});
    ShowAbility(*leaderAbilityView, Context::data().GetAbilityData(before.leader_ability), true, true);
    const size_t count = std::min(after.ability_req_condtion.size(), abilityViewList.size());
    for (size_t i = 0; i < count; ++i) {
        AbilityPart& row = *abilityViewList[i];
        switch (static_cast<ABILITY_CONDI>(after.ability_req_condtion[i])) {
            case ABILITY_CONDI::NONE:
                break;
            case ABILITY_CONDI::RELEASE:
                row.ResetTrigger("stay");
                row.AnimeLock();
                break;
            case ABILITY_CONDI::GLOW:
                row.ResetTrigger("stay");
                ShowAbility(row, Context::data().GetAbilityData(AbilityAt(before, i)), true, false);
                break;
        }
    }
}

std::array<View::GrowingFrame, 4> View::Frames(const Http::Card::CardBase& before) const {
    const Http::Card::CardBase& after = *card_data->master();
    const auto hp = [best = Context::data().GetCardMaxHp()](const Http::Card::CardBase& row) {
        return static_cast<float>(row.max_hp + row.max_koedama_hp_num) / best;
    };
    const auto atk = [best = Context::data().GetCardMaxATK()](const Http::Card::CardBase& row) {
        return static_cast<float>(row.max_atk + row.max_koedama_atk_num) / best;
    };
    return {{{imgHpFrameIn->transform, hp(before) * GAUGE_IN_WIDTH, hp(after) * GAUGE_IN_WIDTH},
             {imgHpFrame->transform, hp(before) * GAUGE_OUT_WIDTH, hp(after) * GAUGE_OUT_WIDTH},
             {imgAtkFrameIn->transform, atk(before) * GAUGE_IN_WIDTH, atk(after) * GAUGE_IN_WIDTH},
             {imgAtkFrame->transform, atk(before) * GAUGE_OUT_WIDTH, atk(after) * GAUGE_OUT_WIDTH}}};
}

Engine::Routine View::GrowFrames() {
    constexpr int kSteps = 20;
    constexpr float kSoundEvery = 0.070522f;
    const auto frames = Frames(*before_evolve_card_base);
    SePlayer::Play(Sound::SIM::SE_LEVELUP_BRINGUP);
    float untilSound = 0;
    for (int step = 1; step <= kSteps; ++step) {
        untilSound -= Engine::Time::Delta();
        if (untilSound <= 0) {
            SePlayer::Play(Sound::SIM::SE_GAGE_UP_LP);
            untilSound = kSoundEvery;
        }
        const float share = static_cast<float>(step) / kSteps;
        for (const GrowingFrame& it : frames) {
            it.frame->SetSize({std::lerp(it.before, it.after, share), it.frame->Size().y});
        }
        co_await Engine::NextFrame{};
    }
    OpenSuperSkill();
}

void View::OpenSuperSkill() {
    if (card_data->master()->super_skill_id == 0) return ChangeLeaderAbility();
    superSkillToggle->SetOn(true);
    SuperSkillView->StartAnimeSkillLockOpen([this] { ChangeLeaderAbility(); });
}

void View::ChangeLeaderAbility() {
    const int32_t ability = card_data->master()->leader_ability;
    if (ability == before_evolve_card_base->leader_ability) return ChangeAbilities();
    leaderAbilityView->AddEvent([this, ability] {
        leaderAbilityView->AddEvent(nullptr);
        ShowAbility(*leaderAbilityView, Context::data().GetAbilityData(ability), true, true);
        ChangeAbilities();
    });
    leaderAbilityView->AnimeChange();
}

void View::ChangeAbilities() {
    for (size_t i = 0; i < abilityViewList.size(); ++i) {
        AbilityPart& row = *abilityViewList[i];
        const int32_t ability = AbilityAt(*card_data->master(), i), former = AbilityAt(*before_evolve_card_base, i);
        if (ability == 0 || former == 0) continue;
        if (ability == former) {
            row.AnimeOpen();
            continue;
        }
        row.AddEvent([this, &row, ability] { ShowAbility(row, Context::data().GetAbilityData(ability), true, false); });
        row.AnimeChange();
    }
}

void View::EndEvolveAnimation() {
    growth_.Stop();
    lvUpAnim->onEvent = nullptr;
    anmLvUp->gameObject->SetActive(false);
    anmLukUp->gameObject->SetActive(false);
    txtLuckPlus->gameObject->SetActive(true);
    leaderAbilityView->AddEvent(nullptr);
    for (const auto& row : abilityViewList) row->AddEvent(nullptr);
}

}  // namespace Ivra::Scenes::Common::Charadetail
