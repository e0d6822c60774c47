#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "widgets/FilterToggle.h"

// The scene "Map.EvolveInfoDialog.Filter": the elements and rarities that one page of the guide shows.
namespace Ivra::Scenes::Map::EvolveInfoDialog::Filter {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    Argument(int32_t dialogStatus, std::function<void()> callback)
        : dialogStatus(dialogStatus), callback(std::move(callback)) {}

    int32_t dialogStatus;            // the page
    std::function<void()> callback;  // the player has chosen anew
};

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Dialog::View {
public:
    std::vector<Engine::Ref<Common::FilterToggle>> btnElements, btnRarities;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnFilter, btnReset;
    DERIVED_RECORD(View, Dialog::View, btnElements, btnRarities, btnFilter, btnReset)

    std::function<void()> onClickFilter, onClickReset;

    static View* Create();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().argument = argument; }
};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Filter
