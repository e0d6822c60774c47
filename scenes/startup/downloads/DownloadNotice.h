#pragma once

#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/startup/downloads/Downloader.h"

// The scene "AssetBundle.WebView": downloads what is missing of the game, with a page to read meanwhile. It first asks
// for the player's cards, whose bundles are fetched, too. Then a button leads to the hub.
namespace Ivra::Scenes::AssetBundle::WebView {

struct Argument : Engine::Boxed {
    std::string url;
    Downloader::Bundles ab_data_list;

    Argument(std::string url, Downloader::Bundles ab_data_list)
        : url(std::move(url)), ab_data_list(std::move(ab_data_list)) {}
};

class Model : public Common::WebViewDialog::Model {
public:
    Downloader::Bundles ab_data_list;
};

class View : public IVKT::Scene::ViewBase {
public:
    std::function<void()> onClickNextScene;

    static View* Create();
    void SetActiveBtnNext(bool isActive) { btnNextScene->gameObject->SetActive(isActive); }

protected:
    Engine::Ref<Engine::Button> btnNextScene;

public:
    RECORD(View, btnNextScene)

private:
    static inline Engine::Ref<View> instance;
};

class Control : public Common::WebViewDialog::Control {
public:
    STATES(State, None, Init, RequestCard, RequestDeck, AssetBundle, Term)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

protected:
    void OnCreate() override;

private:
    void Init_Init();
    void RequestCard_Init();
    void RequestDeck_Init();
    void AssetBundle_Init();
    void Term_Init();

    Engine::Ref<View> view;
    Engine::Ref<Common::WebViewDialog::View> web_view;
    Downloader::Bundles download_ab_data_list;
};

class Scene : public Common::WebViewDialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::AssetBundle::WebView
