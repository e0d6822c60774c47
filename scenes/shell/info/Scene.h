#pragma once

#include "scenes/common/webview_dialog/Scene.h"

// The scene "Map.InfoDialog": the page with the game's news.
namespace Ivra::Scenes::Map::InfoDialog {

namespace WebViewDialog = Common::WebViewDialog;

class Model : public WebViewDialog::Model {};

class Control : public WebViewDialog::Control {
public:
    void OnInit() override;
};

class Scene : public WebViewDialog::Scene {
public:
    RECEIVES_ARGUMENTS(Common::Dialog::Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Common::Dialog::Argument> argument) override;
};

}  // namespace Ivra::Scenes::Map::InfoDialog
