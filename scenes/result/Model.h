#pragma once

#include <memory>
#include <vector>

#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Http {
namespace Card {
struct CardInfo;
}
namespace Result {
struct RewardItem;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
class BattleData;
class CardData;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Result {

// Decides which screens follow a battle: those that have something to tell, and of these, once the player skips, only
// the ones that he must not miss.
class Model : public IVKT::Scene::ModelBase {
public:
    using Cards = std::vector<std::shared_ptr<Http::Card::CardInfo>>;
    using Items = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

    bool isWin_ = false;
    bool IsResultSkipOn = false;
    Util::IDataRepository* repository_ = nullptr;

    bool CanResultSkip() const;
    bool IsSkipNewWord() const;
    bool IsSkipCollect() const;
    bool IsSkilpBattlePass() const;
    bool CanCloseBattlePass() const { return !IsBattlePassRankUp(); }
    bool HasNewMission() const;
    bool IsSkipExp() const;
    bool CanCloseExp() const { return !IsPlayerRankUp(); }
    bool IsSkipReward(const Cards& addCards, const Items& items) const;
    bool CanCloseReward(const Cards& addCards, const Items& items) const;
    // The cards that the battle has made ready to evolve, and that still are.
    static std::vector<std::shared_ptr<Common::CardData>> Evolvable(const Util::IDataRepository& store);
    bool CheckRetryEnabled() const;

private:
    const Common::BattleData& Battle() const;
    bool IsBattlePassRankUp() const;
    bool IsPlayerRankUp() const;
    bool HasLucMaxCard(const Cards& addCards, const Items& items) const;
};

}  // namespace Ivra::Scenes::Result
