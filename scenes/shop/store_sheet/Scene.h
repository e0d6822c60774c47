#pragma once

#include <memory>
#include <optional>

#include "api/store/StoreCalls.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Shop.StoreSheet": the sheet of the store that belongs to the local server. It says that no money is taken,
// and lets the player try what can go wrong when money is.
namespace Ivra::Scenes::Shop::StoreSheet {

namespace Dialog = Common::Dialog;

struct Answer {
    std::optional<Http::Store::Payment> payment;  // none: the player has closed the sheet
    bool isOver = false;
};

struct Argument : Engine::Boxed {
    Argument(std::string productId, std::shared_ptr<Answer> answer)
        : productId(std::move(productId)), answer(std::move(answer)) {}

    std::string productId;
    std::shared_ptr<Answer> answer;
};

class Model : public Dialog::Model {
public:
    std::string productId;
    std::shared_ptr<Answer> answer;
};

class View : public Dialog::View {
public:
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;

    Engine::Ref<Engine::Text> txtName, txtPrice;
    Button btnPay, btnRefuse, btnWait, btnBreakOff;
    DERIVED_RECORD(View, Dialog::View, txtName, txtPrice, btnPay, btnRefuse, btnWait, btnBreakOff)

    using Dialog::View::Setup;
    void Setup(const std::string& productId);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Shop::StoreSheet
