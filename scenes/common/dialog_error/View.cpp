#include "scenes/common/dialog_error/View.h"

#include "assets/sound/SePlayer.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common::DialogError {

View* View::Create(const Dialog::Contents& contents, const std::string& msg) {
    auto* view = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/Dialog/error_dialog", nullptr, "", "",
                                                   ZLKIT::GUI::Layer::System);
    if (!view) return nullptr;
    view->Setup(contents.title, Util::IvraCommon::ReplaceNewLine(msg), {}, contents.size, contents.hasBaseDeco,
                contents.isCloseBtn, Dialog::Anchor::UpperLeft, contents.isScroll, contents.buttons);
    open.emplace_back(view);
    return view;
}

View* View::GetInstance() {
    std::erase_if(open, [](const auto& view) { return !view; });
    return open.empty() ? nullptr : open.back().Get();
}

void View::CreateButton(const Dialog::Button& button, int32_t index, Engine::Transform* root) {
    auto* made = IVKT::Scene::UI::ButtonCommon::Create(button.size, button.color, button.text, {}, root);
    if (!made) return;
    made->onClick = [this, made, index, onClick = button.onClick, isClose = button.isClose] {
        made->EnableButton(false, false, true);
        if (onClick) onClick();
        if (isClose) Close(index);
    };
}

void View::Close(int32_t index) {
    if (!IsOpen()) return;
    Dialog::View::Close(index);
    SePlayer::Play(Sound::COMMON::CANCEL);
}

}  // namespace Ivra::Scenes::Common::DialogError

REGISTER_COMPONENT(Ivra::Scenes::Common::DialogError::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/error_dialog", Ivra::Scenes::Common::DialogError::View)
