#include "scenes/shop/services/OfferWall.h"

#include <memory>
#include <optional>
#include <utility>

#include "api/account/Invitation.h"
#include "data/resources/RoutineHostObj.h"
#include "framework/net/connect/Connect.h"

namespace ZLKIT::OxboPass::Oxbo {

Service Service::current;

namespace {

using Step = std::function<void(Service::Answer answer)>;

// Tries until the service agrees, but not for ever.
Engine::Routine TryToSucceed(Step step, std::shared_ptr<bool> hasSucceeded) {
    for (int tries = 0; tries < Manager::kMostTries && !*hasSucceeded; ++tries) {
        if (tries > 0) co_await Engine::Seconds{Manager::kPause};
        const auto code = std::make_shared<std::optional<int32_t>>();
        step([code](int32_t answer) { *code = answer; });
        while (!*code) co_await Engine::NextFrame{};
        *hasSucceeded = *code == Service::kSuccess;
    }
}

}  // namespace

void Manager::StartInitialize() {
    if (!Service::current.connect || std::exchange(isStarted_, true)) return;
    Ivra::Util::RoutineHostObj::GetRoutineHost()->StartRoutine(Run());
}

Engine::Routine Manager::Run() {
    const auto hasConnected = std::make_shared<bool>(), hasCommitted = std::make_shared<bool>(),
               isKnown = std::make_shared<bool>();
    co_await TryToSucceed(Service::current.connect, hasConnected);
    if (!*hasConnected) co_return;
    isConnected_ = true;
    co_await TryToSucceed(Service::current.commit, hasCommitted);
    while (GUID.empty()) co_await Engine::NextFrame{};
    const Step introduce = [](Service::Answer answer) { Service::current.setGUID(GUID, std::move(answer)); };
    co_await TryToSucceed(introduce, isKnown);
    if (!*isKnown || OxboID().empty()) co_return;
    IVKT::Common::Connect::RequestBackGround(HttpRequest::Oxbo::RegistOxboIdRequest::Create(OxboID()));
}

}  // namespace ZLKIT::OxboPass::Oxbo
