#pragma once

#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/deck/view/DeckView.h"

namespace Ivra {
struct UserProperty;
}

// The scene "Map.Quest.Multi.Room.Deck": the deck of a member of the room. The player's own he can change, and the
// others see that he does; the host of a room for experienced players can put others out.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Deck {

struct Argument : Engine::Boxed {
    Argument(int64_t userId, std::function<void()> callback) : userId(userId), callback(std::move(callback)) {}
    int64_t userId;                  // whose deck
    std::function<void()> callback;  // the dialog has gone
};

class Model : public Common::Dialog::Model {
public:
    int64_t userId = 0;
};

class View : public Common::Dialog::View {
public:
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;

    Engine::Ref<Engine::Transform> deckRoot;
    Engine::Ref<Engine::SceneObject> objBtnDeck;  // the buttons for the own deck
    Button btnDeckEditor, btnEquipChange, btnStamp, btnRecommendDeck, btnKick;
    DERIVED_RECORD(View, Common::Dialog::View, deckRoot, objBtnDeck, btnDeckEditor, btnEquipChange, btnStamp,
                   btnRecommendDeck, btnKick)

    std::function<void(const Common::DeckCardData& card)> onClickDeckCardIcon;

    static View* Create(const std::string& owner);
    void SetDeckEnable();
    // A deck that the player can't change. Whom it belongs to may.
    void SetAnotherPlayerDeck(std::shared_ptr<Common::DeckData> deck);
    // For a deck without buttons.
    void EndBelowDeck();

protected:
    void OnDestroy() override { Common::DeckView::ReplaceParent(false); }

private:
    void ShowDeck();

    Engine::Ref<Common::DeckView> deck_view;
    std::shared_ptr<Common::DeckData> deck_;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

protected:
    void OnFrame() override;

private:
    UserProperty* Player() const;  // nullptr when he has left
    // Tells the others what the player is doing, and his deck as it is now.
    void SyncPlayerDeckStatus(int32_t status);
    // Opens an editor; the others see that he is busy.
    void Edit(const char* scene, Engine::Value argument);
    void EndEdit();
    void OnClickKick();
    void OnKickConfirm();
    View& Shown() const { return *OwnView<View>(); }

    bool myDeck = false;
    bool isReady_ = false;  // he was when the dialog opened: he only looks at his deck
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Deck
