#pragma once

#include <memory>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
struct AmuletData;
class CardData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Result::Amulet {

// An amulet as all screens around it show it: its picture, and the ability that it lends.
class AmuletView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> iconImg;
    Engine::Ref<Engine::Text> nameTxt, detailTxt;
    Engine::OptionalRef<Engine::SceneObject> objNoneTxt;  // stands in an amulet's place
    RECORD(AmuletView, iconImg, nameTxt, detailTxt, objNoneTxt)

    // nullptr for none.
    void Show(const Common::AmuletData* amulet);
};

// Who wears the amulets: the leader of the selected deck, as he is now. nullptr when its place is empty.
std::shared_ptr<Common::CardData> Leader();
// What he wears; nullptr for nothing.
std::shared_ptr<Common::AmuletData> WornAmulet();

}  // namespace Ivra::Scenes::Result::Amulet
