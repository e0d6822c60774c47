#include "scenes/growth/abilities/Scene.h"

#include "api/card/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Button.h"
#include "framework/ui/text/Manager.h"
#include "scenes/detail/Argument.h"

namespace Ivra::Scenes::BringUp {

namespace AbilityList {

View* View::Create(const char* path, const char* title) {
    auto* const view = ZLKIT::GUI::Manager::Create<View>(path);
    view->Setup(ZLKIT::Text::Manager::GetText(title), "", {}, Dialog::Size::Default, false, {});
    return view;
}

void View::SetAbilities(const std::vector<Row>& rows, const CardPtr& card) {
    for (size_t i = 0; i < abilityParts.size(); ++i) {
        Common::AbilityPart& part = *abilityParts[i];
        part.gameObject->SetActive(i < rows.size());
        if (i >= rows.size()) continue;
        const auto ability = Util::Context::data().GetAbilityData(rows[i].abilityId);
        part.Set(ability, rows[i].isEnabled, false, card.get());
        if (rows[i].isEnabled) part.AnimeStay();
        if (ability->IsNullOrNoneTypeMainAffect()) continue;
        part.GetComponent<Engine::Button>()->onClick.AddListener(this, [id = ability->id, card] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            ZLKIT::Scene::Manager::AddScene(
                "Common.Charadetail.AbilityDetail",
                std::make_shared<Common::Charadetail::AbilityDetail::Argument>(id, card, false, nullptr));
        });
    }
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<LimitBonusTop::LbDetailDialog::Argument> argument) {
    Own<Model>().card = argument->card;
    Own<Model>().closed = argument->closed;
    Own<Model>().isSampleChara = argument->isSampleChara;
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<AmuletDetailDialog::Argument> argument) {
    Own<Model>().card = argument->card;
    Own<Model>().closed = argument->closed;
}

}  // namespace AbilityList

void LimitBonusTop::LbDetailDialog::Control::OnStart() {
    if (view_) return;
    const Model& model = Own<Model>();
    const CardPtr card = model.isSampleChara ? Common::CardData::GetMaxCard(model.card->baseId()) : model.card;
    auto* const view = AbilityList::View::Create("Prefabs/BringUp/limit_bonus_detail_dialog", "bring_up_limit_bonus");
    view_ = view;
    std::vector<AbilityList::View::Row> rows;
    if (card->individual) {
        for (const auto& bonus : card->individual->limit_bonus) rows.push_back({bonus->ability_id, bonus->level >= 1});
    }
    view->SetAbilities(rows, card);
    if (view->txtNotice) view->txtNotice->gameObject->SetActive(model.isSampleChara);
}

void AmuletDetailDialog::Control::OnStart() {
    if (view_) return;
    const CardPtr& card = Own<Model>().card;
    auto* const view = AbilityList::View::Create("Prefabs/BringUp/amulet_detail_dialog", "bring_up_amulets");
    view_ = view;
    std::vector<AbilityList::View::Row> rows;
    for (const int32_t id : card->individual->amulet) {
        if (const auto amulet = repository->GetAmuletData(id)) rows.push_back({amulet->master->ability_id, true});
    }
    view->SetAbilities(rows, card);
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::AbilityList::View)
VIEW_TEMPLATE("Prefabs/BringUp/limit_bonus_detail_dialog", Ivra::Scenes::BringUp::AbilityList::View)
VIEW_TEMPLATE("Prefabs/BringUp/amulet_detail_dialog", Ivra::Scenes::BringUp::AbilityList::View)
