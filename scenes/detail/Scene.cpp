#include "scenes/detail/Scene.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/AbilityData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Button.h"
#include "framework/ui/effects/SortingControls.h"
#include "framework/ui/text/Manager.h"
#include "scenes/detail/skill/Scene.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common::Charadetail {

using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

// A value, and what was added to it by feeding the card.
std::string ValueText(int32_t value, int32_t added) {
    return std::to_string(value) + (added > 0 ? " +" + std::to_string(added) : "");
}

}  // namespace

View* View::Create() {
    return CreateOnce<View>("Prefabs/Charadetail/charadetail", [](View& view) {
        view.Setup("", "", {}, Dialog::Size::Large, false, {});
        view.aura_ = Battle::CharaAuraView::Create(view.auraRoot->transform);
        view.aura_->SetLayer(static_cast<int32_t>(MeshOderInLayerCntrl::OderInLayerName::FgUI));
        const auto bind = [&view](const SkillPart& row, std::function<void()> View::*callback) {
            row.GetComponent<Engine::Button>()->onClick.AddListener(&view, [&view, callback] {
                if (!(view.*callback)) return;
                SePlayer::Play(Sound::COMMON::SE_DECISION);
                (view.*callback)();
            });
        };
        bind(*view.NomalSkillView, &View::onClickSkill1Info);
        bind(*view.SuperSkillView, &View::onClickSkill2Info);
    });
}

void View::SetCardData(const std::shared_ptr<CardData>& card, const std::string& caution) {
    const Http::Card::CardBase& row = *card->master();
    txtTitle->SetText(row.name);
    txtFukidashi->SetText(row.card_intro);
    txtCharaNo->SetText("No." + std::to_string(row.card_no));
    txtCautionStatement->SetText(caution);
    character->SetCharaStatus(card->baseId(), !caution.empty());
    character->SetLuck(card->Luck(), row.max_luk);
    character->UpdateCharaModel(card->modelId());
    aura_->SetCard(*card);
    ShowParameters(*card);
    ShowSkills(*card);
    ShowAbilities(*card);
}

void View::ShowParameters(const CardData& card) {
    const Http::Card::CardBase& row = *card.master();
    const auto& own = card.individual;
    const int32_t level = own ? own->lv : row.max_lv;
    txtLevel->SetText("Lv " + std::to_string(level) + " / " + std::to_string(row.max_lv));
    txtHp->SetText(own ? ValueText(own->hp, own->koedama_hp) : ValueText(row.max_hp, 0));
    txtAtk->SetText(own ? ValueText(own->atk, own->koedama_atk) : ValueText(row.max_atk, 0));
}

void View::ShowSkills(const CardData& card) {
    const Http::Card::CardBase& row = *card.master();
    const Util::IDataRepository& store = card.Repository();
    NomalSkillView->Set(store.GetSkillData(row.skill_id), true, row.skill_trigger_id, true);
    const auto& triggers = row.super_skill_trigger_ids;
    SuperSkillView->gameObject->SetActive(row.super_skill_id != 0);
    if (row.super_skill_id == 0) return;
    SuperSkillView->Set(store.GetSkillData(row.super_skill_id), card.IsUnlockSuperSkill(),
                        triggers.empty() ? 0 : triggers.front(), true);
}

void View::ShowAbilities(const CardData& card) {
    ShowAbility(*leaderAbilityView, card.Repository().GetAbilityData(card.master()->leader_ability), true, card);
    const AbilityDatas abilities = card.NormalAbilities();
    for (size_t i = 0; i < abilityViewList.size(); ++i) {
        abilityViewList[i]->gameObject->SetActive(i < abilities.size());
        if (i < abilities.size()) ShowAbility(*abilityViewList[i], abilities[i], false, card);
    }
}

// A tap on a row tells all of what stands in it, unless it is locked.
void View::ShowAbility(AbilityPart& row, const std::shared_ptr<AbilityData>& ability, bool isLeader,
                       const CardData& card) {
    const bool isReleased = isLeader || (ability && ability->isRelease);
    row.Set(ability, isReleased, isLeader, &card);
    auto* button = row.GetComponent<Engine::Button>();
    button->onClick.RemoveListeners(this);
    if (!isReleased || !ability || ability->IsNullOrNoneTypeMainAffect()) return;
    button->onClick.AddListener(this, [this, id = ability->id, isLeader] {
        if (!onClickAbility) return;
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        onClickAbility(id, isLeader);
    });
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    Options& options = Own<Model>().options;
    const bool isToken = options.card->IsTokenChara();
    if (options.isSampleChara || isToken) {
        if (auto best = CardData::GetMaxCard(options.card->baseId())) options.card = std::move(best);
    }
    const char* const caution = isToken                 ? "chara_detail_caution_token"
                                : options.isSampleChara ? "chara_detail_caution_statement"
                                                        : nullptr;
    view->SetCardData(options.card, caution ? TextTable::GetText(caution) : "");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickAbility = [this](int32_t abilityId, bool isLeader) {
        const auto& card = Own<Model>().options.card;
        ZLKIT::Scene::Manager::AddScene("Common.Charadetail.AbilityDetail",
                                        std::make_shared<AbilityDetail::Argument>(abilityId, card, isLeader, nullptr),
                                        {}, true);
    };
    const CardData& card = *Own<Model>().options.card;
    const auto row = card.master();
    const auto open = [row](int32_t skillId, const std::vector<int32_t>& triggers) {
        ZLKIT::Scene::Manager::AddScene("Common.Charadetail.Skill",
                                        std::make_shared<Skill::Argument>(skillId, triggers, row->base_word));
    };
    if (row->skill_id != 0)
        OwnView<View>()->onClickSkill1Info = [open, row] { open(row->skill_id, {row->skill_trigger_id}); };
    if (row->super_skill_id != 0 && (Own<Model>().options.isSampleChara || card.IsUnlockSuperSkill()))
        OwnView<View>()->onClickSkill2Info = [open, row] { open(row->super_skill_id, row->super_skill_trigger_ids); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (!view_) return;
    View& view = *OwnView<View>();
    view.onClickAbility = nullptr;
    view.onClickSkill1Info = view.onClickSkill2Info = nullptr;
}

void Control::OnBack() {
    if (Tutorial::TutorialManager::IsTutorialMainComplete()) Dialog::Control::OnBack();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().options = *argument;
    Own<Model>().closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::Charadetail

REGISTER_COMPONENT(Ivra::Scenes::Common::Charadetail::View)
VIEW_TEMPLATE("Prefabs/Charadetail/charadetail", Ivra::Scenes::Common::Charadetail::View)
REGISTER_SCENE(Ivra::Scenes::Common::Charadetail)
