#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::CardNumDisp {

// A small number with one picture a digit, as lists show it by the hundred: a card's level, its luck. A label may stand
// before it.
class CardNumDisp : public Engine::Component {
public:
    MEMBER_ENUM(AlignType, _Left, _Center, _Right)

    // What is too large for the digits shows as their highest number. Colours are written "#RRGGBBAA".
    void setNum(int32_t n, std::string_view hexColor = {});
    void setNULL();    // only the label, and no room for digits
    void setLvOnly();  // only the label
    // A switched off number is dim. setNum switches it on.
    void setActive(bool flg);
    void setColor(float r, float g, float b, float a);

protected:
    std::array<Engine::SpriteAsset, 10> imageList;
    std::vector<Engine::Ref<Engine::Image>> imgObj;  // the ones, the tens and so on
    Engine::Ref<Engine::SceneObject> root;           // of the digits
    Engine::OptionalRef<Engine::SceneObject> sprEx;
    AlignType alignType = AlignType::_Center;

public:
    RECORD(CardNumDisp, imageList, imgObj, root, sprEx, alignType)

private:
    static constexpr float space = 7;  // after the thousands

    void Clear(size_t first);
    void ShowLabel();
    void Align(float width);

    bool isActive = true;
    Engine::Color deafultColor;
};

}  // namespace Ivra::Scenes::CardNumDisp
