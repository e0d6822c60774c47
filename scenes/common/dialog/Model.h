#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"

// The shared dialog, the scene "Common.Dialog": a title, a message and up to three buttons. The caller learns which
// button closed it.
//
//   using namespace Ivra::Scenes::Common;
//   ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
//       title, message, [](int32_t button) { ... }, Dialog::Size::Medium, Dialog::Button::OkCancel()));
//
// Most other dialogs are made of the same classes. A screen "Shop.Confirm" derives its own, and its template begins as
// the shared frame, which has all that its view doesn't declare anew:
//
//   { "template": "Prefabs/_Common/Dialog/frame", "components": { "Ivra.Scenes.Shop.Confirm.View": {} },
//     "changes": { "anim/dlgBase/dlgFlame": { "children": [{ "name": "btnBuy", ... }] } } }
//
//   class View : public Common::Dialog::View { DERIVED_RECORD(View, Common::Dialog::View, btnBuy) ... };
//   void Control::OnStart() {
//       if (view_) return;
//       view_ = View::CreateReady<View>("Prefabs/Shop/confirm", [](View& view) {
//           view.Setup(title, "", {}, Common::Dialog::Size::Default, {});  // wires the close button, too
//           view.btnBuy->Setup(label, [] { ... });
//       });
//   }
//
// A derived screen doesn't declare `scene_`, `control_`, `model_` and `view_` again: they hold its own objects, and
// Own<Model>() and OwnView<View>() give them by their own types.
namespace Ivra::Scenes::Common::Dialog {

// How high the panel is, in the canvas's units, unless its message decides. Default is the template's own height.
enum class Size : int32_t { Default = 0, Medium = 380, MediumLarge = 560, Large = 1020 };

using Anchor = Engine::TextStyle::Anchor;

// What the dialog makes a button from.
struct Button {
    using Size = IVKT::Scene::UI::ButtonCommon::Size;
    using Color = IVKT::Scene::UI::ButtonCommon::Color;

    Size size = Size::Medium;
    Color color = Color::Brown;
    std::string text;
    std::function<void()> onClick;  // before the dialog closes
    bool isClose = true;            // a click closes the dialog with this button's index

    // The usual ones, for the caller to change as it likes.
    static Button Close();
    static Button Cancel();
    static Button Retry();
    static Button ReStart();
    static std::vector<Button> OkCancel();  // 0 is "cancel", 1 is "ok"
    static std::vector<Button> Buy();       // 0 is "stop", 1 is "buy"
};
using Buttons = std::vector<Button>;

// Gets the index of the button that closed the dialog: -1 for the close button, a tap beside the dialog and the back
// key, and when it went without having been closed.
using Closed = std::function<void(int32_t index)>;

// What a dialog shows.
struct Contents {
    std::optional<std::string> title;  // none: the template's own
    std::string msg;
    Closed closed;
    Buttons buttons;  // one to three; any other number makes none
    Size size = Size::Default;
    bool hasBaseDeco = true;            // the decoration behind the panel
    Anchor anchor = Anchor::UpperLeft;  // for derived dialogs; the shared one doesn't look at it
    bool isCloseBtn = true;             // a close button, and a tap beside the dialog closes it, too
    int32_t index = -1;                 // for derived dialogs
    bool isScroll = false;              // the message may be longer than the dialog
};

struct Argument : Engine::Boxed, Contents {
    using Title = std::optional<std::string>;

    Argument() = default;
    Argument(Title title, std::string msg, Closed closed, Size size, Buttons buttons)
        : Argument(std::move(title), std::move(msg), std::move(closed), size, true, std::move(buttons)) {}
    Argument(Title title, std::string msg, Closed closed, Size size, bool hasDeco, Buttons buttons)
        : Argument(std::move(title), std::move(msg), std::move(closed), size, hasDeco, true, std::move(buttons)) {}
    Argument(Title title, std::string msg, Closed closed, Size size, bool hasDeco, bool isCloseBtn, Buttons buttons)
        : Argument(std::move(title), std::move(msg), std::move(closed), size, hasDeco, isCloseBtn, -1,
                   std::move(buttons)) {}
    Argument(Title title, std::string msg, Closed closed, Size size, bool hasDeco, bool isCloseBtn, int32_t index,
             Buttons buttons)
        : Argument(std::move(title), std::move(msg), std::move(closed), size, hasDeco, isCloseBtn, index, false,
                   std::move(buttons)) {}
    Argument(Title title, std::string msg, Closed closed, Size size, bool hasDeco, bool isCloseBtn, int32_t index,
             bool isScroll, Buttons buttons)
        : Contents{
              std::move(title), std::move(msg), std::move(closed), std::move(buttons), size, hasDeco, Anchor::UpperLeft,
              isCloseBtn,       index,          isScroll} {}
};

// Opens the shared dialog with two texts of the text table; without a title, pass an empty key.
void Open(const std::string& titleKey, const std::string& messageKey, Closed closed, Size size, Buttons buttons);
// The same with nothing but a button that closes it.
void Tell(const std::string& titleKey, const std::string& messageKey, Closed closed = {});

class Model : public IVKT::Scene::ModelBase, public Contents {
public:
    void Initialize(const Contents& contents) { static_cast<Contents&>(*this) = contents; }
};

struct Result : Engine::Boxed {
    int32_t buttonClickedIndex = -1;
};

}  // namespace Ivra::Scenes::Common::Dialog
