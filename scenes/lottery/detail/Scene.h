#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/common/webview/WebView.h"
#include "scenes/lottery/detail/Argument.h"

namespace Ivra::Http::Gacha {
struct PickUp;
}

// The overlay "Gacha.Detail": with what chance a lottery brings whom, from the table that the server draws by, and its
// page on the game's web site.
namespace Ivra::Scenes::Gacha::Detail {

using PickUpPtr = std::shared_ptr<Http::Gacha::PickUp>;

class Model : public Common::Dialog::Model {
public:
    int32_t gachaId = 0, gachaCategory = 0;
};

// One prize with its chance.
class RateCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> icon, imgRarity;
    Engine::Ref<Engine::Text> txtName, txtRate;
    Engine::Ref<Engine::SceneObject> objPickUp;  // more likely than others of its kind
    RECORD(RateCellView, icon, imgRarity, txtName, txtRate, objPickUp)

    void Show(const Http::Gacha::PickUp& entry);
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Toggle> toggleDetailInfoView, toggleRateInfoView;
    Engine::Ref<Engine::SceneObject> txtRateInfoTab, txtListInfoTab;  // the names of the second tab
    Engine::Ref<IVKT::Common::WebView> webView;
    Engine::Ref<Engine::SceneObject> objContentList;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> content;
    Engine::TemplateOf<RateCellView> cell;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnRatePage;
    DERIVED_RECORD(View, Common::Dialog::View, toggleDetailInfoView, toggleRateInfoView, txtRateInfoTab, txtListInfoTab,
                   webView, objContentList, content, cell, btnRatePage)

    static View* Create();
    void SetTabText(int32_t category);
    // The lottery's web page. One that has come is there at once the next time.
    void PlayWebView(const std::string& address);
    void HideWebView();
    void ShowRates(std::vector<PickUpPtr> entries);

private:
    bool isLoaded_ = false;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    void OnDetailInfoView();
    void OnRateInfoView();
    void OpenRatePage();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().gachaId = argument->gachaId;
        Own<Model>().gachaCategory = argument->gachaCategory;
        Own<Model>().closed = argument->closed;
    }
};

}  // namespace Ivra::Scenes::Gacha::Detail
