#pragma once

#include <cstdint>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
struct AdventureData;
}

namespace Ivra::Scenes::Map {

// The player's piece on the map. On an adventure a label tells how much more often its boss comes, thanks to the
// figures of the deck.
class PlayerPiece : public Engine::Component {
public:
    MEMBER_ENUM(InfoBonusSize, nomal, small)  // the animations' names, too

    Engine::Ref<Engine::RawImage> playerImage;
    Engine::Ref<Engine::SceneObject> bonusRoot;
    Engine::Ref<Engine::Text> bonusText;
    Engine::Ref<Engine::Animator> animPlayerCircle;
    RECORD(PlayerPiece, playerImage, bonusRoot, bonusText, animPlayerCircle)

    void SetPlayerIconImage(const std::string& iconPath);
    void SetBossRateInfo();
    void SetSize(InfoBonusSize size);
    static bool IsNotCleardLastQuest(const Common::AdventureData* adventure);

private:
    std::string lastIconImagePath;
};

}  // namespace Ivra::Scenes::Map
