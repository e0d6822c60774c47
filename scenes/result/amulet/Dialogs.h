#pragma once

#include <array>
#include <memory>
#include <utility>
#include <vector>

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/result/amulet/AmuletView.h"

// The overlays of the scene "Result.Amulet", in the order in which the player sees them. Each calls back once, when it
// has gone.

// "Result.Amulet.Confirm": shall the leader wear this one from now on?
namespace Ivra::Scenes::Result::Amulet::Confirm {

constexpr int32_t kDecide = 1;  // what the callback gets then; anything else means no

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::AmuletData> amulet, Common::Dialog::Closed callback)
        : amulet(std::move(amulet)), callback(std::move(callback)) {}

    std::shared_ptr<Common::AmuletData> amulet;
    Common::Dialog::Closed callback;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::AmuletData> amulet;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<AmuletView> before, after;  // the amulet that he wears, and the new one
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide, btnCancel;
    DERIVED_RECORD(View, Common::Dialog::View, before, after, btnDecide, btnCancel)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::Amulet::Confirm

// "Result.Amulet.EquipAnim": the leader gets it.
namespace Ivra::Scenes::Result::Amulet::EquipAnim {

using Argument = Confirm::Argument;
using Model = Confirm::Model;
using Scene = Confirm::Scene;

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Transform> charaRoot;  // the leader stands there
    Engine::Ref<Engine::Image> amuletImg;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> nextBtn;
    DERIVED_RECORD(View, Common::Dialog::View, charaRoot, amuletImg, nextBtn)

    static View* Create();
    void Show(const Common::AmuletData& amulet);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

}  // namespace Ivra::Scenes::Result::Amulet::EquipAnim

// "Result.Amulet.Exchange": what the other amulets have brought.
namespace Ivra::Scenes::Result::Amulet::Exchange {

using Items = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

struct Argument : Engine::Boxed {
    Argument(Items items, Common::Dialog::Closed callback) : items(std::move(items)), callback(std::move(callback)) {}

    Items items;
    Common::Dialog::Closed callback;
};

class Model : public Common::Dialog::Model {
public:
    Items items;
};

// Four of the items side by side.
class ExchangeItemView : public Engine::Component {
public:
    static constexpr size_t Columns = 4;

    std::array<Engine::Ref<Common::DropItemPart>, Columns> itemViews;
    RECORD(ExchangeItemView, itemViews)

    // Shows the items from `first` on.
    void Setup(const Items& items, size_t first);
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::TemplateOf<ExchangeItemView> row;
    DERIVED_RECORD(View, Common::Dialog::View, btnClose, reuseScroll, row)

    static View* Create();
    void Show(const Items& items);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::Amulet::Exchange
