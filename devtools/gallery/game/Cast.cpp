#include "devtools/gallery/game/Cast.h"

#include <unistd.h>

#include <cstdlib>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/master/Tables.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "devtools/gallery/PackedBundles.h"
#include "engine/assets/Resources.h"
#include "framework/ui/text/Manager.h"

namespace Gallery {

using Ivra::Util::Context;

namespace {

// The bundles that the build has packed, on a device of their own.
void GiveBundles() {
    if (!ZLKIT::Ab::Manager::DataList().empty()) return;
    static const std::filesystem::path device =
        std::filesystem::temp_directory_path() / ("gallery-" + std::to_string(getpid()));
    Engine::Files::SetRoot(device);
    InstallPackedBundles();
    [[maybe_unused]] static const int isCleanedUp = std::atexit([] { std::filesystem::remove_all(device); });
}

}  // namespace

void Cast::Load() {
    GiveBundles();
    ZLKIT::Text::Manager::AddJson(*Engine::Resources::LoadText("ab"));
    if (Context::data().user) return;
    for (const auto& table : Ivra::Http::MasterTables()) {
        const auto rows = Engine::Resources::ReadBytes("master/" + std::string(table.key) + ".json");
        if (rows) Ivra::Util::LoadMasterTable(Context::data(), table.key, *rows);
    }
    auto user = std::make_shared<Ivra::Http::User::UserInfo>();
    user->ap_info = std::make_shared<Ivra::Http::User::ApInfo>();
    user->ap_info->ap = 30;
    user->ap_info->ap_max = 50;
    for (const int32_t id : {100001, 301001, 301002, 303001}) {
        auto item = std::make_shared<Ivra::Http::User::Item>();
        item->item_id = id;
        item->num = 12;
        user->items.push_back(std::move(item));
    }
    Context::data().user = std::move(user);
}

void Cast::OpenStage(int32_t stageId, bool isClear) {
    const auto row = Context::data().GetStageBaseByStageId(stageId);
    auto quest = std::make_shared<Ivra::Http::Quest::QuestInfo>();
    quest->quest_id = row->quest_list.front();
    quest->is_clear = isClear;
    auto stage = std::make_shared<Ivra::Http::Quest::Stage>();
    stage->map_id = row->map_id;
    stage->stage_id = stageId;
    stage->is_open = true;
    stage->quest_list = {quest};
    Context::data().UpdateStageData(stage);
}

Cast::Card Cast::Make(int32_t baseId, int32_t level, int32_t luck) {
    Load();
    const auto row = Context::data().GetCardBase(baseId);
    if (!row) return nullptr;
    auto owned = std::make_shared<Ivra::Http::Card::CardInfo>();
    owned->base_id = owned->current_base_id = baseId;
    owned->card_id = baseId;
    owned->lv = level;
    owned->luk = luck;
    owned->hp = Ivra::Scenes::Common::CardData::LvUpHp(level, *row);
    owned->atk = Ivra::Scenes::Common::CardData::LvUpAtk(level, *row);
    owned->bonus_pt = 12;
    return std::make_shared<Ivra::Scenes::Common::CardData>(std::move(owned), row);
}

}  // namespace Gallery
