#include "scenes/events/details/Rows.h"

#include "api/base/Game.h"
#include "api/homework/Homework.h"
#include "api/ranking/Ranking.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_detail/Scene.h"
#include "scenes/detail/Scene.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Map::EventDetail {

using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::IvraCommon;

void AddCharadetail(int32_t evolve_base_id) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    const auto owned = Context::data().GetCardDataByEvolveId(evolve_base_id);
    const bool isOwned = owned && owned->individual;
    ZLKIT::Scene::Manager::AddScene("Common.Charadetail",
                                    std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                                        .card = isOwned ? owned : Common::CardData::GetMaxCard(evolve_base_id),
                                        .isSampleChara = !isOwned,
                                        .enableInfoButton = true}));
}

void EventRewardItemView::Setup(event_detail_type type, const Http::Homework::HomeworkInfo& homework,
                                const Http::Result::RewardItem& item) {
    const char* const need = type == event_detail_type::TOWER       ? "common_floor"
                             : type == event_detail_type::ADVENTURE ? "common_tai"
                                                                    : "event_detail_points";
    const std::string name =
        Common::RewardNameFinder(&Context::data()).GetItemName({item.type, item.item_id, item.num});
    txtNeedPt->SetText(TextTable::GetText(need, {IvraCommon::GroupedNumber(homework.reward_count)}));
    txtItemName->SetText(name.empty() ? homework.name : name);
    const std::string count = IvraCommon::GroupedNumber(item.num);
    txtItemNum->SetText(item.num > 0 ? TextTable::GetText("common_number_kakeru_01", {count}) : "");
    getStamp->SetActive(homework.progress >= homework.reward_count);
    SetupImage(homework, item);
}

// A row shows another reward while the list is scrolled, so nothing of the last one may stay.
void EventRewardItemView::SetupImage(const Http::Homework::HomeworkInfo& homework,
                                     const Http::Result::RewardItem& item) {
    if (viewCharaIcon) Engine::SceneObject::Destroy(viewCharaIcon->gameObject);
    viewCharaIcon = nullptr;
    btnItem->onClick.Clear();
    const bool isCard = item.type == Kind::PRIZE_TYPE_CHARACTER && homework.icon.empty();
    imgItemIcon->gameObject->SetActive(!isCard);
    btnItem->gameObject->SetActive(!isCard);
    if (isCard) {
        const auto card = Context::data().GetCardDataByBaseId(item.item_id);
        viewCharaIcon = card ? Common::CharaIconView::Create(posCharaIcon) : nullptr;
        if (!viewCharaIcon) return;
        viewCharaIcon->SetDisplayType(Common::CharaIconView::DisplayType::DISPLAY_TYPE_A);
        viewCharaIcon->SetParamType(Common::CharaIconView::ParamType::ALL_OFF);
        viewCharaIcon->SetCardData(card);
        viewCharaIcon->onClick = &OnClickDetailIcon;
        return;
    }
    const std::string picture =
        homework.icon.empty()
            ? Common::RewardNameFinder(&Context::data()).GetIconName({item.type, item.item_id, item.num})
            : homework.icon;
    Util::ImageResourceManager::LoadFromAB(picture, imgItemIcon);
    if (item.type == Kind::PRIZE_TYPE_CHARACTER) return;
    btnItem->onClick.AddListener(this, [id = item.item_id, type = item.type] { OnClickItemIcon(id, type); });
}

void EventRewardItemView::OnClickDetailIcon(const Common::CharaIconView& icon) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Common::Charadetail::Scene::OpenCharaDetail(icon.cardData()->baseId());
}

void EventRewardItemView::OnClickItemIcon(int32_t item_id, int32_t prizeType) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    ZLKIT::Scene::Manager::AddScene("Common.PopupItemDetail",
                                    std::make_shared<Common::PopupItemDetail::Argument>(item_id, prizeType));
}

EventRankingItemCell* EventRankingItemCell::Create(const Http::Ranking::User& data, Engine::Transform* root) {
    auto* const cell =
        ZLKIT::GUI::Manager::Create<EventRankingItemCell>("Prefabs/Map/EventDetail/event_ranking_item_cell", root);
    if (!cell) return nullptr;
    cell->root1st->SetActive(data.rank == 1);
    cell->root2nd->SetActive(data.rank == 2);
    cell->root3rd->SetActive(data.rank == 3);
    cell->self->SetActive(Context::data().user && data.user_id == Context::data().user->user_id);
    cell->txtRank->SetText(std::to_string(data.rank));
    cell->txtUserName->SetText(data.name);
    cell->txtPoint->SetText(IvraCommon::GroupedNumber(data.event_point));
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(data.leader_chara_id), cell->charaIcon);
    return cell;
}

EventRankinBtnCell* EventRankinBtnCell::Create(int32_t lastRank, Engine::Transform* root,
                                               std::function<void(int32_t rank)> DialogSetup) {
    constexpr int32_t kPage = 10;
    auto* const cell =
        ZLKIT::GUI::Manager::Create<EventRankinBtnCell>("Prefabs/Map/EventDetail/event_ranking_btn_cell", root);
    if (!cell) return nullptr;
    const auto bind = [&](Engine::Button& button, int32_t rank) {
        button.onClick.AddListener(cell, [DialogSetup, rank] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            const auto ask = DialogSetup;  // the answer destroys this row
            ask(rank);
        });
    };
    bind(*cell->btnPrev, lastRank - kPage);
    bind(*cell->btnSelf, 0);
    bind(*cell->btnNext, lastRank + 1);
    return cell;
}

}  // namespace Ivra::Scenes::Map::EventDetail

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventRewardItemView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventRankingItemCell)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventRankinBtnCell)
VIEW_TEMPLATE("Prefabs/Map/EventDetail/event_ranking_item_cell", Ivra::Scenes::Map::EventDetail::EventRankingItemCell)
VIEW_TEMPLATE("Prefabs/Map/EventDetail/event_ranking_btn_cell", Ivra::Scenes::Map::EventDetail::EventRankinBtnCell)
