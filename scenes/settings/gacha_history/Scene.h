#pragma once

#include <array>

#include "api/gacha/GachaCalls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/settings/gacha_history/Argument.h"

// The overlay "Setting.GachaHistory": what the player has drawn from a lottery, or from all.
namespace Ivra::Scenes::Setting::GachaHistory {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    int32_t gachaGroupID = 0;
};

class ItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtTime, txtGachaName, txtCharaName;
    Engine::Ref<Engine::Image> imgZavuveri;  // the letter's mark, by rarity
    Engine::Ref<Engine::SceneObject> starObj;
    std::vector<Engine::Ref<Engine::Image>> imgStar;
    RECORD(ItemView, txtTime, txtGachaName, txtCharaName, imgZavuveri, starObj, imgStar)

    void Setup(const Http::Gacha::GachaHistoryItem& prize);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> panel;
    Engine::Ref<Engine::Text> txtNone;
    Engine::TemplateOf<ItemView> item;
    DERIVED_RECORD(View, Dialog::View, panel, txtNone, item)
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument, Dialog::Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
    using Dialog::Scene::ReceiveArgument;  // from the menu: all lotteries
};

}  // namespace Ivra::Scenes::Setting::GachaHistory
