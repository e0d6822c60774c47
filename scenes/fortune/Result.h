#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
class CardData;
}

// The overlay "Common.Fortunetelling.Result": what a fortune has said, and which characters share it. The water's
// fortune, "Common.Collabo.WaterDivination", looks the same.
namespace Ivra::Scenes::Common::Fortunetelling::Result {

struct Fortune {
    std::string ResultTitleText;
    std::string TypeNameText, TypeImagePath;
    std::string DetailTitleText, TypeDetailText;
    std::string SameTypeTitleText;
    std::vector<std::shared_ptr<CardData>> SameTypeCardDatas;
    std::string TweetText;
    std::function<void()> Closed;  // leads on from here; without it the dialog just closes
};

struct Argument : Engine::Boxed, Fortune {
    explicit Argument(Fortune fortune) : Fortune(std::move(fortune)) {}
};

class Model : public Dialog::Model {
public:
    Fortune fortune;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickTweet;

    static View* Create(const Fortune& fortune);

protected:
    Engine::Ref<Engine::Text> _typeNameTxt, _detailTitleTxt, _detailTxt, _sameTypeTitle;
    Engine::Ref<Engine::Image> _typeImage;
    std::vector<Engine::Ref<Engine::Transform>> _sameTypeCharaRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _tweetBtn;
    Engine::Ref<Engine::Text> _tweetButtonTxt;
    Engine::Ref<Engine::Image> _tweetButtonImage;

public:
    DERIVED_RECORD(View, Dialog::View, _typeNameTxt, _detailTitleTxt, _detailTxt, _sameTypeTitle, _typeImage,
                   _sameTypeCharaRoot, _tweetBtn, _tweetButtonTxt, _tweetButtonImage)

private:
    void Show(const Fortune& fortune);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override;

private:
    bool hasLeft_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Fortunetelling::Result
