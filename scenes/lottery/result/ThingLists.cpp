#include "scenes/lottery/result/ThingLists.h"

#include "api/gacha/Gacha.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Gacha {

using Common::RewardData;

namespace {

template <class Item>
std::vector<RewardData> ThingsOf(const std::vector<std::shared_ptr<Item>>& items) {
    std::vector<RewardData> things;
    for (const auto& item : items) things.emplace_back(item->type, item->item_id, item->num);
    return things;
}

}  // namespace

void ThingListScene::Show(const char* description, std::vector<RewardData> things, Common::Dialog::Closed closed) {
    Own<Common::GetItemList::Model>().Initialize(ZLKIT::Text::Manager::GetText(description), std::move(things),
                                                 std::move(closed));
}

// With a view of its own, since the list before may still be closing.
void ThingListControl::OnStart() {
    if (view_) return;
    auto* const view =
        ZLKIT::GUI::Manager::Create<Common::GetItemList::View>("Prefabs/_Common/Dialog/get_Item_list_dialog");
    view_ = view;
    view->Setup();
    view->SetDropItems(Own<Common::GetItemList::Model>().rewardDatas);
    view->ShowDescription(Own<Common::GetItemList::Model>().Description);
}

void ResultFree::Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Show("gacha_result_free_msg", ThingsOf(argument->items), [callback = argument->callback](int32_t) {
        if (callback) callback();
    });
}

void ResultBonusList::Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Show("gacha_result_bonus_msg", ThingsOf(argument->item_list), argument->closed);
}

void DuplicationItemList::Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Show("gacha_result_suffer_msg_2", argument->items, argument->closed);
}

}  // namespace Ivra::Scenes::Gacha

REGISTER_SCENE(Ivra::Scenes::Gacha::ResultFree)
REGISTER_SCENE(Ivra::Scenes::Gacha::ResultBonusList)
REGISTER_SCENE(Ivra::Scenes::Gacha::DuplicationItemList)
