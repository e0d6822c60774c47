#include "scenes/events/library/Announcer.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/animation/Animator.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/events/library/Reservations.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

using Util::Context;

// The line itself. It goes by itself, and touches pass through it.
class AnnouncedTrial : public Engine::Component, public Engine::AnimationListener {
public:
    Engine::Ref<Engine::Text> text;
    RECORD(AnnouncedTrial, text)

    void OnAnimationEvent(int) override { Engine::SceneObject::Destroy(gameObject); }
};

void Announcer::Start() { Engine::SceneObject::Create("trialAnnouncer")->AddComponent<Announcer>(); }

void Announcer::OnFrame() {
    constexpr float kPause = 1;
    untilNextLook_ -= Engine::Time::Delta();
    // Before the login there are neither a server's time nor names.
    if (untilNextLook_ > 0 || !Context::Instance() || !Context::data().user) return;
    untilNextLook_ = kPause;
    const std::string notice =
        NoticeOf(PushScheduleDatas::Restore().TakeBegun(ZLKIT::Common::Time::Manager::clientTime()));
    if (notice.empty()) return;
    auto* const line = ZLKIT::GUI::Manager::Create<AnnouncedTrial>("Prefabs/Map/EventList/announced_trial", nullptr, "",
                                                                   "", ZLKIT::GUI::Layer::System);
    if (line) line->text->SetText(notice);
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::Announcer)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::AnnouncedTrial)
VIEW_TEMPLATE("Prefabs/Map/EventList/announced_trial", Ivra::Scenes::Map::EventListDialog::TrialLibrary::AnnouncedTrial)
