#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/exchange/Catalog.h"
#include "scenes/exchange/Receipt.h"
#include "widgets/CountSlider.h"

// The scene "Map.Exchange.UseLuckDialog": the player chooses whose luck he gives for an exchange. Before it is gone, a
// second dialog lists what he has chosen.
namespace Ivra::Scenes::Map::Exchange::UseLuckDialog {

namespace Dialog = Common::Dialog;
using RatePtr = std::shared_ptr<Http::Exchange::ExchangeLuckRate>;

struct Purchase {
    int32_t shopId_ = 0;
    std::shared_ptr<const ExchangeCatalogWorkLuck> catalog_;
    int32_t exchangeNum_ = 0;
    Exchanged callback;

    int32_t GetNeedPoints() const { return catalog_->consumeLuckPoint * exchangeNum_; }
};

struct Argument : Engine::Boxed, Purchase {
    Argument(int32_t shopId, std::shared_ptr<const ExchangeCatalogWorkLuck> catalog, int32_t exchangeNum,
             Exchanged callback)
        : Purchase{shopId, std::move(catalog), exchangeNum, std::move(callback)} {}
};

class Model : public Dialog::Model {
public:
    Purchase purchase;
};

// The luck of one character.
class UseLuckItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtName, txtRate, txtPossessionNum, txtUseNum, txtRemain;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Button> btnIcon;
    Engine::Ref<Engine::SceneObject> objMask;  // he can't give any
    Engine::Ref<Common::CountSlider> sliderUse;
    RECORD(UseLuckItemView, txtName, txtRate, txtPossessionNum, txtUseNum, txtRemain, imgIcon, btnIcon, objMask,
           sliderUse)

    RatePtr LuckRate;

    void SetData(RatePtr rate, int32_t needPoints, std::function<void()> changed);
    int32_t GetLuck() const { return sliderUse->Value(); }
    int32_t GetLuckPoints() const;
    // Lets the player choose no more than what the others leave to pay.
    void SetCap(int32_t missingPoints);

private:
    void UpdateConsume();
    void OnClickIcon() const;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Image> imgItem;
    Engine::Ref<Engine::Text> txtName, txtExchangeNumInIcon, txtNeedPoints;
    Engine::Ref<Engine::SceneObject> objAttention;         // he gives more than is asked
    Engine::Ref<Engine::SceneObject> objProductAvailable;  // his luck isn't enough for a single exchange
    Engine::Ref<Engine::Transform> content;
    Engine::TemplateOf<UseLuckItemView> cell;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnExchange, btnCancel;
    DERIVED_RECORD(View, Dialog::View, imgItem, txtName, txtExchangeNumInIcon, txtNeedPoints, objAttention,
                   objProductAvailable, content, cell, btnExchange, btnCancel)

    std::function<void()> onClickExchange, onClickCancel;

    static View* Create(const Purchase& purchase);
    std::vector<Engine::Ref<UseLuckItemView>> ItemViews;  // in the shop's order

private:
    int32_t GetTotalUsePoints() const;
    void UpdateNeedPoints(int32_t needed);
    void SetNeedPoints(int32_t chosen, int32_t needed);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;

private:
    void OnClickExchange();
    void RequestExchangeExec();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().purchase = *argument; }
};

// The scene "Map.Exchange.UseLuckDialog.Caution": who will give how much.
namespace Caution {

struct Share {
    int32_t card_evolve_base_id;
    int32_t luck;
};

struct Argument : Engine::Boxed {
    Argument(std::vector<Share> useLucks, std::function<void()> exchange)
        : useLucks(std::move(useLucks)), exchange(std::move(exchange)) {}

    std::vector<Share> useLucks;
    std::function<void()> exchange;  // the player has agreed
};

class Model : public Dialog::Model {
public:
    std::vector<Share> useLucks;
};

class CellView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Text> txtName, txtNum;
    RECORD(CellView, imgIcon, txtName, txtNum)

    void Setup(const Share& share);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> content;
    Engine::TemplateOf<CellView> cell;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnExec, btnCancel;
    DERIVED_RECORD(View, Dialog::View, content, cell, btnExec, btnCancel)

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
}  // namespace Ivra::Scenes::Map::Exchange::UseLuckDialog
