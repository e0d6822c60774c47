#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "data/store/model/DeckData.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "widgets/InfoScrollView.h"
#include "widgets/PageMarks.h"
#include "widgets/ScrollFixed.h"

namespace Ivra::Scenes::Common {

class DeckDetailView;

// The player's party, as all screens show it: the strength of a deck, its leader's ability, its equipment, and its
// twelve cards. It comes as one page for one deck, or as a list of three pages that go round through all decks.
//
// The list is made once and borrowed by one screen after the other; a screen hands it back with ReplaceParent:
//
//   DeckView::ViewDeckList(deckRoot, onCard, nullptr, nullptr, onDeckChosen, nullptr, [](DeckView* list) { ... },
//   true);
//
// To swipe the player's own decks chooses the deck for the whole client.
class DeckView : public Engine::Component {
public:
    static constexpr int32_t DeckDetailObjectNum = 3;
    static constexpr int32_t INIT_DECK_VIEW_IDX = 1;

    using CardEvent = std::function<void(const DeckCardData&)>;
    using DeckEvent = std::function<void(const std::shared_ptr<DeckData>&)>;
    using Decks = std::vector<std::shared_ptr<DeckData>>;
    using Pages = std::vector<Engine::Ref<DeckDetailView>>;

    struct DeckInfo {
        Engine::Ref<InfoScrollView> txtDeckLs;  // what the leader's ability is called
        Engine::Ref<Engine::SceneObject> objDeckHp;
        Engine::Ref<Engine::Text> txtDeckHp;
        RECORD(DeckInfo, txtDeckLs, objDeckHp, txtDeckHp)
    };

    // Only the list has these.
    Engine::OptionalRef<ZLKIT::GUI::ReuseScroll> deckListReuseScroll;
    Engine::OptionalRef<ScrollFixed> deckListFixedScrollRect;
    Engine::OptionalRef<SlideCircle> slideCircle;
    Engine::OptionalRef<Engine::Animator> animAllowL, animAllowR;

    DeckInfo deckInfo;
    Engine::Ref<Engine::SceneObject> leaderAbilityActiveRoot, leaderAbilityDeactiveRoot, leaderAbilityDeactiveIcon;
    Engine::Ref<Engine::SceneObject> equipIconRoot, equipIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> equipButton;
    Engine::Ref<Engine::Image> equipImage, equipImageMask;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnLeaderAbilityDetail;
    RECORD(DeckView, deckListReuseScroll, deckListFixedScrollRect, slideCircle, animAllowL, animAllowR, deckInfo,
           leaderAbilityActiveRoot, leaderAbilityDeactiveRoot, leaderAbilityDeactiveIcon, equipIconRoot, equipIcon,
           equipButton, equipImage, equipImageMask, btnLeaderAbilityDetail)

    // The view of a single deck.
    static DeckView* ViewDeck(Engine::Transform* parent, CardEvent press, CardEvent longPress,
                              std::function<void()> ready, bool showsEquipment);
    // Without a parent the list is made and stays hidden.
    static DeckView* ViewDeckList(Engine::Transform* parent, CardEvent press, CardEvent longPress,
                                  std::function<void()> scrollUpdate, DeckEvent pageFix,
                                  std::function<void()> scrollStop, std::function<void(DeckView*)> ready,
                                  bool showsEquipment);
    static DeckView* GetInstance() { return view_list; }
    // Takes the single view out of the way of another screen's, and puts it back.
    static DeckView* EvacuateDeckView();
    static void RestoreDeckView(DeckView* evacuated);
    static void Clear();
    static void CloseDeckList() { Clear(); }
    static void disableObj();
    static void ReplaceParent(bool deletesAddedParts);
    static int32_t ConvToViewIndex(int32_t index);

    const Pages& DeckDetailDictionary() const { return deckDetailDictionary; }
    DeckDetailView* ViewDeckDetail() const { return viewDeckDetail; }

    // After a change; without a deck, the selected one is shown.
    void updateDeckView(const DeckData* deck);
    // Pages through these decks instead of the player's own.
    void switchDeckViewList(std::optional<Decks> decks);
    void switchBlankView(bool status);
    void changeDeckParamType(int32_t paramType);
    Engine::SceneObject* GetObjectDeckCard(size_t slot) const;
    void SetDeckScrollEnable(bool isOn);

private:
    void InitDeck(CardEvent press, CardEvent longPress, std::function<void()> ready, bool showsEquipment);
    void InitDeckList(std::function<void(DeckView*)> ready, bool showsEquipment);
    Engine::Routine CreatePages();
    // Whoever hides the list while its pages are made stops that for good.
    bool IsUnfinished() const;
    DeckDetailView* CreatePage(int32_t deckNo, std::function<void()> ready);
    void BindButtons();

    int32_t DeckNoOf(int32_t index) const;
    std::shared_ptr<DeckData> ListedDeck(int32_t deckNo) const;
    DeckDetailView* PageOf(int32_t index) const;
    void OnReuseScrollUpdateItem(int32_t index, Engine::SceneObject& item);
    void OnFixScrollRectStopped(int32_t index);
    void OnScrollStop(int32_t index);

    void ShowPage(DeckDetailView* page);
    void ShowInfo();
    void ShowLeaderAbility(DeckDetailView& page);
    void SetEquipIcon();
    void ShowArrows(bool isShown);
    void OnClickLeaderAbility();
    void OnClickEquip();

    static inline Engine::Ref<DeckView> view, view_list;

    int32_t selectDeckNo = 0;  // that of the page that was chosen last
    Decks use_deck_data_list;
    bool is_extra_deck_list = false;
    Engine::Ref<DeckDetailView> viewDeckDetail;
    Pages deckDetailDictionary;  // empty in the single view
    CardEvent pressEvent, longPressEvent;
    std::function<void()> ScrollUpdateEvent, ScrollStopEvent;
    DeckEvent ScrollPageFixEvent;
    std::function<void(DeckView*)> ready_;  // who borrowed the list last, until its pages are there
    Engine::RoutineHandle pageMaking_;
    int32_t viewIdx = INIT_DECK_VIEW_IDX;  // any whole number: the strip goes round
    int32_t IdxZeroDeckNo = 0;
};

}  // namespace Ivra::Scenes::Common
