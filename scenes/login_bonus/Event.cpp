#include "scenes/login_bonus/Event.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/login_bonus/Scene.h"

namespace Ivra::Scenes::LoginBonus {

Engine::Routine EventLoginbonus::Run() {
    Util::IDataRepository& store = Util::Context::data();
    if (!store.hasLoginBonuses() || std::exchange(store.LoginBonusExeFlag, true)) co_return;
    EventTracking::Wrapper::Track(EventTracking::TrackName::FIRST_LOGIN_BONUS);
    EventTracking::Wrapper::TrackFirstTimeOnly(EventTracking::EventType::FirstLoginBonus);
    const auto bonuses = store.LoginBonuses();
    for (const auto& bonus : bonuses) {
        Connection::Reply hasClosed;
        const auto closed = [done = hasClosed.Callback()](int32_t) { done(); };
        ZLKIT::Scene::Manager::AddScene("LoginBonus", std::make_shared<Argument>(bonus, closed));
        co_await hasClosed.Wait();
    }
}

}  // namespace Ivra::Scenes::LoginBonus

REGISTER_COMPONENT(Ivra::Scenes::LoginBonus::EventLoginbonus)
