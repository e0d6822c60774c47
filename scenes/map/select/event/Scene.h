#pragma once

#include "scenes/map/select/Scene.h"

// The overlay "Map.Quest.SelectEvent": the quests of one trial, below a header that presents it.
namespace Ivra::Scenes::Map::Quest::SelectEvent {

using Select::Model;
using Select::QuestBtnView;
using Select::Scene;

// What the header tells depends on the trial: its card, what its key opens, how long it still goes on.
struct TrailView : Select::TrialBossInfo {
    Engine::Ref<Engine::Button> button;  // the banner, which shows the card
    Engine::Ref<Engine::Image> bannerImage;
    Engine::Ref<Engine::Text> txtRemainingTime, txtLuck;
    Engine::Ref<Engine::SceneObject> objLuck, objTime, objKey;
    Engine::Ref<Engine::Image> keyImg;
    Engine::Ref<Engine::Text> keyNum;
    Engine::Ref<Engine::SceneObject> objStory;
    Engine::Ref<Engine::Button> buttonStory;
    DERIVED_RECORD(TrailView, Select::TrialBossInfo, button, bannerImage, txtRemainingTime, txtLuck, objLuck, objTime,
                   objKey, keyImg, keyNum, objStory, buttonStory)

    void Show(const Http::Event::EventInfo& trial, const Http::Event::EventBase& event);

private:
    void ShowCard(const Http::Event::EventBase& event);
    void ShowKey(int32_t itemId);
    void ShowStory(int32_t eventId);
};

class View : public Select::View {
public:
    TrailView trialView;
    DERIVED_RECORD(View, Select::View, trialView)

    static View* Create();
    void SetupQuestData(const Common::QuestSelect& quest_select);

private:
    void SetupTrailData(const Http::Event::EventInfo& trial);
};

class Control : public Select::Control {
public:
    void OnStart() override;
    void Setup() override;

protected:
    void EntryQuestSelect(QuestBtnView& button) override;

private:
    static void SayEmpty();
};

}  // namespace Ivra::Scenes::Map::Quest::SelectEvent
