#pragma once

#include <functional>
#include <string>
#include <utility>

#include "scenes/common/dialog/Scene.h"

// The scene "MiniGame.Info": what today's small game is about, and what it costs. Whoever opens it starts the game
// after the player has agreed to pay.
namespace Ivra::Scenes::MiniGame::Info {

namespace Dialog = Common::Dialog;

enum GameType : int32_t { Hundred = 1, WordMaking = 2 };

struct Entry {
    int32_t gameType = 0;
    int32_t itemId = 0;
    int32_t itemNum = 0;  // how many the player has
    std::string gameName;
    std::function<void()> onAcceptGame;  // once the dialog has gone
};

struct Argument : Engine::Boxed, Entry {
    explicit Argument(Entry entry) : Entry(std::move(entry)) {}
};

class Model : public Dialog::Model {
public:
    Entry entry;
    std::string ItemName;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnStart;
    Engine::Ref<Engine::Text> txtItemNum;
    Engine::Ref<Engine::Image> imgItem;
    Engine::Ref<Engine::Text> imgButtonShortage;
    DERIVED_RECORD(View, Dialog::View, btnStart, txtItemNum, imgItem, imgButtonShortage)

    // `shortage` says how to get one, for those who have none.
    void SetItem(int32_t itemId, int32_t count, const std::string& shortage);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;

protected:
    void OnFrame() override;

private:
    std::string GetText(const std::string& key) const;
    void OnClickStart();
    Engine::Routine AskForItem();

    Engine::RoutineHandle question_;
    bool isEntried = false;  // the player has agreed
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::MiniGame::Info
