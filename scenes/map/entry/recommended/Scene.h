#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/store/model/DeckData.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/map/entry/recommended/Argument.h"

namespace Ivra::Http::Card {
struct Deck;
struct SelectClearedDeckResponse;
}  // namespace Ivra::Http::Card

// The overlay "Map.Quest.Entry.RecommendTop": four ways to a ready-made party for the quest. It shows itself once the
// server has told which decks have won there.
namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop {

using DeckPtr = std::shared_ptr<Common::DeckData>;

class Model : public Common::Dialog::Model {
public:
    TransitionFrom source = TransitionFrom::QuestEntry;
    std::function<void(bool)> recommendClosed;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickRecommendDeck, onClickClearLogDeck, onClickOtherPlayerDeck, onClickAutoDeck;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnRecommend, btnClearLog, btnOtharClear, btnAutoEdit;
    DERIVED_RECORD(View, Common::Dialog::View, btnRecommend, btnClearLog, btnOtharClear, btnAutoEdit)

    static View* Create();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void RequestSelectClearDeck();
    void Show(const Http::Card::SelectClearedDeckResponse& answer);
    void SetDeck(const Http::Card::SelectClearedDeckResponse& answer);
    DeckPtr CreateDeck(const Http::Card::Deck* recorded) const;
    DeckPtr CreateOtherDeck(const Http::Card::Deck& recorded, int32_t deckNo) const;
    DeckPtr CreateDeckDataByCardId(const std::vector<int32_t>& baseIds) const;
    int32_t QuestId() const;
    void OnClickRecommendDeck() const;
    void OnClickClearLogDeck() const;
    void OnClickOtharPlayerDeck() const;
    void OnClickAutoDeck();
    // Back to where the player came from, at once or as soon as nothing lies above.
    void Leave();

    bool isAsked_ = false, isOnTop_ = false, isOver_ = false;
    DeckPtr clearDeck_, clearDeckMulti_;  // the player's own last winners
    DeckPtr recommendDeck_, recommendDeck2_;
    std::vector<DeckPtr> otherDeckList_;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop
