#include "scenes/cards/filter/word/Scene.h"

#include <algorithm>

#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter::SubWindow::Word {

int32_t ItemView::WordId() const {
    const std::u16string letter = Engine::ToUtf16(txtLetter->GetText());
    return letter.empty() ? KanaConfig::EmptyId : KanaConfig::ToId(letter.front());
}

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/filter_50on/filter_sub_window50", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("collection_filter_word"), "", {}, Dialog::Size::Default, false, {});
        SetupButton(*view.btnDecide, "collection_filter_exec", view.onClickDecide);
        SetupButton(*view.btnAllSelect, "collection_filter_all", view.onClickAllSelect);
        SetupButton(*view.btnAllUnSelect, "collection_filter_reset", view.onClickAllUnSelect);
    });
}

void View::Select(const std::function<bool(const ItemView&)>& isWanted) {
    for (const ItemView* item : gameObject->GetComponentsInChildren<ItemView>(true))
        item->toggle->SetOnSilently(isWanted(*item));
}

Ids View::Selected() const {
    Ids ids;
    for (const ItemView* item : gameObject->GetComponentsInChildren<ItemView>(true)) {
        if (item->toggle->IsOn()) ids.push_back(item->WordId());
    }
    return ids;
}

void Control::OnStart() {
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    const Ids& chosen = Own<Model>().choice.activeWordIds;
    view->Select([&chosen](const ItemView& item) { return std::ranges::count(chosen, item.WordId()) > 0; });
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    view.onClickAllSelect = [&view] { view.Select([](const ItemView&) { return true; }); };
    view.onClickAllUnSelect = [&view] { view.Select([](const ItemView&) { return false; }); };
    view.onClickDecide = [this, &view] {
        if (const auto& callback = Own<Model>().choice.callback) callback(view.Selected());
        OnClickClose();
    };
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().choice = *argument;
}

}  // namespace Ivra::Scenes::Common::CardFilter::SubWindow::Word

REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::SubWindow::Word::ItemView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::SubWindow::Word::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/filter_50on/filter_sub_window50",
              Ivra::Scenes::Common::CardFilter::SubWindow::Word::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardFilter::SubWindow::Word)
