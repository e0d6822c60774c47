#include "scenes/result/chara/Scene.h"

#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/detail/Argument.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Result::Reward::Chara {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_charaget",
        [](View& view) {
            view.Setup(ZLKIT::Text::Manager::GetText("battle_result_reward_chara"), "", nullptr,
                       Common::Dialog::Size::Default, false, {});
            SetupButton(*view.closeBtn, "common_next", view.onClickClose);
        },
        "CharaGet");
}

void View::SetChara(const std::shared_ptr<Common::CardData>& card) {
    txtChara->SetText(card->master()->name);
    kanaframe->SetKana(card, false);
    for (size_t i = 0; i < rarityImgs.size(); ++i) {
        rarityImgs[i]->SetActive(static_cast<int32_t>(i) < card->master()->rarity);
    }
    Common::Bone2DModel::ShowIn(*this, charaPos, card->baseId());
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->SetChara(Own<Model>().card);
    SePlayer::Play(Sound::SIM::GET_ITEM);
}

void Control::OnClickClose() {
    if (!std::exchange(isClicked, true)) ShowCharaDetail();
}

void Control::ShowCharaDetail() {
    Common::Charadetail::Options options{.card = Own<Model>().card, .luckAnimDisp = true, .enableInfoButton = true};
    options.closed = [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->Common::Dialog::Control::OnClickClose();
    };
    ZLKIT::Scene::Manager::AddScene("Common.Charadetail",
                                    std::make_shared<Common::Charadetail::Argument>(std::move(options)));
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().callback) callback(Own<Model>().index);
    DestroyView();
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    Own<Model>().card = argument->card;
    Own<Model>().index = argument->index;
    Own<Model>().callback = argument->callback;
}

}  // namespace Ivra::Scenes::Result::Reward::Chara

REGISTER_COMPONENT(Ivra::Scenes::Result::Reward::Chara::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_charaget", Ivra::Scenes::Result::Reward::Chara::View)
REGISTER_SCENE(Ivra::Scenes::Result::Reward::Chara)
