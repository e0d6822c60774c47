#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Http::Gacha {
struct GachaTop;
struct Resource;
}  // namespace Ivra::Http::Gacha

namespace Ivra::Scenes::GachaList {

// A button that draws from a lottery: how often, and what that costs. Notes on the price take turns above it.
class DrawButton : public IVKT::Scene::UI::ButtonCommon {
public:
    // Numbers of the pictures in sprGachaBtn.
    static constexpr size_t RAINBOW_IVRA_IMAGE_IDX = 0, SILVER_IVRA_IMAGE_IDX = 1, TICKET_IMAGE_IDX = 2;

    Engine::Ref<Engine::Image> imgGachaBtn, imgItem;
    Engine::Ref<Engine::Text> txtNeed;
    Engine::Ref<Engine::SceneObject> objPrice;  // goes when the draw is free
    Engine::Ref<Engine::SceneObject> objInfo;
    Engine::Ref<Engine::Text> txtInfo;
    Engine::Ref<IVKT::Animation::EventReceiver> infoEvents;  // each event brings the next note
    Engine::Ref<Engine::Text> txtStep;
    std::vector<Engine::SpriteAsset> sprGachaBtn;
    DERIVED_RECORD(DrawButton, ButtonCommon, imgGachaBtn, imgItem, txtNeed, objPrice, objInfo, txtInfo, infoEvents,
                   txtStep, sprGachaBtn)

    // What one draw costs, or several at once. Without a price, or with one below 0, there is no button.
    void Show(const Http::Gacha::GachaTop& lottery, bool isSingle);
    void Hide() { gameObject->SetActive(false); }
    // Grey, and without effect.
    void SetMaskActive(bool isMasked) { EnableButton(!isMasked, isMasked); }

    static bool CanPay(const Http::Gacha::Resource& cost);

private:
    void ShowNotes(const std::vector<std::string>& notes);
};

// The draws that a lottery offers: one draw and several at once side by side, or whichever there is alone in the
// middle.
class DrawButtons : public Engine::Component {
public:
    std::function<void()> onClickGachaSingle, onClickGachaMulti;

    Engine::Ref<DrawButton> btnGachaSingle, btnGachaMulti, btnGachaSp;
    RECORD(DrawButtons, btnGachaSingle, btnGachaMulti, btnGachaSp)

    // Masked, all of them are grey.
    void SetupGachaButtons(const Http::Gacha::GachaTop& lottery, bool isMasked = false);

private:
    void Show(DrawButton& button, const Http::Gacha::GachaTop& lottery, bool isSingle, bool isMasked);
};

}  // namespace Ivra::Scenes::GachaList
