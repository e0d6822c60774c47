#pragma once

#include <memory>

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

class CharaData;

// A card as a small tile: its face, its letter in a frame, its rarity and its skill.
class CharaIconView : public Engine::Component {
public:
    // A tile without a card, below a slot for it.
    static CharaIconView* Create(Engine::Transform* parent);

    void SetCharaData(const std::shared_ptr<CharaData>& chara);  // nullptr leaves the tile empty

protected:
    Engine::Ref<Engine::Image> iconChara;
    Engine::Ref<Engine::Image> imgKanaBg;
    Engine::Ref<Engine::Text> txtKana;
    Engine::Ref<Engine::Image> imgSkill;
    Engine::Ref<Engine::Image> rarityImage;

public:
    RECORD(CharaIconView, iconChara, imgKanaBg, txtKana, imgSkill, rarityImage)
};

}  // namespace Ivra::Scenes::Common
