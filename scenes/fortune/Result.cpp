#include "scenes/fortune/Result.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/TweetPost.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common::Fortunetelling::Result {

using Util::ImageResourceManager;

View* View::Create(const Fortune& fortune) {
    return CreateReady<View>("Prefabs/Result/result_fortunetelling", [&fortune](View& view) { view.Show(fortune); });
}

void View::Show(const Fortune& fortune) {
    Setup(fortune.ResultTitleText, "", nullptr, Dialog::Size::Default, false, true, Dialog::Buttons());
    _typeNameTxt->SetText(fortune.TypeNameText);
    ImageResourceManager::LoadFromAB(fortune.TypeImagePath, _typeImage);
    _detailTitleTxt->SetText(fortune.DetailTitleText);
    _detailTxt->SetText(fortune.TypeDetailText);
    _sameTypeTitle->SetText(fortune.SameTypeTitleText);
    for (size_t i = 0; i < _sameTypeCharaRoot.size(); ++i) {
        const bool isShown = i < fortune.SameTypeCardDatas.size() && fortune.SameTypeCardDatas[i];
        _sameTypeCharaRoot[i]->gameObject->SetActive(isShown);
        if (!isShown) continue;
        CharaIconView* icon =
            CharaIconView::Create(_sameTypeCharaRoot[i], "Fortunetelling", CharaIconView::DisplayType::DISPLAY_TYPE_A);
        icon->SetCardData(fortune.SameTypeCardDatas[i]);
        icon->SetIconCharaRaycastTarget(false);
    }
    _tweetButtonTxt->SetText(ZLKIT::Text::Manager::GetText("fortune_tweet"));
    ImageResourceManager::LoadFromAB("spr_result_icon_twitter_01.png", _tweetButtonImage);
    _tweetBtn->onClick = [this] {
        if (const auto click = onClickTweet) click();
    };
}

void Control::OnStart() {
    if (!view_) view_ = View::Create(Own<Model>().fortune);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    if (view_) OwnView<View>()->onClickTweet = [text = Own<Model>().fortune.TweetText] { TweetPost::Post(text); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    if (view_) OwnView<View>()->onClickTweet = nullptr;
}

void Control::OnClickClose() {
    const auto& leadOn = Own<Model>().fortune.Closed;
    if (!leadOn) return Dialog::Control::OnClickClose();
    if (!std::exchange(hasLeft_, true)) leadOn();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().fortune = *argument;
}

}  // namespace Ivra::Scenes::Common::Fortunetelling::Result

REGISTER_COMPONENT(Ivra::Scenes::Common::Fortunetelling::Result::View)
VIEW_TEMPLATE("Prefabs/Result/result_fortunetelling", Ivra::Scenes::Common::Fortunetelling::Result::View)
REGISTER_SCENE(Ivra::Scenes::Common::Fortunetelling::Result)
