/*
 * Lays out the purchase question in the parts of a common dialog. Scene copies the Argument into
 * Model; Control builds View from that and lends it callbacks; View draws the offer and passes
 * clicks on. Control alone keeps the answer, and hands it to `closed` when it is destroyed.
 */
#pragma once

#include <memory>
#include <string>

#include "assets/sound/SoundPlayback.h"
#include "assets/sound/SoundResource.h"
#include "data/cards/ShopData.h"
#include "data/store/model/StampData.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Shop.ShopConfirm": what an offer holds and costs, before the player buys it. It buys nothing itself:
// `closed` gets 1 when he wants to, and 0 otherwise.
namespace Ivra::Scenes::Shop::ShopConfirm {

namespace Dialog = Common::Dialog;
using CatalogPtr = std::shared_ptr<const Common::CatalogData>;
using ItemPtr = std::shared_ptr<const Common::ShopItemData>;

struct Argument : Engine::Boxed {
    // Without an item, there is nothing to warn of.
    Argument(Dialog::Closed closed, CatalogPtr catalog, ItemPtr ShopItem)
        : closed(std::move(closed)), catalog(std::move(catalog)), ShopItem(std::move(ShopItem)) {}

    // May be empty; it is tested before the call.
    Dialog::Closed closed;
    // Must be set, as the view is filled from it without a test.
    CatalogPtr catalog;
    // May be null, as it is for the offers of CPShop; the buy button then closes with a yes at
    // once.
    ItemPtr ShopItem;
};

// Holds the argument's contents for as long as the dialog is open, since clicks on buy and detail
// still read them.
class Model : public Dialog::Model {
public:
    CatalogPtr Catalog;
    ItemPtr shopItem;
};

// One of the stamps in a pack; a long press plays its sound.
class PreviewStampView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> stampImage;
    Engine::Ref<Engine::SceneObject> soundImage;
    Engine::Ref<IVKT::Scene::UI::LongPressEvent> button;
    RECORD(PreviewStampView, stampImage, soundImage, button)

    void SetUp(const Common::StampData& stamp);

protected:
    void OnDestroy() override;

private:
    // Takes the name by value, because the routine goes on after its caller has returned.
    Engine::Routine PlaySe(std::string name);

    // Null until the first long press, then kept until OnDestroy disposes of it.
    std::shared_ptr<IVKT::Sound::SoundResource> soundResource;
    // The sound started last, kept so that it can be stopped by the next press or on destruction.
    IVKT::Sound::SoundPlaybackPtr playback;
};

class View : public Dialog::View {
public:
    // Empty while the dialog has no control, so code that calls them has to test them first.
    std::function<void()> onClickBuy, onClickCancel, onClickDetail, onClickLegal;

    Engine::Ref<Engine::Text> description, productBreakdownText;
    Engine::Ref<Engine::Image> bannerL, bannerS;
    Engine::Ref<Engine::Button> buttonBannerL, buttonBannerS;  // lead where buttonDetail does
    // Exactly one is shown: rootCostStore for offers sold for money, rootCostCP for the others.
    Engine::Ref<Engine::SceneObject> rootCostStore, rootCostCP;
    // The two CP prices always hold the same number; which of them is visible tells whether the
    // player has enough.
    Engine::Ref<Engine::Text> textCostStore, txtCostCPEnough, txtCostCPShortage, txtCPShortage;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonDetail, buttonLegal, buttonCancel, buttonBuy;
    Engine::Ref<Engine::Transform> detailImageRoot;
    Engine::Ref<Engine::SceneObject> stampLongPressAnnounce;
    // Copied under detailImageRoot once for each stamp that is known.
    Engine::TemplateOf<PreviewStampView> imageDetailPrefab;
    DERIVED_RECORD(View, Dialog::View, description, productBreakdownText, bannerL, bannerS, buttonBannerL,
                   buttonBannerS, rootCostStore, rootCostCP, textCostStore, txtCostCPEnough, txtCostCPShortage,
                   txtCPShortage, buttonDetail, buttonLegal, buttonCancel, buttonBuy, detailImageRoot,
                   stampLongPressAnnounce, imageDetailPrefab)

    using Dialog::View::Setup;
    // Calls one of the base's overloads of the same name, which this declaration would hide
    // without the using line above.
    void Setup();
    void SetupCatalog(const Common::CatalogData& catalog);

private:
    void ShowPrice(const Common::CatalogData& catalog);
    void ShowStamps(const Common::CatalogData& catalog);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void SetUIEnable(bool isEnabled);
    void OnClickBuy();
    // Closes with a yes.
    void Close();

    // Becomes 1 only in Close(), so every other way out counts as a no.
    int32_t ok_cancel = 0;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Shop::ShopConfirm
