#include "scenes/shop/services/OfferWall.h"

#include <utility>

#include "api/account/Invitation.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"

namespace ZLKIT::OxboPass::Oxbo {

Service Service::current;

void Manager::StartInitialize() {
    if (Service::current.connect && !Instance()) Engine::SceneObject::Create("offerWall")->AddComponent<Manager>();
}

ResultState Manager::ConvertResultState(int32_t code) {
    switch (code) {
        case 600:
            return ResultState::CommitOver;
        case 700:
            return ResultState::LackOfPoint;
        case 701:
            return ResultState::Mismatching;
        case 800:
            return ResultState::Unconnected;
        case 900:
            return ResultState::Success;
        case 902:
            return ResultState::Ok;
        case 903:
            return ResultState::Close;
        case 904:
            return ResultState::Change;
        default:
            return ResultState::Failure;
    }
}

void Manager::OnPause(bool isPaused) {
    if (!isPaused) return Begin();
    CloseBanner();
    run_.Stop();
    Service::current.suspend();
    ForgetResults();
}

void Manager::Begin() {
    ForgetResults();
    Service::current.resume();
    run_.Stop();
    run_ = StartRoutine(Run());
}

void Manager::ForgetResults() {
    ++connections_;
    for (ResultState* const result : {&ConnectResultState, &CommitResultState, &SetGUIDResultState, &BannerResultState,
                                      &OfferResultState, &RewardViewResultState, &ReviewResultState}) {
        *result = ResultState::Unconnected;
    }
}

Engine::Routine Manager::Run() {
    co_await TryToSucceed(Service::current.connect, &Manager::ConnectResultState);
    if (!Connected()) co_return;
    co_await TryToSucceed(Service::current.commit, &Manager::CommitResultState);
    while (GUID.empty()) co_await Engine::NextFrame{};
    const Call introduce = [](Service::Answer answer) { Service::current.setGUID(GUID, std::move(answer)); };
    co_await TryToSucceed(introduce, &Manager::SetGUIDResultState);
    if (SetGUIDResultState != ResultState::Success || OxboID().empty() || isRegistered_) co_return;
    const auto answered = [self = Engine::Ref<Manager>(this)](const auto& answer, int32_t, const std::string&) {
        if (self && answer) self->isRegistered_ = true;
    };
    IVKT::Common::Connect::RequestBackGround(HttpRequest::Oxbo::RegistOxboIdRequest::Create(OxboID()), answered);
}

// Tries until the service agrees, but not for ever.
Engine::Routine Manager::TryToSucceed(Call call, ResultState Manager::*result) {
    for (int tries = 0; tries < kMostTries && this->*result != ResultState::Success; ++tries) {
        if (tries > 0) co_await Engine::Seconds{kPause};
        const auto isAnswered = std::make_shared<bool>();
        Ask(
            [&](Service::Answer answer) {
                call([answer = std::move(answer), isAnswered](int32_t code) {
                    answer(code);
                    *isAnswered = true;
                });
            },
            result);
        while (!*isAnswered) co_await Engine::NextFrame{};
    }
}

void Manager::Ask(const Call& call, ResultState Manager::*result) {
    call([self = Engine::Ref<Manager>(this), result, connection = connections_](int32_t code) {
        if (self && self->connections_ == connection) self.Get()->*result = ConvertResultState(code);
    });
}

void Manager::OpenBanner() {
    if (Connected()) Ask(Service::current.showBanner, &Manager::BannerResultState);
}

bool Manager::IsBannerDisplayed() const {
    return BannerResultState == ResultState::Success || BannerResultState == ResultState::Change;
}

void Manager::CloseBanner() {
    if (IsBannerDisplayed()) Service::current.closeBanner();
}

void Manager::Offer() {
    if (SetGUIDResultState != ResultState::Success || !Service::current.getOfferFlag()) return;
    Ask([](Service::Answer answer) { Service::current.offer(GUID, std::move(answer)); }, &Manager::OfferResultState);
}

void Manager::ShowRewardView() {
    if (Connected()) Ask(Service::current.getRewardView, &Manager::RewardViewResultState);
}

void Manager::LeadReview() {
    if (Connected()) Ask(Service::current.review, &Manager::ReviewResultState);
}

}  // namespace ZLKIT::OxboPass::Oxbo

REGISTER_COMPONENT(ZLKIT::OxboPass::Oxbo::Manager)
