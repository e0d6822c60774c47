#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "api/quest/Quest.h"
#include "data/cards/MapElement.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "framework/ui/widgets/EventReceiver.h"

// An area of the world that has been folded anew: as it was and as it is now, and a title that tells of it.
namespace Ivra::Scenes::Map::StageEvolve {

struct EvolveParam {
    MapElement element = MapElement::None;
    int32_t stageID = 0;  // the area
    int32_t stageLevel = 0;
};

class View : public Engine::Component {
public:
    using Done = std::function<void()>;
    STATES(State, None, LoadAreaObject, InfoWait, Wait)

    Engine::Ref<Engine::Animator> anim;
    Engine::Ref<Engine::Text> txt00, txt01, txt02;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::SceneObject> rootA, rootB;  // the area as it is now, and as it was
    RECORD(View, anim, txt00, txt01, txt02, eventReceiver, rootA, rootB)

    static View* Create();
    static View* GetInstance() { return instance; }
    static void Destroy();

    // Calls back when the title is due.
    void AnimeOpenArea(const Http::Quest::Area& area, Done callback);
    // Calls back when all is over and the view has gone.
    void AnimeEvolveAreaTitle(Done close, const EvolveParam& param);
    void OnAnimationEvent(int32_t id);

protected:
    virtual void Setup();
    void OnCreate() override;
    void OnFrame() override;

private:
    void LoadAreaObject_Init() { StartRoutine(ShowBothLevels()); }
    void InfoWait_Init() { count = 0; }
    void InfoWait_Proc();

    Engine::Routine ShowBothLevels();
    void Prepare(Engine::SceneObject& area) const;

    static inline Engine::Ref<View> instance;

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Done onInfoClose;
    float count = 0;
    Http::Quest::Area open_area_data;
};

}  // namespace Ivra::Scenes::Map::StageEvolve
