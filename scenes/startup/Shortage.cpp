#include "scenes/common/requests/Shortage.h"

#include <memory>
#include <utility>

#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use_stamina/Scene.h"
#include "scenes/map/entry/stamina/Scene.h"
#include "scenes/shop/cp_shop/Scene.h"

namespace Ivra::Scenes::Common::Shortage {

using ZLKIT::Scene::Manager;

void OpenStaminaShortage(int32_t resCode, const std::string& errMsg, Closed closed) {
    const std::string message = errMsg.empty() ? ZLKIT::Text::Manager::GetText("common_stamina_shortage_msg") : errMsg;
    Manager::AddScene("Map.Quest.Entry.Stamina",
                      std::make_shared<Map::Quest::Entry::Stamina::Argument>(resCode, message, std::move(closed)));
}

void OpenStaminaRecovery(Closed closed) {
    Manager::AddScene("Common.PopupItemUseStamina", std::make_shared<PopupItemUseStamina::Argument>(
                                                        RecoveryType::Stamina, nullptr, std::move(closed)));
}

void OpenCpShop(Closed closed) {
    const auto onClosed = [closed = std::move(closed)](int32_t) {
        if (closed) closed();
    };
    Manager::AddScene("Shop.CPShop", std::make_shared<Shop::CPShop::Argument>(onClosed));
}

}  // namespace Ivra::Scenes::Common::Shortage
