#pragma once

#include "engine/ui/InputField.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.RedistAge": asks for the year and month of birth before the first purchase, and tells the server.
namespace Ivra::Scenes::Common::RedistAge {

struct Argument : Engine::Boxed {
    Dialog::Closed closed;  // gets 1 once the age is registered
    explicit Argument(Dialog::Closed closed) : closed(std::move(closed)) {}
};

struct Month {
    int32_t year = 0, month = 0;
    // On the device's calendar.
    static Month Now();
    // A month that can be one of birth.
    bool IsPast(const Month& now) const;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickRedist;

    Engine::Ref<Engine::InputField> input_year, input_month;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnRedist;
    DERIVED_RECORD(View, Dialog::View, input_year, input_month, btnRedist)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    int32_t GetInputYearValue() const;
    int32_t GetInputMonthValue() const;

private:
    // Puts a usable text in place of what makes no year or month, and allows only months that have been.
    void CheckInput();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void OnClickRedist();
    void BindButton(bool on);
    void Register(const Month& birth);
    void TellDone();

    bool isAsking_ = false;  // the register button sleeps
    bool isDone_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::RedistAge
