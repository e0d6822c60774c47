#pragma once

#include <utility>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/TextWithIcon.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "framework/ui/widgets/Wall.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common::Dialog {

// What the player sees of a dialog: a panel before a curtain. Derived views call one of the Setups from their own, and
// may do without most of the widgets.
class View : public IVKT::Scene::ViewBase {
public:
    Closed onClosed;                     // the panel has gone; the Control listens here while the dialog is on top
    std::function<void()> onClickClose;  // the close button, or a tap beside the panel
    Closed closeAction;                  // told before onClosed

    Engine::OptionalRef<Engine::Text> txtTitle;
    Engine::OptionalRef<ZLKIT::GUI::TextWithIcon> txtMsg;
    Engine::Ref<IVKT::Scene::UI::Wall> wall;
    IVKT::Scene::UI::Wall::AnimeType wallAnimeType = IVKT::Scene::UI::Wall::AnimeType::Alpha150;
    Engine::Ref<Engine::Animator> anim;  // of the panel: "entry", and "out", which ends with event 0
    Engine::Ref<IVKT::Animation::EventReceiver> animEvent;
    // Where the buttons stand when there are one, two or three of them.
    std::vector<Engine::Ref<Engine::Transform>> trsButton1RootArray, trsButton2RootArray, trsButton3RootArray;
    Engine::Ref<Engine::Transform> dlgBase;
    Engine::OptionalRef<Engine::Transform> dlgFlame;
    Engine::OptionalRef<Engine::Image> imgBaseDeco;
    Engine::OptionalRef<Engine::ScrollView> scrollRect;
    Engine::OptionalRef<IVKT::Scene::UI::ButtonAnimation> closeButton;
    Engine::OptionalRef<Engine::Canvas> canvas;
    RECORD(View, txtTitle, txtMsg, wall, anim, animEvent, trsButton1RootArray, trsButton2RootArray, trsButton3RootArray,
           dlgBase, dlgFlame, imgBaseDeco, scrollRect, closeButton, canvas)

    int32_t buttonClickedIndex = 0;

    static View* Create(const Contents& contents, Closed closed);
    // For derived views: a new one, which `setUp` fills.
    template <class T, class SetUp>
    static T* CreateReady(const std::string& path, const SetUp& setUp, const std::string& group = "") {
        T* view = ZLKIT::GUI::Manager::Create<T>(path, nullptr, group);
        if (view) setUp(*view);
        return view;
    }

    // Plays the panel out; `index` is what the listeners get. The first call counts, and no button works any more.
    virtual void Close(int32_t index);
    // Until somebody closes it.
    bool IsOpen() const { return phase_ == Phase::Open; }
    // The panel has been played out.
    bool IsOut() const { return phase_ == Phase::Out; }

    // In front of everything, also of the curtain behind which the next scene is being prepared; and back to its place.
    void Raise();
    void Lower();

    using Title = std::optional<std::string>;
    virtual void Setup(const Title& title, const std::string& msg, Closed closed, Size size, const Buttons& buttons);
    virtual void Setup(const Title& title, const std::string& msg, Closed closed, Size size, bool hasDeco,
                       const Buttons& buttons);
    virtual void Setup(const Title& title, const std::string& msg, Closed closed, Size size, bool hasDeco,
                       bool isCloseBtn, const Buttons& buttons);
    virtual void Setup(const Title& title, const std::string& msg, Closed closed, Size size, bool hasDeco,
                       bool isCloseBtn, Anchor anchor, bool isScroll, const Buttons& buttons);

    void SetEnabledCloseButton(bool on);
    void SetEnabledWallTap(bool on);
    void SetActive(bool on);
    bool IsActiveSelf() const { return anim->gameObject->IsActiveSelf(); }
    void SetBaseDeco(bool on);

    // While another overlay covers it: that one lies above this one, also when it comes from a lower layer.
    void StandBehind(bool on);

    // Only the topmost dialog darkens what lies below it.
    void Darken(bool on);
    // The panel has gone, or goes with the view. The curtain outlives it by a moment: the screen would flash between
    // this dialog and one that follows, or that comes to light again.
    void LeaveCurtain();

    // Switches off every button below the view, and later gives each its state back.
    void SuspendButtons();
    void ResumeButtons();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

    virtual void OnClosed();
    virtual void OnAnimetionEvent(int32_t param);
    virtual void CreateButton(const Button& button, int32_t index, Engine::Transform* root);

    // For the buttons of derived views. `label` is a key of the text table; `click` is a member of the view, and a tap
    // calls what it holds then.
    static void SetupButton(IVKT::Scene::UI::ButtonCommon& button, const char* label, std::function<void()>& click);

    // The parts of the setup that dialogs without texts and buttons need, too.
    void SetupWall();
    void PlayEntry();

private:
    enum class Phase : uint8_t { Open, Closing, Out };

    void SetupSize(Size size, bool hasDeco);
    void SetupCloseButton(bool isCloseBtn);
    void SetupScroll();
    void CallOnClickClose() const;

    Phase phase_ = Phase::Open;
    bool isDark_ = false, isBehind_ = false;
    ZLKIT::GUI::Layer layer_ = ZLKIT::GUI::Layer::UI;  // that it was made in
    // By button: whether it was enabled. Both the widget and what makes it move are switched off.
    std::vector<std::pair<Engine::Ref<Engine::Component>, bool>> buttonStateBackup;
};

}  // namespace Ivra::Scenes::Common::Dialog
