#pragma once

#include <functional>

#include "framework/core/state/Singleton.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Trial {

// Prepares the data store for the very first quest without a server: the answers that the player's state, cards, deck
// and the battle's entry would come from lie among the client's texts, below "TrialJSON/".
//
//   TrialManager::instance().EntryFirstQuest([] { SceneManager::ChangeScene("Battle"); });
class TrialManager : public ZLKIT::Common::Singleton<TrialManager> {
public:
    using Task = std::function<void()>;

    // Made at the first use.
    static TrialManager& instance();
    static bool Exists() { return Instance() != nullptr; }

    void EntryFirstQuest(Task nextTask);

protected:
    virtual void RequestDeckData(const Task& nextTask);
    virtual void RequestBattleEntry(const Task& nextTask);
    virtual void RequestCardData(const Task& nextTask);
    void RequestMap(const Task& nextTask);

private:
    Util::IDataRepository* repository = nullptr;
};

}  // namespace Ivra::Scenes::Trial
