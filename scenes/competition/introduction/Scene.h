#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/competition/Arguments.h"
#include "widgets/PageMarks.h"

// The scene "Competition.Introduction": three pages that tell how the competition goes.
namespace Ivra::Scenes::Competition::Introduction {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    static constexpr int32_t maxPageNum = 3;

    Engine::Ref<Common::PageDotControl> pagination;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> prevButton, nextButton, endButton;
    Engine::Ref<Engine::Image> introductionImage;
    Engine::Ref<Engine::Text> pageTxt;
    DERIVED_RECORD(View, Dialog::View, pagination, prevButton, nextButton, endButton, introductionImage, pageTxt)

    using Dialog::View::Setup;
    void Setup();

private:
    void SetPage(int32_t page);

    int32_t nowPageNum = 0;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        model_->closed = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Competition::Introduction
