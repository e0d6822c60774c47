#include "scenes/settings/dictionary/OrderBy.h"

#include <algorithm>

#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy {

using Search::WordSearchToggleButton;

void Order::Apply(std::vector<WordListData>& words) const {
    if (sortType == Length) {
        std::ranges::stable_sort(words, {}, [](const auto& word) { return Engine::ToUtf16(word.Text()).size(); });
    }
    if (isDescending) std::ranges::reverse(words);
}

void View::Setup(const Order& present) {
    Setup(ZLKIT::Text::Manager::GetText("word_dictionary_order"), "", {}, Common::Dialog::Size::Default, {});
    SetupButton(*btnOK, "common_ok", onClickBtnOK);
    const auto turnOn = [](const Engine::Transform& group, int32_t value) {
        for (auto* button : group.gameObject->GetComponentsInChildren<WordSearchToggleButton>()) {
            if (button->value == value) button->toggle->SetOn(true);
        }
    };
    turnOn(*sortTypeGroup, present.sortType);
    turnOn(*orderbyGroup, present.isDescending);
}

Order View::Chosen() const {
    return {Search::GetActiveToggleValue(*sortTypeGroup), Search::GetActiveToggleValue(*orderbyGroup)};
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/Setting/WordDictionary/word_orderby_dialog",
                                    [this](View& view) { view.Setup(Own<Model>().argument->present); });
    OwnView<View>()->onClickBtnOK = [this] { OnClickOK(); };
}

void Control::OnClickOK() {
    Own<Model>().argument->chosen(OwnView<View>()->Chosen());
    OnClickClose();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().argument = std::move(argument);
}

}  // namespace Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy

REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy::View)
VIEW_TEMPLATE("Prefabs/Setting/WordDictionary/word_orderby_dialog",
              Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy::View)
REGISTER_SCENE(Ivra::Scenes::Setting::WordDictionary::Dialog::OrderBy)
