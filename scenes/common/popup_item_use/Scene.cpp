#include "scenes/common/popup_item_use/Scene.h"

#include <algorithm>
#include <utility>

#include "api/master/ItemDef.h"
#include "api/tutorial/TutorialDef.h"
#include "api/user/User.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common::PopupItemUseCommon {

using TextTable = ZLKIT::Text::Manager;
using Tutorial::TutorialManager;
using Util::ItemUtil;

namespace {

// The player's points of this kind, and how many there can be; nothing while the server hasn't told it.
std::pair<int32_t, int32_t> PointsOf(UseResourceType type) {
    const auto user = Util::Context::data().user;
    if (type == UseResourceType::TrialPoint && user && user->library_point_info) {
        return {user->library_point_info->library_point, user->library_point_info->library_point_max};
    }
    if (type == UseResourceType::Stamina && user && user->ap_info) return {user->ap_info->ap, user->ap_info->ap_max};
    return {};
}

}  // namespace

View* View::Create() {
    if (!instance) instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/Dialog/popup_item_common");
    return instance;
}

std::string View::CountText(int32_t count) {
    std::string text = std::to_string(std::max(count, 0));
    for (auto i = static_cast<int>(text.size()) - 3; i > 0; i -= 3) text.insert(static_cast<size_t>(i), " ");
    return text;
}

void View::SetupUI(const Use& use) {
    Setup(use.txtTitle, "", {}, Dialog::Size::MediumLarge, {});
    const bool isItem = use.resourceType == UseResourceType::Other;
    const auto [points, most] = PointsOf(use.resourceType);
    const int32_t owned = isItem ? ItemUtil::GetItemPossessionNum(use.itemDef) : points;
    if (itemIcon) {
        const auto resource = static_cast<size_t>(use.resourceType);
        if (isItem) Util::ImageResourceManager::LoadFromAB(use.itemIconPath, itemIcon);
        if (!isItem && resource < sprResource.size()) sprResource[resource].ShowOn(*itemIcon);
    }
    txtConfirm->SetText(use.txtConfirm);
    if (txtPossessionNum) {
        const bool hasLimit = use.resourceType == UseResourceType::TrialPoint;
        txtPossessionNum->SetText(hasLimit ? Engine::Format("{0}/{1}", {owned, most}) : CountText(owned));
    }
    if (txtUseNum) txtUseNum->SetText(CountText(use.txtUseNum));
    SetupButtons(use, owned);
}

void View::SetupButtons(const Use& use, int32_t owned) {
    const bool hasChoice = use.dialogType == DialogType::TWO_BUTTON;
    btnExecute->gameObject->SetActive(hasChoice);
    btnExecute->Setup(use.txtBtnExecute, [this] {
        if (const auto callback = onClickExec) callback();
    });
    if (btnCancel) btnCancel->gameObject->SetActive(hasChoice);
    if (btnCancel) SetupButton(*btnCancel, "common_cancel", onClickCancel);
    if (btnClose) btnClose->gameObject->SetActive(!hasChoice);
    if (btnClose) SetupButton(*btnClose, "common_close", onClickCancel);

    const auto item =
        use.resourceType == UseResourceType::Other ? Util::Context::data().GetItemData(use.itemDef) : nullptr;
    const bool isEnough = owned >= use.txtUseNum;
    // The server may take these two from elsewhere, so it decides itself.
    const bool isExempt = use.itemDef == ItemDef::RAINBOW_IVRA || use.itemDef == ItemDef::SILVER_IVRA;
    if (item && !isExempt) btnExecute->EnableButton(isEnough);
    if (!txtLessItem) return;
    txtLessItem->SetEnabled(!isEnough);
    if (!isEnough) {
        txtLessItem->SetText(TextTable::GetText("quest_entry_item_use_less", {item ? item->master->item_name : ""}));
    }
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    view->SetupUI(Own<Model>().use);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickCancel = [this] { OnClickCancel(); };
    OwnView<View>()->onClickExec = [this] { OnClickExec(); };
    TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_GACHA, TutorialManager::Step3);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (!view_) return;
    OwnView<View>()->onClickCancel = nullptr;
    OwnView<View>()->onClickExec = nullptr;
}

void Control::OnClickExec() {
    buttonState = true;
    view_->Close(-1);
}

void Control::OnClickCancel() {
    buttonState = false;
    view_->Close(-1);
}

void Control::OnBack() {
    if (TutorialManager::IsTutorialMainComplete()) Dialog::Control::OnBack();
}

void Control::OnOverrideDestroy() {
    const Use& use = Own<Model>().use;
    if (const auto answer = buttonState ? use.execute : use.executeCancel) answer();
    Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().use = *argument;
}

}  // namespace Ivra::Scenes::Common::PopupItemUseCommon

REGISTER_COMPONENT(Ivra::Scenes::Common::PopupItemUseCommon::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/popup_item_common", Ivra::Scenes::Common::PopupItemUseCommon::View)
REGISTER_SCENE(Ivra::Scenes::Common::PopupItemUseCommon)
