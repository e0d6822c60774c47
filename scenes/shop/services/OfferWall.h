#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/core/state/Singleton.h"

namespace ZLKIT::OxboPass::Oxbo {

enum class ResultState { CommitOver, LackOfPoint, Mismatching, Unconnected, Success, Failure, Ok, Close, Change };

// The device's part of a service that rewards players for trying other games. Desktops have none, and then nothing
// happens; a version for phones fills it in before the first frame. What a call came to is told by one of the service's
// codes.
struct Service {
    using Answer = std::function<void(int32_t code)>;

    std::function<void(Answer answer)> connect;
    std::function<void(Answer answer)> commit;  // the player has come
    std::function<void(const std::string& guid, Answer answer)> setGUID;
    std::function<std::string()> getOxboID = [] { return std::string(); };  // by which it knows the device

    std::function<bool()> getOfferFlag = [] { return false; };  // whether there are games to try
    std::function<void(const std::string& guid, Answer answer)> offer;
    std::function<void(Answer answer)> showBanner, getRewardView, review;
    std::function<void()> closeBanner = [] {};
    std::function<void()> suspend = [] {}, resume = [] {};  // the game goes to the background, and comes back

    static Service current;
};

// Connects the service with the player, and tells the game server by which number it knows him. After each return to
// the game it connects anew. Whatever is asked of it before it is connected does nothing.
class Manager : public Common::Singleton<Manager> {
public:
    RECORD(Manager)

    // Once a run.
    static void StartInitialize();
    // Who plays, by the number that others see, too. He is told to the service once that is connected.
    static void StartInitializeReward(const std::string& playerId) { GUID = playerId; }
    static bool Connected() { return Instance() && Instance()->ConnectResultState == ResultState::Success; }
    static std::string OxboID() { return Connected() ? Service::current.getOxboID() : ""; }
    static ResultState ConvertResultState(int32_t code);

    void OpenBanner();
    void CloseBanner();
    bool IsBannerDisplayed() const;
    void Offer();  // the wall with the games
    void ShowRewardView();
    void LeadReview();  // in the store

    // What each call came to last.
    ResultState ConnectResultState{}, CommitResultState{}, SetGUIDResultState{}, BannerResultState{},
        OfferResultState{}, RewardViewResultState{}, ReviewResultState{};

    static constexpr int kMostTries = 3;
    static constexpr float kPause = 10;  // seconds between them

protected:
    void OnSingletonAwake() override { Begin(); }
    void OnPause(bool isPaused) override;

private:
    using Call = std::function<void(Service::Answer answer)>;

    void Begin();
    void ForgetResults();
    Engine::Routine Run();
    Engine::Routine TryToSucceed(Call call, ResultState Manager::*result);
    void Ask(const Call& call, ResultState Manager::*result);

    static inline std::string GUID;

    Engine::RoutineHandle run_;
    bool isRegistered_ = false;
    int connections_ = 0;  // answers to calls of an earlier one don't count
};

}  // namespace ZLKIT::OxboPass::Oxbo
