/*
 * Shows the dialog that confirms giving up a battle. Control builds the view at its first start,
 * lists the drops in it, and connects the buttons only between StartControl and StopControl. A
 * confirmed retreat first stores a result in the repository, then goes through
 * BattleDialog::Retire, whose callback leaves the scene.
 */
#include "scenes/battle_dialogs/retire/Scene.h"

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Room.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/battle_dialogs/BattleDialog.h"

namespace Ivra::Scenes::Battle::Retire {

namespace {

// Takes a snapshot of the running battle. A player counts as alive here as long as he is
// connected; nothing else about him is looked at.
std::shared_ptr<Scenes::Common::ResultData> LostResult(const Util::IDataRepository& store) {
    auto result = std::make_shared<Scenes::Common::ResultData>();
    result->questId = store.selectedBattleData->questData->master->quest_id;
    result->deckNo = store.selectedDeckNo();
    result->isMulti = Game().IsMultiplay();
    for (const Player* player : Party().Players()) {
        if (!player->IsDisconnected) result->alive_user_ids.push_back(player->userId);
    }
    result->room_id = Room::Id();
    result->isSyncLost = Game().AllPlayerSyncLost;
    return result;
}

}  // namespace

void View::Setup() { Setup("", "", {}, Dialog::Size::Default, true, {}); }

void Control::OnStart() {
    // A second start keeps the view that is already there, with its list of drops.
    if (view_) return;
    view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_popup_retire");
    View& view = *OwnView<View>();
    DropItems::Show(DropItems::Current(true), *view.scroll, *view.noItemObj);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->btnClose->onClick = [this] { OnClickClose(); };
    OwnView<View>()->btnRetire->onClick = [this] { OnClickRetire(); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    OwnView<View>()->btnClose->onClick = nullptr;
    OwnView<View>()->btnRetire->onClick = nullptr;
}

void Control::OnClickClose() { OnClosed(0); }

void Control::OnClickRetire() {
    // After a win the tap does nothing, so a lost result can't replace that of the victory.
    if (Game().IsWin) return;
    // Stored before the request, so that the result is in place whenever the callback runs.
    repository->resultBattleData = LostResult(*repository);
    // The control may be gone by the time the callback runs, hence the checked reference instead
    // of a bare this.
    BattleDialog::Retire(Game().IsMultiplay(), [self = Engine::Ref<Control>(this)] {
        if (self) BattleDialog::Leave(*self->scene_);
    });
}

}  // namespace Ivra::Scenes::Battle::Retire

REGISTER_COMPONENT(Ivra::Scenes::Battle::Retire::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_retire", Ivra::Scenes::Battle::Retire::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Retire)
