#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "scenes/lottery/DrawButton.h"
#include "scenes/lottery/list/PickupView.h"

namespace Ivra::Scenes::GachaList {

using GachaPtr = std::shared_ptr<Http::Gacha::GachaTop>;

// One lottery in the list: its banner, how long it runs, and what is special about it.
class GachaListItemView : public Engine::Component {
public:
    MEMBER_ENUM(GachaListSize, S, L)

    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Image> imgTag, imgBanner;
    Engine::Ref<Engine::Text> txtDesc, txtTime;
    Engine::Ref<Engine::SceneObject> objTime, objNew;
    RECORD(GachaListItemView, button, imgTag, imgBanner, txtDesc, txtTime, objTime, objNew)

    static GachaListItemView* Create(Engine::Transform* root, GachaListSize size, const std::string& name);
    // Without a banner the cell shows the lottery's name in its place.
    void Setup(const Http::Gacha::GachaTop& lottery, const std::string& banner);

private:
    void SetNoBannerLabel(const std::string& text);
};

// Both pages of the screen: the list of lotteries, and one of them with whom it features and how to draw.
class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickGachaChoice, onClickBack, onClickGachaDetail, onClickGachaHistory,
        onClickMultiGachaSolo, onClickMultiGachaMulti, onClickHelp;

    Engine::Ref<Engine::SceneObject> listRoot, detailRoot;
    Engine::Ref<Engine::ScrollView> scrollRect;
    Engine::Ref<Engine::Transform> content;  // of the list
    Engine::Ref<Engine::Image> headerBannerImg;
    Engine::Ref<Engine::Text> txtAlert, txtTimeLimit;
    Engine::Ref<Engine::SceneObject> objTimeLimit;
    Engine::Ref<PickupView> pickup;
    Engine::Ref<DrawButtons> draws;
    Engine::Ref<Engine::SceneObject> objChoiceGachaRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnGachaChoice, btnMultiGachaSolo, btnMultiGachaMulti, btnBack,
        btnGachaDetail, btnGachaHistory, btnHelp;
    Engine::Ref<Engine::Text> txtChoiceCnt;
    RECORD(View, listRoot, detailRoot, scrollRect, content, headerBannerImg, txtAlert, txtTimeLimit, objTimeLimit,
           pickup, draws, objChoiceGachaRoot, btnGachaChoice, btnMultiGachaSolo, btnMultiGachaMulti, btnBack,
           btnGachaDetail, btnGachaHistory, btnHelp, txtChoiceCnt)

    static View* Create();
    void Setup();
    // Makes the cells one after the other, each with its banner.
    void ScrollSetup(std::vector<GachaPtr> lotteries, std::function<void()> callback);
    const std::vector<Engine::Ref<GachaListItemView>>& GachaListItems() const { return gachaListItems_; }
    // The list, or the page of a lottery.
    void ChangeDispMode(bool isList, const GachaPtr& lottery);
    // How many characters the player may pick.
    void SetChoiceCount(const Http::Gacha::GachaTop& lottery, int32_t choiceNum);
    void SetupGachaButtons(const Http::Gacha::GachaTop& lottery);

    // Around every dialog over a lottery's page: the featured character steps aside, and the page takes no taps.
    void PickupDisp(bool isDisp);
    bool IsDispDialog() const { return isDispDialog_; }

private:
    Engine::Routine CreateCells(std::vector<GachaPtr> lotteries, std::function<void()> callback);
    void GachaDetailSetup(const Http::Gacha::GachaTop& lottery);
    void SetMultiGachaActive(bool isActive);

    std::vector<Engine::Ref<GachaListItemView>> gachaListItems_;
    Engine::RoutineHandle build_;
    bool isDispDialog_ = false;
};

}  // namespace Ivra::Scenes::GachaList
