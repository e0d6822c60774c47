#pragma once

#include "scenes/common/popup_item_use/Scene.h"

namespace Ivra {
enum class RecoveryType : int32_t { Stamina, TrialPoint };
}

// The scene "Common.PopupItemUseStamina": refills stamina, or the points of the library of trials, for an item or for
// the paid currency.
namespace Ivra::Scenes::Common::PopupItemUseStamina {

struct Recovery {
    RecoveryType type = RecoveryType::Stamina;
    std::function<void()> callbackExec;   // once something was refilled, and the player has read so
    std::function<void()> callbackClose;  // in any case, when the popup has gone
};

struct Argument : Engine::Boxed, Recovery {
    explicit Argument(RecoveryType type, std::function<void()> callbackExec = {},
                      std::function<void()> callbackClose = {})
        : Recovery{type, std::move(callbackExec), std::move(callbackClose)} {}
};

class Model : public Dialog::Model {
public:
    Recovery recovery;
};

// One way to refill.
struct Way {
    Engine::OptionalRef<Engine::SceneObject> root;
    Engine::Ref<Engine::Text> txtName, txtResult, txtPossessionNum, txtUseNum;
    Engine::Ref<Engine::Image> imgIcon, imgIconResult;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnExecute;
    RECORD(Way, root, txtName, txtResult, txtPossessionNum, txtUseNum, imgIcon, imgIconResult, btnExecute)
};

class View : public Dialog::View {
public:
    std::function<void(int32_t itemId)> onClickExec;

    Engine::Ref<Engine::Text> txtConfirm;
    Way cp, full, small;  // the paid currency; the item that refills all; the one that refills some
    std::array<PopupItemUseCommon::Sign, 2> sprIcons;  // by RecoveryType
    Engine::OptionalRef<Engine::SceneObject> objLibraryPointWarning;
    Engine::Ref<Engine::Text> txtLessItem;
    DERIVED_RECORD(View, Dialog::View, txtConfirm, cp, full, small, sprIcons, objLibraryPointWarning, txtLessItem)

    static View* Create(RecoveryType type);
    using Dialog::View::Setup;
    void SetupContent(RecoveryType type);

private:
    void Show(const Way& way, RecoveryType type, int32_t itemId, int32_t price, int32_t gain);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnBack() override;
    void OnOverrideDestroy() override;

private:
    void Recover(int32_t itemId);
    void OnRecovered(bool isDone);

    bool isClose = false;  // it is done: close at the next chance
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::PopupItemUseStamina
