#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "widgets/CountSlider.h"

// The overlay "BringUp.LimitBonusTop.Payment": a card's points don't suffice, so the player chooses the items that
// stand for the rest, one for each point. A second one, "Payment.Caution", lists what will be gone before he agrees.
namespace Ivra::Scenes::BringUp::LimitBonusTop::Payment {

namespace Dialog = Common::Dialog;
using ItemCounts = std::map<int32_t, int32_t>;

struct Purchase {
    int32_t totalConsumePoints;
    int32_t useLimitBonusPoints;  // all that the card has
    int32_t evolveCardBaseID;
    std::function<void(const ItemCounts&)> onSelected;  // only when the player has agreed
};

struct Argument : Engine::Boxed, Purchase {
    Argument(int32_t cost, int32_t points, int32_t family, std::function<void(const ItemCounts&)> onSelected)
        : Purchase{cost, points, family, std::move(onSelected)} {}
};

class Model : public Dialog::Model {
public:
    Purchase purchase;

    // The player's items that count, those that serve the fewest cards first.
    std::vector<int32_t> LimitBonusItemList() const;
};

// How many of one item.
class CellView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> name, num;
    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Common::CountSlider> sliderLv;
    RECORD(CellView, name, num, icon, sliderLv)

    int32_t itemID = 0, sum = 0;

    void Setup(int32_t item, std::function<void()> changed);
    int32_t Consume() const { return sliderLv->Value(); }

private:
    void UpdateConsume() { num->SetText(std::to_string(Consume()) + "/" + std::to_string(sum)); }
};

class View : public Dialog::View {
public:
    std::function<void()> onClickExec, onClickCancel;

    Engine::Ref<Engine::Text> totalMissingPointsText, totalConsumeItemPointsText, useLimitBonusPointsText;
    Engine::Ref<Engine::Transform> content;
    Engine::TemplateOf<CellView> cell;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonExec, buttonCancel;
    DERIVED_RECORD(View, Dialog::View, totalMissingPointsText, totalConsumeItemPointsText, useLimitBonusPointsText,
                   content, cell, buttonExec, buttonCancel)

    static View* Create(const Model& model);
    ItemCounts Chosen() const;

private:
    void UpdateConsumePoints();

    std::vector<Engine::Ref<CellView>> items;
    int32_t missing_ = 0;  // before any item is chosen
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;

private:
    void OnClickExec();

    bool isItemSelected = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

namespace Caution {

struct Argument : Engine::Boxed {
    Argument(Dialog::Closed closed, ItemCounts item2num, int32_t points)
        : closed(std::move(closed)), item2num(std::move(item2num)), useLimitBonusPoint(points) {}

    Dialog::Closed closed;  // told 1 when the player agrees
    ItemCounts item2num;
    int32_t useLimitBonusPoint;
};

class Model : public Dialog::Model {
public:
    ItemCounts item2num;
    int32_t useLimitBonusPoint = 0;
};

class CellView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> name, num;
    Engine::Ref<Engine::Image> icon;
    RECORD(CellView, name, num, icon)

    void Setup(const std::string& label, const std::string& picture, int32_t count);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> content;
    Engine::TemplateOf<CellView> cell;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonExec, buttonCancel;
    DERIVED_RECORD(View, Dialog::View, content, cell, buttonExec, buttonCancel)

    static View* Create(const Model& model);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Caution
}  // namespace Ivra::Scenes::BringUp::LimitBonusTop::Payment
