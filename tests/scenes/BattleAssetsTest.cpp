#include <set>

#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/common/requests/BattleAssets.h"
#include "tests/scenes/SceneTest.h"

using Ivra::Util::Context;

// What a battle asks for is fetched before it begins, so each name must be that of a bundle.
TEST_F(SceneTest, BattlesAskForFilesThatExist) {
    Gallery::Cast::Load();
    std::set<std::string> missing;
    const auto check = [&](const std::vector<std::string>& names) {
        for (const std::string& name : names) {
            const bool isCarriedAlong = name.starts_with("bgm_");
            const bool isSilent = (name.starts_with("btl_msg_") && name.ends_with(".acb")) || name.starts_with("live_set_");
            if (!isCarriedAlong && !isSilent && !ZLKIT::Ab::Manager::GetData(name)) missing.insert(name);
        }
    };
    for (const auto& quest : Context::data().GetQuestDataListByEventId(0)) check(Ivra::Scenes::Common::BattleAssets(*quest));
    for (const auto& [id, row] : Context::data().CardBaseDataList())
        check(Ivra::Scenes::Common::CardData(nullptr, row).GetUseAssetPathList(true));
    EXPECT_THAT(missing, testing::IsEmpty());
    Context::DeleteRepository();
}
