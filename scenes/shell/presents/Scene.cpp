#include "scenes/shell/presents/Scene.h"

#include "api/presentbox/PresentBox.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/UnixTime.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/get_item_list/Scene.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Map::PresentBoxDialog {

using Util::Context;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int64_t kAll = -1;

void TakeOver(const Http::PresentBox::PresentRecvResponse& answer) {
    Util::IDataRepository& store = Context::data();
    store.UpdateUser(answer.user);
    for (const auto& card : answer.cards) store.UpdateUserCardData(card, true);
    if (!store.presentNotice) store.presentNotice = std::make_shared<Http::User::NoticeDetail>();
    store.presentNotice->notice_num = static_cast<int32_t>(answer.present_list.size());
    if (answer.notice_homework_box) store.SetHomeworkNotice(answer.notice_homework_box);
    if (!answer.notice_panel_boxes.empty()) store.SetPanelMissionNotices(answer.notice_panel_boxes);
    if (MainMenuView* const menu = MainMenuView::GetInstance()) {
        menu->mapMenu().SetupBadge();
        menu->mapMenu().SetupMenuBadge();
    }
}

void Tell(const char* title, const char* message) {
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(TextTable::GetText(title), TextTable::GetText(message),
                                                            nullptr, Dialog::Size::Medium,
                                                            Dialog::Buttons{Dialog::Button::Close()}));
}

}  // namespace

void PresentCellView::Show(PresentPtr shown, bool isLog) {
    using ZLKIT::Common::Time::UnixTime;
    present = std::move(shown);
    take->SetActive(!isLog);
    itemDesc->SetText(present->desc);
    itemDate->SetText(UnixTime::ConvertDateTimeString(isLog ? present->receive_ts : present->regist_ts, "yyyy/MM/dd"));
    if (present->items.empty()) return itemName->SetText(present->name);
    const Http::Result::RewardItem& item = *present->items.front();
    const int32_t count = isLog ? item.num : item.disp_num;
    itemName->SetText(present->name + (count > 0 ? " ×" + std::to_string(count) : ""));
    const std::string picture =
        present->icon.empty() ? Util::ItemUtil::GetRewardImagePath(item.item_id, item.type) : present->icon;
    Util::ImageResourceManager::LoadFromAB(picture, icon);
}

void View::Setup() {
    Setup(TextTable::GetText("present_box_title"), "", {}, Dialog::Size::Default, false, true, {});
    allBtn->txt->SetText(TextTable::GetText("present_box_take_all"));
    noItemRoot->SetActive(false);
    noLogItemRoot->SetActive(false);
    allBtn->gameObject->SetActive(false);
}

void View::ShowPresents(std::vector<PresentPtr> presents, bool isLog) {
    noItemRoot->SetActive(!isLog && presents.empty());
    noLogItemRoot->SetActive(isLog && presents.empty());
    allBtn->gameObject->SetActive(!isLog && !presents.empty());
    cells->Clear();
    if (presents.empty()) return;
    const int count = static_cast<int>(presents.size());
    cells->onStartItem = cells->onUpdateItem = [this, isLog, presents = std::move(presents)](int index, auto* object) {
        auto* const row = object->template GetComponent<PresentCellView>();
        row->Show(presents[static_cast<size_t>(index)], isLog);
        row->selectButton->onClick.Clear();
        if (isLog) return;
        row->selectButton->onClick.AddListener(this, [this, row] {
            if (const auto callback = actionSelectPresent) callback(row->present);
        });
    };
    cells->Setup(count, cell, 0);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateOnce<View>("Prefabs/_Common/UI/present_box_window", [](View& view) { view.Setup(); });
    View& view = *OwnView<View>();
    view.presentBtn->SetOnSilently(true);
    view.presentBtn->onValueChanged.AddListener(this, [this](bool isBox) {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        isBox ? RequestPresentList() : RequestReceiveList();
    });
    RequestPresentList();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupUI(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupUI(false);
}

void Control::SetupUI(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->actionSelectPresent = nullptr;
    view->allBtn->onClick = nullptr;
    if (!isEnabled) return;
    view->actionSelectPresent = [this](const PresentPtr& present) {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        ReceivePresents({present->present_id});
    };
    view->allBtn->onClick = [this] { ReceivePresents({kAll}); };
}

void Control::RequestPresentList() {
    SetupUI(false);
    IVKT::Common::Connect::Request(Http::PresentBox::PresentListRequest::Create(),
                                   [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
                                       if (!self || !self->view_) return;
                                       if (answer) self->OwnView<View>()->ShowPresents(answer->present_list, false);
                                       self->SetupUI(true);
                                   });
}

void Control::RequestReceiveList() {
    SetupUI(false);
    IVKT::Common::Connect::Request(Http::PresentBox::PresentRecvHistoryRequest::Create(),
                                   [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
                                       if (!self || !self->view_) return;
                                       if (answer) self->OwnView<View>()->ShowPresents(answer->receive_list, true);
                                       self->SetupUI(true);
                                   });
}

void Control::ReceivePresents(std::vector<int64_t> ids) {
    SetupUI(false);
    IVKT::Common::Connect::Request(Http::PresentBox::PresentRecvRequest::Create(std::move(ids)),
                                   [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
                                       if (answer) TakeOver(*answer);
                                       if (!self || !self->view_) return;
                                       self->SetupUI(true);
                                       if (!answer) return;
                                       if (answer->receive_list.empty()) {
                                           return Tell("present_box_over_title", "present_box_over_message_01");
                                       }
                                       self->OwnView<View>()->ShowPresents(answer->present_list, false);
                                       ShowReceived(answer->receive_list);
                                   });
}

void Control::ShowReceived(const std::vector<PresentPtr>& received) {
    std::vector<Common::RewardData> rewards;
    for (const PresentPtr& present : received) {
        for (const auto& item : present->items) rewards.emplace_back(item->type, item->item_id, item->num);
    }
    ZLKIT::Scene::Manager::AddScene(
        "Common.GetItemList", std::make_shared<Common::GetItemList::Argument>(TextTable::GetText("present_box_taken"),
                                                                              std::move(rewards), nullptr));
}

}  // namespace Ivra::Scenes::Map::PresentBoxDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::PresentBoxDialog::PresentCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::PresentBoxDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/present_box_window", Ivra::Scenes::Map::PresentBoxDialog::View)
REGISTER_SCENE(Ivra::Scenes::Map::PresentBoxDialog)
