#pragma once

#include <functional>

#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/deck/view/DeckView.h"
#include "scenes/growth/CardStatus.h"
#include "scenes/growth/CharaStage.h"
#include "widgets/CharaAuraView.h"

// The scene "BringUp", the tab of growth: the player's decks, and at large the card of the shown deck that was tapped
// last. From here the ways lead to that card's growth, to the deck editor and to the list of all cards. Whoever was
// sent to a card's growth finds it open; see scenes/growth/Arguments.h.
namespace Ivra::Scenes::BringUp {

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<CharaStage> stage;
    Engine::Ref<Engine::Transform> charaAuraPos;
    Engine::Ref<CardStatus> status;
    Engine::Ref<Engine::SceneObject> emptyHint;  // in its place while the deck is empty
    Engine::Ref<Engine::Button> btnCharaImg;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBringUp, btnDeckEdit, btnCharaList, btnStamp, btnChangeEquip;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnHelp, btnQR;
    Engine::Ref<Engine::Transform> deckRoot;
    // The deck's equipment.
    Engine::Ref<Engine::SceneObject> equipRoot, maskEquipDisable;
    Engine::Ref<Engine::Button> btnEquip;
    Engine::Ref<Engine::Image> equipImage, equipTypeIcon;
    Engine::Ref<Engine::Text> equipEnergy;
    std::vector<Engine::Ref<Engine::SceneObject>> invincibleList;  // hidden while the editor or the list lies above
    RECORD(View, stage, charaAuraPos, status, emptyHint, btnCharaImg, btnBringUp, btnDeckEdit, btnCharaList, btnStamp,
           btnChangeEquip, btnHelp, btnQR, deckRoot, equipRoot, maskEquipDisable, btnEquip, equipImage, equipTypeIcon,
           equipEnergy, invincibleList)

    static View* Create();
    // `ready` comes once the character is there. Without a card, a hint tells how to fill the deck.
    void SetCharacterView(std::shared_ptr<Common::CardData> card, std::function<void()> ready);
    void SetEquipView(const Common::DeckData* deck);
    static void deckDisp(bool isActive);

private:
    static inline Engine::Ref<View> instance;
    Engine::Ref<Battle::CharaAuraView> charaAura;
    int32_t shownNumber_ = 0;  // of the card in the status
};

class Control : public IVKT::Scene::ControlBase {
public:
    void OnInit();
    void OnStart();
    void StartControl();
    void StopControl();
    void OnOverrideDestroy();
    void OnClickHome();

    // The text of a deck's QR code.
    static std::string DeckText(const Common::DeckData& deck);

private:
    using CardPtr = std::shared_ptr<Common::CardData>;

    std::shared_ptr<Common::DeckData> Deck() const;
    CardPtr GetSelectCardData() const;
    void Setup();
    void UpdateDeckView();
    void UpdateCardinfo();
    void SetButtonStatus(bool isOn);
    void OnClickBringUp();
    void OnClickDeckEdit();
    void OnClickCharList();
    void OnClickHelp();
    void OnClickQR();
    void ShowCharaDetail(const CardPtr& card);
    void OnClickDeckIcon(const Common::DeckCardData& tapped);
    void OnLongClickDeckIcon(const Common::DeckCardData& tapped);
    void OnDeckScrollStop();

    Engine::Ref<View> view_;
    size_t selectDeckIndex = 0;
    bool isReady_ = false;  // taps count
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override { control_->OnInit(); }
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override { control_->OnClickHome(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }
};

}  // namespace Ivra::Scenes::BringUp
