/*
 * Draws a number with one image a digit, filled from the ones upwards and laid out from right to
 * left. setNum limits the value, fills the images, clears the rest, aligns and then colours them,
 * while setNULL and setLvOnly clear all digits.
 */
#include "widgets/CardNumDisp.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::CardNumDisp {

namespace {

constexpr size_t kThousands = 3;

}  // namespace

void CardNumDisp::setNum(int32_t n, std::string_view hexColor) {
    ShowLabel();
    root->SetActive(true);
    int64_t limit = 1;
    // Three images give a limit of 1000, so 1500 shows as 999, and a negative number as 0.
    for (size_t i = 0; i < imgObj.size(); ++i) limit *= 10;
    auto num = std::clamp<int64_t>(n, 0, limit - 1);

    float width = 0;
    size_t digits = 0;
    // Runs at least once, so that 0 shows as a digit.
    do {
        Engine::Image& image = *imgObj[digits];
        image.SetEnabled(true);
        image.SetSprite(imageList[num % 10]);
        image.SetNativeSize();
        width += image.transform->Size().x + (digits == kThousands ? space : 0);
        num /= 10;
        ++digits;
    } while (num > 0);
    // Has to come before Align, which stops at the first image that is switched off.
    Clear(digits);
    Align(width);

    Engine::Color color;
    Engine::Color::Parse(hexColor, color);
    // Stored first, as setActive paints with it.
    deafultColor = color;
    setActive(true);
}

void CardNumDisp::Align(float width) {
    // Two digits, each 10 wide, make a width of 20: the ones then stand at 10 for _Left, 0 for
    // _Center and -10 for _Right.
    float x = -imgObj[0]->transform->Size().x;
    if (alignType == AlignType::_Left) x += width;
    if (alignType == AlignType::_Center) x += width / 2;
    for (size_t i = 0; i < imgObj.size() && imgObj[i]->IsEnabled(); ++i) {
        if (i == kThousands) x -= space;
        imgObj[i]->transform->SetAnchoredPosition({x, 0});
        x -= imgObj[i]->transform->Size().x;
    }
}

void CardNumDisp::Clear(size_t first) {
    for (size_t i = first; i < imgObj.size(); ++i) {
        imgObj[i]->SetSprite(nullptr);
        imgObj[i]->SetEnabled(false);
    }
}

void CardNumDisp::ShowLabel() {
    if (sprEx) sprEx->SetActive(true);
}

void CardNumDisp::setNULL() {
    Clear(0);
    root->SetActive(false);
    ShowLabel();
}

void CardNumDisp::setLvOnly() {
    root->SetActive(true);
    Clear(0);
    ShowLabel();
}

void CardNumDisp::setActive(bool flg) {
    isActive = flg;
    setColor(deafultColor.r, deafultColor.g, deafultColor.b, deafultColor.a);
}

void CardNumDisp::setColor(float r, float g, float b, float a) {
    constexpr Engine::Color kGrey{0.5f, 0.5f, 0.5f, 1};
    // A dim number has half the colour but full alpha.
    const Engine::Color color = isActive ? Engine::Color{r, g, b, a} : Engine::Color{r / 2, g / 2, b / 2, 1};
    for (const auto& image : imgObj) image->SetColor(color);
    if (auto* label = sprEx ? sprEx->GetComponent<Engine::Image>() : nullptr) {
        label->SetColor(isActive ? Engine::Color{} : kGrey);
    }
}

}  // namespace Ivra::Scenes::CardNumDisp

REGISTER_COMPONENT(Ivra::Scenes::CardNumDisp::CardNumDisp)
