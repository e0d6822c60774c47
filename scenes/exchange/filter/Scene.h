#pragma once

#include <functional>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "widgets/FilterToggle.h"

namespace Ivra::Scenes::Map::Exchange::Filter {
class ExchangeFilterData;
}

// The scene "Map.Exchange.Filter": which offers of a shop the player wants to see. Either those with certain
// characters, or those with things.
namespace Ivra::Scenes::Map::Exchange::Filter {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> callback) : callback(std::move(callback)) {}

    std::function<void()> callback;  // the dialog has gone
};

class View : public Dialog::View {
public:
    std::vector<Engine::Ref<Common::FilterToggle>> _btnElements, _btnRaces;
    Engine::Ref<Engine::Toggle> _toggleIsHave, _toggleIsItem;  // characters that he lacks; only things
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnFilter, _btnReset;
    DERIVED_RECORD(View, Dialog::View, _btnElements, _btnRaces, _toggleIsHave, _toggleIsItem, _btnFilter, _btnReset)

    std::function<void()> _onClickFilter, _onClickReset;

    static View* Create();
    void SetExchangeFilterData(const ExchangeFilterData& filter);
    void UpdateExchangeFilterData(ExchangeFilterData& filter) const;

private:
    std::vector<Engine::Toggle*> CardToggles() const;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->closed = [callback = argument->callback](int32_t) { callback(); };
    }
};

}  // namespace Ivra::Scenes::Map::Exchange::Filter
