#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/cards/MapElement.h"
#include "framework/core/state/Mode.h"
#include "scenes/map/productions/InfoPanel.h"

// Panels that congratulate the player. Each goes with a tap and then calls back.

namespace Ivra::Scenes::Map::Story {

// A story area is cleared.
class StoryClearProductionView : public Engine::Component {
public:
    using Done = std::function<void()>;
    STATES(State, ClearInfo, Wait, End)

    InfoPanel InfoDispObj;
    RECORD(StoryClearProductionView, InfoDispObj)

    static StoryClearProductionView* Create();
    static StoryClearProductionView* GetInstance() { return instance; }
    static void Close();

    void dispOpenStage(Done close, const std::string& title);
    void OnClickInfo();

protected:
    virtual void Setup();
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }
    void OnDestroy() override;

private:
    void ClearInfo_Init();
    void ClearInfo_Proc();
    void ClearInfo_Term();
    void End_Init() { Close(); }

    static inline Engine::Ref<StoryClearProductionView> instance;
    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Done onInfoClose;
    BackKeyTap backKey;
};

}  // namespace Ivra::Scenes::Map::Story

namespace Ivra::Scenes::Map::EventClear {

// A tower or an adventure is cleared.
class View : public Engine::Component {
public:
    using Done = std::function<void()>;
    STATES(State, ClearInfo, Wait, End)

    InfoPanel InfoDispObj;
    Engine::Ref<Engine::Text> SubTitle;
    Engine::Ref<Engine::Canvas> canvas;
    RECORD(View, InfoDispObj, SubTitle, canvas)

    static View* Create();
    static View* GetInstance() { return instance; }
    static void Close();

    void dispStageClear(const std::string& eventName, Done close, MapElement element);
    void OnClickInfo();

protected:
    virtual void Setup();
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    void End_Init() { Close(); }

    static inline Engine::Ref<View> instance;
    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Done onInfoClose;
};

}  // namespace Ivra::Scenes::Map::EventClear
