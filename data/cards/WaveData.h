#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Quest.h"
#include "api/master/Wave.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

class EnemyCharaData;

// The enemies that stand in the way together.
class WaveData {
public:
    // Without a store, the application's is asked for the enemies.
    explicit WaveData(std::shared_ptr<const Http::Battle::WaveBase> row, Util::IDataRepository* repository = nullptr);

    const std::shared_ptr<const Http::Battle::WaveBase> master;
    std::vector<std::shared_ptr<EnemyCharaData>> enemys;  // one for each enemy of the row, in its order
    std::shared_ptr<EnemyCharaData> boss;                 // the one among them, or nullptr

    bool IsBossWave() const { return master->boss_effect_flg == 1; }
    // The asset files of the enemies, of what they can do, and of the music.
    std::vector<std::string> GetUseAssetPathList() const;

private:
    void CheckBoss();
};

// A field that lies over a battle.
struct FieldData {
    explicit FieldData(std::shared_ptr<const Http::Battle::QuestFieldBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Battle::QuestFieldBase> master;
};

// A task that a quest sets beside winning it.
struct MissionData {
    explicit MissionData(std::shared_ptr<const Http::Quest::MissionBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::Quest::MissionBase> master;
};

}  // namespace Ivra::Scenes::Common
