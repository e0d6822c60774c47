#pragma once

#include "scenes/common/dialog/Scene.h"

// The scene "Common.PopupItemUseCommon": asks whether to use something up, and shows how much there is of it. The
// caller does what follows from the answer, after the dialog has gone.
//
//   Manager::AddScene("Common.PopupItemUseCommon", std::make_shared<PopupItemUseCommon::Argument>(
//       PopupItemUseCommon::Use{.txtTitle = title, .txtUseNum = 3, .itemDef = item, .execute = [] { ... }}));
namespace Ivra::Scenes::Common::PopupItemUseCommon {

enum class DialogType : int32_t { ONE_BUTTON, TWO_BUTTON };  // only to be closed; or to be confirmed
enum class UseResourceType : int32_t { Stamina, TrialPoint, Other };

struct Use {
    std::string txtTitle, txtConfirm;
    int32_t txtUseNum = 0;  // how much
    std::string txtBtnExecute;
    int32_t itemDef = 0;  // the item, for UseResourceType::Other
    std::string itemIconPath;
    DialogType dialogType = DialogType::TWO_BUTTON;
    std::function<void()> execute, executeCancel;
    UseResourceType resourceType = UseResourceType::Other;
};

struct Argument : Engine::Boxed, Use {
    explicit Argument(Use use) : Use(std::move(use)) {}
};

class Model : public Dialog::Model {
public:
    Use use;
};

// Stands for what isn't an item.
struct Sign {
    Engine::SpriteAsset sprite;
    Engine::Color color;
    RECORD(Sign, sprite, color)

    void ShowOn(Engine::Image& image) const {
        image.SetSprite(sprite);
        image.SetColor(color);
    }
};

class View : public Dialog::View {
public:
    std::function<void()> onClickCancel, onClickExec;

    Engine::Ref<Engine::Text> txtConfirm;
    Engine::OptionalRef<Engine::Text> txtPossessionNum, txtUseNum;
    Engine::OptionalRef<Engine::Image> itemIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnExecute;
    Engine::OptionalRef<IVKT::Scene::UI::ButtonCommon> btnCancel, btnClose;
    Engine::OptionalRef<Engine::Text> txtLessItem;  // disabled, unless something is missing
    std::vector<Sign> sprResource;                  // by UseResourceType
    DERIVED_RECORD(View, Dialog::View, txtConfirm, txtPossessionNum, txtUseNum, itemIcon, btnExecute, btnCancel,
                   btnClose, txtLessItem, sprResource)

    static View* Create();
    // The open one, or nullptr.
    static View* GetInstance() { return instance; }
    IVKT::Scene::UI::ButtonCommon* GetButtonExecute() const { return btnExecute; }
    using Dialog::View::Setup;
    void SetupUI(const Use& use);

    // In groups of three digits.
    static std::string CountText(int32_t count);

protected:
    static inline Engine::Ref<View> instance;

private:
    void SetupButtons(const Use& use, int32_t owned);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnOverrideDestroy() override;
    virtual void OnClickCancel();

protected:
    bool buttonState = false;  // the player has agreed

private:
    void OnClickExec();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::PopupItemUseCommon
