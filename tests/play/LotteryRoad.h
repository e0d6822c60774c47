#pragma once

#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "tests/play/Road.h"

// The road to the lotteries, and what players have before and after a draw.
class LotteryRoad : public Road {
protected:
    static constexpr int32_t kSparkling = 100001, kBell = 201001, kTicket = 204001;

    LotteryRoad() : Road(Tutorial::IsOver) {}

    void GoToLotteries() {
        ArriveAtHome();
        Play("wait 1");
        TakePresents();
        Play(R"(tap toggleGacha
                scene GachaList)");
    }
    // The display of loading lies over the tree until the server's answer is here, in real time.
    void ShakeTree() {
        for (int tries = 0; !Engine::EventSystem::Tap("btnTap").empty(); ++tries) {
            ASSERT_LT(tries, 600);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Until([] { return false; }, 0.1);
        }
    }
    static size_t LuckOfAll() {
        size_t luck = 0;
        for (const auto& card : Ivra::Util::Context::data().GetUserCardData())
            luck += static_cast<size_t>(card->Luck());
        return luck;
    }
};
