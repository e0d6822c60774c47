#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/webview/WebView.h"
#include "scenes/events/details/Rows.h"

// What the dialogs that explain events have in common: how the event is played, which bonuses there are, what the
// player earns, and who is ahead. Each page has a tab; an event without bonuses or without a ranking has no such tab.
namespace Ivra::Scenes::Map::EventDetail {

namespace Dialog = Common::Dialog;

enum class TabType : int32_t { HowTo, Bonus, Reward, Ranking };

class DetailView : public Dialog::View {
public:
    std::vector<Engine::Ref<Engine::Toggle>> tabs;        // by TabType
    std::vector<Engine::Ref<Engine::SceneObject>> pages;  // the same
    Engine::Ref<IVKT::Common::WebView> webView;           // tells how the event is played
    Engine::Ref<Engine::Text> txtTotalPoint;              // how far the player has come
    Engine::Ref<ZLKIT::GUI::ReuseScroll> rewardReuseScroll;
    Engine::TemplateOf<EventRewardItemView> eventRewardItemView;
    Engine::Ref<Engine::SceneObject> txtNoReward;
    Engine::Ref<Engine::Transform> contentRanking, pagesRanking;  // a page, and the way to others
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnUnderClose;
    DERIVED_RECORD(DetailView, Dialog::View, tabs, pages, webView, txtTotalPoint, rewardReuseScroll,
                   eventRewardItemView, txtNoReward, contentRanking, pagesRanking, btnUnderClose)

    void ShowPage(TabType type);
};

class DetailControl : public Dialog::Control {
protected:
    struct Event {
        event_detail_type type;
        int32_t id;
        std::string howtoPage;  // by the name that the server's list gives it
        bool hasBonus, isRanked;
        TabType first = TabType::HowTo;
    };
    // Fills the pages; those of rewards and ranking once their answers have come.
    void Open(const Event& event);
    // What stands above the rewards.
    virtual std::string ProgressText(int32_t progress) const = 0;

private:
    struct RewardCellItem {
        std::shared_ptr<Http::Homework::HomeworkInfo> homework;
        std::shared_ptr<Http::Result::RewardItem> item;
    };

    void ShowPage(TabType type);
    void SetupHowto();
    void GetReward();
    void SetReward(const std::vector<std::shared_ptr<Http::Homework::HomeworkInfo>>& homework_list);
    void SetupReward();
    void OnRewardScrollList(int index, Engine::SceneObject* object);
    void SetupRanking(int32_t rank);
    void ShowRanking(const std::vector<std::shared_ptr<Http::Ranking::User>>& users);

    event_detail_type type_{};
    int32_t eventId_ = 0;
    std::string howtoPage_;
    std::vector<RewardCellItem> rewardCellItemList_;
    int32_t userIndex = 1;  // the rank behind the last that was listed
};

}  // namespace Ivra::Scenes::Map::EventDetail
