#include "scenes/result/rank_up/Scene.h"

#include "api/result/Result.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Result::Exp::LvUp {

using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_LVup",
        [](View& view) {
            view.Setup(TextTable::GetText("battle_result_exp_levelup"), "", nullptr, Common::Dialog::Size::Default,
                       false, Common::Dialog::Buttons());
            SetupButton(*view.closeBtn, "common_close", view.onClick);
        },
        "LevelUp");
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    SePlayer::Play(Sound::SIM::SE_PLAYER_LEVELUP);
    View& view = *OwnView<View>();
    view.onClick = [this] { OnClickClose(); };
    const int32_t rank = repository->selectedBattleData->UserLvUp->after_level;
    view.txtLv->SetText(std::to_string(rank));
    repository->UserLevelTierRepository().SetEmblemSprite(rank, view.imgLv);
    const auto& stamina = repository->user->ap_info;
    view.txtLvUp->SetText(stamina && stamina->is_ap_max_up
                              ? TextTable::GetText("battle_result_lvup_stm", {stamina->ap_max})
                              : TextTable::GetText("battle_result_lvup_no_stm"));
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().callback) callback();
    DestroyView();
}

}  // namespace Ivra::Scenes::Result::Exp::LvUp

REGISTER_COMPONENT(Ivra::Scenes::Result::Exp::LvUp::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_LVup", Ivra::Scenes::Result::Exp::LvUp::View)
REGISTER_SCENE(Ivra::Scenes::Result::Exp::LvUp)
