#include <algorithm>

#include "api/base/Game.h"
#include "api/event/Event.h"
#include "api/eventportal/EventPortal.h"
#include "api/master/Banner.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/home/EndTime.h"
#include "scenes/home/event_portal/Scene.h"
#include "scenes/map/select/QuestBtnView.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Scenes::Home::EventPortal {

using Map::Mission::Pannel::kEventBoard;
using Map::Quest::Select::QuestBtnView;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;

void EventPortalBannerView::Setup(BannerPtr banner) {
    bannerBase = std::move(banner);
    ImageResourceManager::LoadFromAB(bannerBase->banner_img, image);
}

void View::SetupContents(Model& model) {
    const auto& portal = *model.PortalDetailBase;
    txtTitle->SetText(portal.title);
    ShowEventTime(portal.end_ts);
    if (const auto banner = Context::data().GetBannerBaseData(portal.banner_id))
        ImageResourceManager::LoadFromAB(banner->banner_img, imageBanner);
    ShowSubMenu(model);
    ShowEventResultButtons(model);
    ShowTrialButton(portal);
    ShowSuddenQuestButtons(model);
    ShowAmuletQuestButtons(model);
    ShowUnderBanner(model);
}

void View::ShowEventTime(int64_t end_ts) {
    limitTimeRoot->SetActive(end_ts >= 0);
    if (end_ts < 0) return;
    const bool isFinished = end_ts < ZLKIT::Common::Time::Manager::clientTime();
    textTime->SetText(isFinished ? TextTable::GetText("event_portal_finished")
                                 : EndTimeText("event_portal_end_time", end_ts));
}

void View::ShowSubMenu(const Model& model) {
    const auto& portal = *model.PortalDetailBase;
    const bool hasShop = !portal.exchange_shop_ids.empty(), hasMissions = portal.homework_sub_category_id > 0;
    const bool hasPage = !portal.how_to_play_webview.empty();
    howToPlayButton->gameObject->SetActive(hasPage);
    bannerButton->SetInteractable(hasPage);
    buttonExchange->gameObject->SetActive(hasShop);
    buttonMission->gameObject->SetActive(hasMissions);
    buttonPanel->gameObject->SetActive(portal.is_available_event_panel);
    rootSubMenu->SetActive(hasPage || hasShop || hasMissions || portal.is_available_event_panel);
    noticePanel.Show(model.HasNoticeEventPanel() ? Map::Badge::Attention : "");
    const auto& icons = Context::data().panelIconImages;
    ImageResourceManager::LoadFromAB(icons.size() > kEventBoard ? icons[kEventBoard] : "", imagePanel);
}

void View::ShowEventResultButtons(const Model& model) {
    const auto festival = model.GetFortunetellingQuest();
    const bool hasWater = model.WaterDevineQuest() != nullptr, hasFestival = festival && festival->is_clear;
    rootEventResult->SetActive(hasWater || hasFestival);
    buttonWaterDivinationResult->gameObject->SetActive(hasWater);
    buttonEventResult->gameObject->SetActive(hasFestival);
}

void View::ShowTrialButton(const Http::EventPortal::PortalDetail& portal) {
    trialRoot->SetActive(!portal.trial_ids.empty());
    if (!portal.trial_banner_path.empty()) ImageResourceManager::LoadFromAB(portal.trial_banner_path, imageTrial);
}

void View::ShowRelationalItems(const Model& model) {
    for (Engine::Transform* const old : std::vector(relationItemObj->Children()))
        Engine::SceneObject::Destroy(old->gameObject);
    std::vector<Common::RewardData> items;
    std::vector<std::string> counts;
    for (const int32_t id : model.PortalDetailBase->relation_item_ids) {
        const auto known = Context::data().GetItemData(id);
        if (!known) continue;
        Common::ItemData owned(known->master);
        owned.num = Util::ItemUtil::GetItemPossessionNum(id);
        items.emplace_back(Server::Define::Game::PRIZE_TYPE_ITEM, id, owned.num);
        counts.push_back(owned.DisplayHasCount());
    }
    relationItemObj->gameObject->SetActive(!items.empty());
    const auto parts = Common::DropItemPart::Fill(relationItemObj, items, &Common::DropItemTool::OnClickItem);
    for (size_t i = 0; i < parts.size(); ++i) parts[i]->SetNumText(counts[i]);
}

void View::UpdateHomeworkNotice() {
    noticeMission.Show(Map::Badge::CountText(Context::data().homeworkNotice()->reward_num));
}

QuestBtnView* View::CreateQuestButton(const SelectPtr& quest, Engine::Transform* root) {
    QuestBtnView* const button = QuestBtnView::Create(root);
    button->questSelect = quest;
    button->Setup();
    button->onClick = [this](QuestBtnView& touched) {
        if (const auto callback = onClickQuestBtnView) callback(touched.questSelect);
    };
    return button;
}

void View::ShowSuddenQuestButtons(Model& model) {
    const auto quests = model.SuddenQuests();
    suddenTitle->SetActive(!quests.empty());
    suddenQuests->gameObject->SetActive(!quests.empty());
    for (const SelectPtr& quest : quests) {
        QuestBtnView* const button = CreateQuestButton(quest, suddenQuests);
        const int64_t start = quest->GetTrialData()->event_start_ts;
        if (ZLKIT::Common::Time::Manager::clientTime() < start) button->SetEventMask(true, false, start);
    }
}

void View::ShowAmuletQuestButtons(Model& model) {
    const auto quests = model.AmuletQuests();
    const bool isLocked = !Model::CanPlayAmuletQuest();
    amuletTitle->SetActive(!quests.empty());
    amuletQuests->gameObject->SetActive(!quests.empty());
    lockText->gameObject->SetActive(!quests.empty() && isLocked);
    lockText->SetText(TextTable::GetText("map_release", {Model::kAmuletRank}));
    for (const SelectPtr& quest : quests) {
        QuestBtnView* const button = CreateQuestButton(quest, amuletQuests);
        if (isLocked) button->SetEventMask(true, false, 0);
    }
}

void View::ShowUnderBanner(const Model& model) {
    const auto banners = model.BannerBases();
    const auto count = static_cast<int32_t>(banners.size());
    relationBanner.root->SetActive(count > 0);
    if (count == 0) return;
    const auto bannerOf = [count](int32_t page) { return (page % count + count) % count; };  // the pages have no end
    const auto show = [banners, bannerOf](int index, Engine::SceneObject* page) {
        page->GetComponent<EventPortalBannerView>()->Setup(banners[static_cast<size_t>(bannerOf(index))]);
    };
    relationBanner.reuseScroll->loop = count > 1;
    relationBanner.reuseScroll->onUpdateItem = show;
    relationBanner.reuseScroll->onStartItem = [this, show](int index, Engine::SceneObject* page) {
        show(index, page);
        auto* const view = page->GetComponent<EventPortalBannerView>();
        view->button->onClick.AddListener(this, [this, view] {
            if (const auto callback = onClickRelationBanner) callback(*view->Banner());
        });
    };
    relationBanner.reuseScroll->Setup(count, bannerPrefab, 0);

    Common::ScrollFixed& pages = *relationBanner.scrollFixed;
    pages.SetEnabled(count > 1);
    pages.SetPage(0);
    relationBanner.pageDotControl->gameObject->SetActive(count > 1);
    relationBanner.pageDotControl->Init(count, 0);
    pages.onPageIndexDecided = [this, bannerOf](int32_t page) {
        relationBanner.pageDotControl->SetIndex(bannerOf(page));
    };
    const auto turn = [this, &pages, count](Engine::Button& arrow, int32_t step) {
        arrow.gameObject->SetActive(count > 1);
        arrow.onClick.AddListener(this, [&pages, step] { pages.FocusPage(pages.Page() + step, false); });
    };
    turn(*relationBanner.leftArrow, -1);
    turn(*relationBanner.rightArrow, 1);
}

}  // namespace Ivra::Scenes::Home::EventPortal

REGISTER_COMPONENT(Ivra::Scenes::Home::EventPortal::EventPortalBannerView)
REGISTER_COMPONENT(Ivra::Scenes::Home::EventPortal::View)
VIEW_TEMPLATE("Prefabs/Map/quest_select_event_portal", Ivra::Scenes::Home::EventPortal::View)
