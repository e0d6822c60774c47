#include "scenes/common/requests/ShortageServices.h"

#include <memory>

#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use_stamina/Scene.h"
#include "scenes/map/entry/stamina/Scene.h"
#include "scenes/shop/cp_shop/Scene.h"

namespace Ivra::Scenes::Common {

namespace {

std::string TextOf(const char* key) { return ZLKIT::Text::Manager::GetText(key); }

}  // namespace

ShortageServices ShortageServices::current{
    .openStaminaShortage =
        [](int32_t resCode, const std::string& errMsg, Closed closed) {
            using Map::Quest::Entry::Stamina::Argument;
            ZLKIT::Scene::Manager::AddScene(
                "Map.Quest.Entry.Stamina",
                std::make_shared<Argument>(resCode, errMsg.empty() ? TextOf("common_stamina_shortage_msg") : errMsg,
                                           std::move(closed)));
        },
    .openStaminaRecovery =
        [](Closed closed) {
            using PopupItemUseStamina::Argument;
            ZLKIT::Scene::Manager::AddScene(
                "Common.PopupItemUseStamina",
                std::make_shared<Argument>(RecoveryType::Stamina, nullptr, std::move(closed)), {}, true);
        },
    .openCpShop =
        [](Closed closed) {
            const auto onClosed = [closed = std::move(closed)](int32_t) {
                if (closed) closed();
            };
            ZLKIT::Scene::Manager::AddScene("Shop.CPShop", std::make_shared<Shop::CPShop::Argument>(onClosed));
        },
};

}  // namespace Ivra::Scenes::Common
