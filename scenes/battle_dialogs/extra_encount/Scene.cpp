/*
 * Tells the player about an event met through the battle, with its name and banner. The scene
 * stores the argument in the Model, OnStart builds the view from its battle data, and
 * OnOverrideDestroy reports back through its callback. The argument must therefore be there before
 * OnStart and stay until the dialog goes.
 */
#include "scenes/battle_dialogs/extra_encount/Scene.h"

#include "api/master/Event.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle::ExtraEncount {

using TextTable = ZLKIT::Text::Manager;

void View::Setup() { Setup("", "", {}, Dialog::Size::Default, false, {}); }

void View::Show(const Scenes::Common::BattleData& battle) {
    const auto event = Util::Context::data().GetEventData(battle.extraEncountQuestId);
    // The event may be newer than this client's data.
    const std::string name = event ? event->master->event_name : TextTable::GetText("battle_extra_encount_unknown");
    confirm->SetText(TextTable::GetText("battle_extra_encount_confirm", {name}));
    // The picture's own size is known only after loading, and by then the view may be gone, hence
    // the test.
    Util::ImageResourceManager::LoadFromAB(battle.extraEncountBanner + ".png", image, [picture = image] {
        if (picture) picture->SetNativeSize();
    });
}

void Control::OnStart() {
    // Starting again keeps the view that already stands.
    if (view_) return;
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Battle/btl_popup_extraEncount");
    OwnView<View>()->Setup();
    OwnView<View>()->Show(*Own<Model>().argument->battleData);
}

void Control::OnOverrideDestroy() {
    // The callback may be empty; it gets 0 however the dialog was ended.
    if (const auto callback = Own<Model>().argument->callback) callback(0);
    DestroyView();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().argument = std::move(argument);
}

}  // namespace Ivra::Scenes::Battle::ExtraEncount

REGISTER_COMPONENT(Ivra::Scenes::Battle::ExtraEncount::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_extraEncount", Ivra::Scenes::Battle::ExtraEncount::View)
REGISTER_SCENE(Ivra::Scenes::Battle::ExtraEncount)
