#include "scenes/fortune/Gang.h"

#include <array>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common::Fortunetelling {

using TextTable = ZLKIT::Text::Manager;

GangDefine::CorpsNo GangDefine::LotteryCorpsNo(int64_t userId) {
    switch (userId % 4) {
        case 0:
            return CorpsNo::FirstCorps;
        case 1:
            return CorpsNo::SecondCorps;
        case 2:
            return CorpsNo::ThirdCorps;
        default:
            return CorpsNo::FourCorps;
    }
}

Result::Fortune GangDefine::CreateGangResult(CorpsNo corps) {
    static const std::array<std::vector<int32_t>, 5> cards{
        {{}, {2021529, 2021531}, {2021530, 2021533}, {2021534}, {2021532}}};
    static constexpr std::array kNames{"", "first_corps", "second_corps", "third_corps", "four_corps"};
    const auto index = static_cast<size_t>(corps);
    const auto textOf = [index](const char* what) {
        return TextTable::GetText(std::string("fortunetelling_gang_") + what + "_" + kNames.at(index));
    };
    Result::Fortune fortune;
    fortune.ResultTitleText = TextTable::GetText("fortunetelling_gang_title");
    fortune.DetailTitleText = TextTable::GetText("fortunetelling_gang_detail_title");
    fortune.SameTypeTitleText = TextTable::GetText("fortunetelling_gang_same_corps");
    fortune.TypeNameText = textOf("name");
    fortune.TypeDetailText = textOf("detail");
    fortune.TweetText = textOf("tweet_text");
    fortune.TypeImagePath = "spr_result_gang_image_0" + std::to_string(index) + ".png";
    for (const int32_t id : cards.at(index)) {
        fortune.SameTypeCardDatas.push_back(Util::Context::data().GetCardDataByBaseId(id));
    }
    return fortune;
}

namespace Animation {

Control::Control() : ShowControl({"gang_animation_main.prefab", "bgm_battle_collabo_halfway063", "se_morrow"}) {}

void Control::OnClickDecision() {
    if (_animationState == AnimationState::Start) {
        if (!HasEnded(*view_->_animator)) return;
        _animationState = AnimationState::Main;
        StartRoutine(ShowBand());
    } else if (_animationState == AnimationState::Main) {
        if (!MainAnimator || !HasEnded(*MainAnimator)) return;
        _animationState = AnimationState::End;
        MainAnimator->gameObject->SetActive(false);
        view_->_animator->SetTrigger("anim_in_loop_black");
        OpenDialog();
    } else {
        OpenDialog();
    }
}

Engine::Routine Control::ShowBand() {
    constexpr float kCentreUpper = 350;
    Engine::TemplateAsset band;
    co_await LoadView("gang_animation_corps_0" + std::to_string(argument->type) + ".prefab", band);
    if (band) {
        Engine::SceneObject* shown = ZLKIT::GUI::Manager::Create(band, view_->transform);
        shown->transform->SetLocalPosition({0, kCentreUpper, 0});
        MainAnimator = shown->GetComponent<Engine::Animator>();
    }
    if (MainAnimator) {
        view_->_animator->SetTrigger("anim_band");
        co_return;
    }
    _animationState = AnimationState::End;
    OpenDialog();
}

Result::Fortune Control::Tell() const {
    return GangDefine::CreateGangResult(static_cast<GangDefine::CorpsNo>(argument->type));
}

}  // namespace Animation
}  // namespace Ivra::Scenes::Common::Fortunetelling

REGISTER_SCENE(Ivra::Scenes::Common::Fortunetelling::Animation)
