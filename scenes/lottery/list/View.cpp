#include "scenes/lottery/list/View.h"

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "assets/bundles/Manager.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/Static.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::GachaList {

using Bundles = Util::Ab::Manager;
using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::ImageResourceManager;

namespace {

void ShowTimeLimit(int64_t end, Engine::Text& text, Engine::SceneObject& box) {
    box.SetActive(end > 0);
    text.SetText(end > 0 ? Util::Static::GetRemainModelTransfer(end) : "");
}

}  // namespace

GachaListItemView* GachaListItemView::Create(Engine::Transform* root, GachaListSize size, const std::string& name) {
    const char* const path =
        size == GachaListSize::L ? "Prefabs/Gacha/gacha_list_item_l" : "Prefabs/Gacha/gacha_list_item_s";
    return ZLKIT::GUI::Manager::Create<GachaListItemView>(path, root, "", name);
}

void GachaListItemView::Setup(const Http::Gacha::GachaTop& lottery, const std::string& banner) {
    imgTag->gameObject->SetActive(lottery.tag_no > 0);
    if (lottery.tag_no > 0)
        ImageResourceManager::LoadFromAB(Engine::Format("spr_gacha_info_obi_{0:000}.png", {lottery.tag_no}), imgTag);
    if (banner.empty()) {
        SetNoBannerLabel(lottery.free_txt);
    } else {
        ImageResourceManager::LoadFromAB(banner, imgBanner);
    }
    txtDesc->SetText(lottery.free_txt);
    ShowTimeLimit(lottery.end_ts, *txtTime, *objTime);
    objNew->SetActive(lottery.is_new);
}

void GachaListItemView::SetNoBannerLabel(const std::string& text) {
    Engine::SceneObject* const label = Engine::SceneObject::Create("banner_name", imgBanner->transform->Parent());
    label->transform->SetSize(imgBanner->transform->Size());
    auto* const name = label->AddComponent<Engine::Text>();
    name->SetStyle({.size = 30, .isBold = true});
    name->SetColor({0.17f, 0.16f, 0.2f});
    name->SetText(text);
}

View* View::Create() {
    auto* const view =
        ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/gacha_list", nullptr, "GachaList", "", ZLKIT::GUI::Layer::BG);
    view->detailRoot->SetActive(false);
    return view;
}

void View::Setup() {
    const auto bind = [this](IVKT::Scene::UI::ButtonAnimation& button, std::function<void()> View::*action) {
        button.onClick = [this, action] {
            if (const auto callback = this->*action) callback();
        };
    };
    bind(*btnBack, &View::onClickBack);
    bind(*btnGachaDetail, &View::onClickGachaDetail);
    bind(*btnGachaHistory, &View::onClickGachaHistory);
    bind(*btnHelp, &View::onClickHelp);
    bind(*btnGachaChoice, &View::onClickGachaChoice);
    bind(*btnMultiGachaSolo, &View::onClickMultiGachaSolo);
    bind(*btnMultiGachaMulti, &View::onClickMultiGachaMulti);
    Map::Entrance::Mark(btnGachaHistory->gameObject, {"Setting.GachaHistory"});
    Map::Entrance::Mark(btnMultiGachaSolo->gameObject, {"Gacha.Multi.PopupItemDialogSolo"});
    Map::Entrance::Mark(btnMultiGachaMulti->gameObject, {"Gacha.Multi.HostOrGuest"});
}

void View::ScrollSetup(std::vector<GachaPtr> lotteries, std::function<void()> callback) {
    for (const auto& cell : gachaListItems_) {
        if (cell) Engine::SceneObject::Destroy(cell->gameObject);
    }
    gachaListItems_.clear();
    build_.Stop();
    build_ = StartRoutine(CreateCells(std::move(lotteries), std::move(callback)));
}

Engine::Routine View::CreateCells(std::vector<GachaPtr> lotteries, std::function<void()> callback) {
    using Size = GachaListItemView::GachaListSize;
    auto& touches = *content->gameObject->GetComponent<Engine::CanvasGroup>();
    touches.isInteractable = false;  // nothing would come of a tap until the list is whole
    size_t inScreenItemCount = 4;
    for (size_t i = 0; i < lotteries.size(); ++i) {
        const Http::Gacha::GachaTop& lottery = *lotteries[i];
        std::string banner = i == 0 ? PickupView::GetBannerPath(lottery.banner_id, "_b") : "";
        const Size size = i == 0 && Bundles::GetData(banner) ? Size::L : Size::S;
        if (size == Size::L) inScreenItemCount = 2;
        if (size == Size::S) banner = PickupView::GetBannerPath(lottery.banner_id);
        if (const auto data = Bundles::GetData(banner)) {
            const auto isLoaded = std::make_shared<bool>(false);
            ImageResourceManager::LoadAbData(data, [isLoaded] { *isLoaded = true; });
            while (!*isLoaded) co_await Engine::NextFrame{};
        } else {
            banner.clear();
        }
        auto* const cell = GachaListItemView::Create(content, size, "lottery" + std::to_string(i));
        cell->Setup(lottery, banner);
        gachaListItems_.push_back(cell);
    }
    scrollRect->SetEnabled(lotteries.size() >= inScreenItemCount);
    touches.isInteractable = true;
    callback();
}

void View::ChangeDispMode(bool isList, const GachaPtr& lottery) {
    listRoot->SetActive(isList);
    detailRoot->SetActive(!isList);
    Engine::EventSystem::NoteNewFront();
    if (lottery) GachaDetailSetup(*lottery);
}

void View::GachaDetailSetup(const Http::Gacha::GachaTop& lottery) {
    ImageResourceManager::LoadFromAB(PickupView::GetBannerPath(lottery.banner_id), headerBannerImg);
    txtAlert->SetText(lottery.desc);
    ShowTimeLimit(lottery.end_ts, *txtTimeLimit, *objTimeLimit);
    pickup->SetupPickup(lottery);
    SetupGachaButtons(lottery);
    txtChoiceCnt->SetText("");
}

void View::SetChoiceCount(const Http::Gacha::GachaTop& lottery, int32_t choiceNum) {
    const char* const label =
        lottery.category == Kind::GACHA_TYPE_ALL_SELECT ? "gacha_button_chara_all_select" : "gacha_button_chara_select";
    txtChoiceCnt->SetText(choiceNum > 0 ? TextTable::GetText(label, {choiceNum}) : "");
}

void View::SetupGachaButtons(const Http::Gacha::GachaTop& lottery) {
    const bool hasPicks =
        lottery.category == Kind::GACHA_TYPE_SELECT || lottery.category == Kind::GACHA_TYPE_ALL_SELECT;
    const bool isShared = lottery.category == Kind::GACHA_TYPE_MULTI;
    objChoiceGachaRoot->SetActive(hasPicks);
    SetMultiGachaActive(isShared);
    btnGachaDetail->gameObject->SetActive(lottery.is_detail_disp);
    draws->gameObject->SetActive(!hasPicks && !isShared);
    draws->SetupGachaButtons(lottery);
}

void View::SetMultiGachaActive(bool isActive) {
    btnMultiGachaSolo->gameObject->SetActive(isActive);
    btnMultiGachaMulti->gameObject->SetActive(isActive);
}

void View::PickupDisp(bool isDisp) {
    isDispDialog_ = !isDisp;
    pickup->PickupDisp(isDisp);
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->footerMenu().SetEnableFooterMenu(isDisp);
}

}  // namespace Ivra::Scenes::GachaList

REGISTER_COMPONENT(Ivra::Scenes::GachaList::GachaListItemView)
REGISTER_COMPONENT(Ivra::Scenes::GachaList::View)
VIEW_TEMPLATE("Prefabs/Gacha/gacha_list", Ivra::Scenes::GachaList::View)
VIEW_TEMPLATE("Prefabs/Gacha/gacha_list_item_s", Ivra::Scenes::GachaList::GachaListItemView)
VIEW_TEMPLATE("Prefabs/Gacha/gacha_list_item_l", Ivra::Scenes::GachaList::GachaListItemView)
