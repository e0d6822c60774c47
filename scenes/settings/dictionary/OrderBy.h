#pragma once

#include <functional>
#include <vector>

#include "scenes/settings/dictionary/Search.h"
#include "scenes/settings/dictionary/WordList.h"

// The overlay "Setting.WordDictionary.Dialog.OrderBy": in which order the words are listed.
namespace Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy {

struct Order {
    enum SortType : int32_t { Reading, Length };
    int32_t sortType = Reading;
    int32_t isDescending = 0;

    // To a list as the server tells it, which is by readings.
    void Apply(std::vector<WordListData>& words) const;
};

struct Argument : Engine::Boxed {
    using Chosen = std::function<void(const Order& order)>;
    Argument(Order present, Chosen chosen) : present(present), chosen(std::move(chosen)) {}

    Order present;
    Chosen chosen;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickBtnOK;

    Engine::Ref<Engine::Transform> sortTypeGroup, orderbyGroup;  // their toggles
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnOK;
    DERIVED_RECORD(View, Common::Dialog::View, sortTypeGroup, orderbyGroup, btnOK)

    using Common::Dialog::View::Setup;
    void Setup(const Order& present);
    Order Chosen() const;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    void OnClickOK();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy
