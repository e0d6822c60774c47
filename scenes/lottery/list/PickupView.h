#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "widgets/KanaFramePart.h"

namespace Ivra::Http::Gacha {
struct GachaTop;
struct PickUp;
}  // namespace Ivra::Http::Gacha
namespace Ivra::Scenes::Common {
class Bone2DModel;
class CardData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::GachaList {

// Whom a lottery's page puts in front: its characters one after the other, or its banner until the player, or seven
// seconds, lead to them.
class PickupView : public Engine::Component {
public:
    static constexpr float PICKUP_DISP_TIME = 7;

    // One of the characters, small.
    struct PickupCharaImg {
        Engine::Ref<Engine::Image> imgChara;
        Engine::Ref<Engine::Button> button;
        Engine::Ref<Engine::SceneObject> imgHightlight;
        RECORD(PickupCharaImg, imgChara, button, imgHightlight)
    };
    using CardPtr = std::shared_ptr<Common::CardData>;

    std::function<void(const CardPtr&)> onClickPickupChara;

    Engine::Ref<Engine::Image> mainBannerImg;
    Engine::Ref<Engine::Button> btnPickupBanner;
    Engine::Ref<Engine::SceneObject> pickupBannerHighlight;
    std::vector<PickupCharaImg> pickupChara;
    Engine::Ref<Engine::SceneObject> charaRoot;     // all that is shown of one character
    Engine::Ref<Engine::Transform> imgSelectChara;  // the figure stands there,
    Engine::Ref<Engine::Image> imgBase;             // on this
    Engine::Ref<Engine::Animator> animatorChara;
    Engine::Ref<Engine::Image> imgRarity, imgRace, imgPickupTag;
    Engine::Ref<Engine::SceneObject> imgEvolved;
    Engine::Ref<Engine::Text> txtCharaName, txtSelectCharaDesc, cvText;
    Engine::Ref<Engine::SceneObject> objSelectCharaDesc, cvObj;
    Engine::Ref<Common::KanaFramePart> kanaframe;
    Engine::Ref<Engine::Button> btnPickupChara;
    RECORD(PickupView, mainBannerImg, btnPickupBanner, pickupBannerHighlight, pickupChara, charaRoot, imgSelectChara,
           imgBase, animatorChara, imgRarity, imgRace, imgPickupTag, imgEvolved, txtCharaName, txtSelectCharaDesc,
           cvText, objSelectCharaDesc, cvObj, kanaframe, btnPickupChara)

    void SetupPickup(const Http::Gacha::GachaTop& lottery);
    // Hidden, it doesn't turn the page either.
    void PickupDisp(bool isDisp);
    // False while a character's pictures are on their way.
    bool CharaModelLoadEnd() const { return charaModelLoadEnd_; }

    // For each frame in which nothing lies above the page: shows the next character when it is time.
    void Rotate();

    static std::string GetBannerPath(int32_t bannerId, const char* variant = "");
    // What showing a character needs, in all forms.
    static void AddFiles(const Common::CardData& card, std::vector<std::string>& names);

protected:
    void OnCreate() override;

private:
    static constexpr int32_t kBanner = -1;

    void OnClickPickupIcon(int32_t index);
    void OnClickPickupBanner();
    // A character, or the banner.
    void Select(int32_t index);
    void SetCharacterView();
    void SetCardStatus();
    void ShowDescription();
    void SetCharaVoiceName();
    void ViewChara(const CardPtr& card);

    std::vector<std::shared_ptr<Http::Gacha::PickUp>> pickupCards;
    CardPtr selectedChara;
    Engine::Ref<Common::Bone2DModel> bone2DModel;
    int32_t nowCharaIndex = 0;
    float changeCharaTime = PICKUP_DISP_TIME;
    bool charaModelLoadEnd_ = true;
    bool isDisp_ = true;
};

}  // namespace Ivra::Scenes::GachaList
