#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardFilter.SubWindow.Word": a table of all letters, of which the player chooses any.
namespace Ivra::Scenes::Common::CardFilter::SubWindow::Word {

using Ids = std::vector<int32_t>;  // of letters

struct Choice {
    Ids activeWordIds;
    std::function<void(const Ids&)> callback;  // only once the player has decided
};

struct Argument : Engine::Boxed, Choice {
    Argument(Ids activeWordIds, std::function<void(const Ids&)> callback)
        : Choice{std::move(activeWordIds), std::move(callback)} {}
};

class Model : public Dialog::Model {
public:
    Choice choice;
};

class ItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Toggle> toggle;
    Engine::Ref<Engine::Text> txtLetter;
    RECORD(ItemView, toggle, txtLetter)

    int32_t WordId() const;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickDecide, onClickAllSelect, onClickAllUnSelect;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDecide, btnAllSelect, btnAllUnSelect;
    DERIVED_RECORD(View, Dialog::View, btnDecide, btnAllSelect, btnAllUnSelect)

    static View* Create();
    void Select(const std::function<bool(const ItemView&)>& isWanted);
    Ids Selected() const;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardFilter::SubWindow::Word
