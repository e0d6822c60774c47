#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "scenes/common/get_item_list/Scene.h"

namespace Ivra::Http {
namespace Gacha {
struct GachaItem;
}
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http

// Three dialogs that list what a draw has brought. They look alike and differ in what they are opened with; each may
// open from the end of another.
namespace Ivra::Scenes::Gacha {

class ThingListScene : public Common::GetItemList::Scene {
protected:
    void Show(const char* description, std::vector<Common::RewardData> things, Common::Dialog::Closed closed);
};

class ThingListControl : public Common::GetItemList::Control {
public:
    void OnStart() override;
};

// "Gacha.ResultFree": all prizes of a lottery that isn't played.
namespace ResultFree {

struct Argument : Engine::Boxed {
    using Items = std::vector<std::shared_ptr<Http::Gacha::GachaItem>>;
    Argument(Items items, std::function<void()> callback) : items(std::move(items)), callback(std::move(callback)) {}

    Items items;
    std::function<void()> callback;
};

using Model = Common::GetItemList::Model;
using Control = ThingListControl;
class Scene : public ThingListScene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace ResultFree

// "Gacha.ResultBonusList": what came on top of a draw.
namespace ResultBonusList {

struct Argument : Engine::Boxed {
    using Items = std::vector<std::shared_ptr<Http::Result::RewardItem>>;
    Argument(Items item_list, Common::Dialog::Closed closed)
        : item_list(std::move(item_list)), closed(std::move(closed)) {}

    Items item_list;
    Common::Dialog::Closed closed;
};

using Model = Common::GetItemList::Model;
using Control = ThingListControl;
class Scene : public ThingListScene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace ResultBonusList

// "Gacha.DuplicationItemList": what the player gets for characters that he had already.
namespace DuplicationItemList {

struct Argument : Engine::Boxed {
    Argument(std::vector<Common::RewardData> items, Common::Dialog::Closed closed)
        : items(std::move(items)), closed(std::move(closed)) {}

    std::vector<Common::RewardData> items;  // each thing once
    Common::Dialog::Closed closed;
};

using Model = Common::GetItemList::Model;
using Control = ThingListControl;
class Scene : public ThingListScene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace DuplicationItemList
}  // namespace Ivra::Scenes::Gacha
