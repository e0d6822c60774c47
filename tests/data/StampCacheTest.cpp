/*
 * Checks the stamp cache, one object for the whole process, by loading ids over a few frames and
 * asking what it still holds. The indicator callbacks only count, so a test can tell whether each
 * start was followed by a stop. Cache, screen services and repository are emptied after each test.
 */
#include "data/resources/StampCache.h"

#include <numeric>

#include "data/context/Context.h"
#include "data/context/ScreenServices.h"
#include "data/resources/RoutineHostObj.h"
#include "tests/data/Sandbox.h"

using testing::ElementsAre;

namespace Ivra::Util::Stamp {
namespace {

// Loads stamps that the master tables don't know: they are kept all the same.
class StampCacheTest : public Sandbox {
protected:
    StampCacheTest() {
        ScreenServices::current.startIndicator = [this](bool) { ++waiting; };
        ScreenServices::current.stopIndicator = [this](bool) { --waiting; };
        host = Engine::SceneObject::Create("window")->AddComponent<RoutineHostObj>();
    }
    // The host goes first and two frames follow, so that a load still running can end while the
    // indicator callbacks, which point into this object, are in place.
    ~StampCacheTest() override {
        if (host) Engine::SceneObject::Destroy(host->gameObject);
        Step(2);
        cache.DisposeCache();
        ScreenServices::current = {};
        Context::DeleteRepository();
    }
    void Load(std::vector<int32_t> ids) {
        bool isDone = false;
        cache.AddUserStampCache(host, std::move(ids), [&isDone] { isDone = true; });
        for (int i = 0; i < 10 && !isDone; ++i) Step();
        EXPECT_TRUE(isDone);
    }
    // Both ends count: From(1, 6) gives six ids.
    static std::vector<int32_t> From(int32_t first, int32_t last) {
        std::vector<int32_t> ids(last - first + 1);
        std::iota(ids.begin(), ids.end(), first);
        return ids;
    }

    StampCache& cache = StampCache::GetInstance();
    Engine::Ref<RoutineHostObj> host;
    int waiting = 0;
};

TEST_F(StampCacheTest, TheOldestUnusedStampsGoFirst) {
    Load(From(1, 150));
    EXPECT_TRUE(cache.IsHaveStampData(1)) << "all of them are in use";
    cache.ResetUnUseAll();
    // Ids 6 to 150 are in use again, so only 1 to 5 may go; the cache drops 1 and 2.
    Load(From(6, 150));
    std::vector<int32_t> left;
    for (const int32_t id : From(1, 6)) {
        if (cache.IsHaveStampData(id)) left.push_back(id);
    }
    EXPECT_THAT(left, ElementsAre(3, 4, 5, 6));
    EXPECT_EQ(waiting, 0);
}

TEST_F(StampCacheTest, NumbersBelowOneAreNoStamps) {
    EXPECT_THAT(cache.ConvertAssetBundleNameList({0, -3, 7}), ElementsAre("spr_stamp_7.png"));
    Load({0, -3, 7});
    EXPECT_FALSE(cache.IsHaveStampData(0));
    EXPECT_TRUE(cache.IsHaveStampData(7));
    // A stamp that the cache holds needs no bundle any more.
    EXPECT_THAT(cache.ConvertAssetBundleNameList({7}), testing::IsEmpty());
}

TEST_F(StampCacheTest, AStoppedLoadHidesTheIndicator) {
    // The bundle stays in this state, so the load can't end before its host is gone.
    AddBundle("spr_stamp_7.png", "")->state = ZLKIT::Ab::Data::State::Downloading;
    cache.AddUserStampCache(host, {7}, {});
    EXPECT_EQ(waiting, 1) << "the picture is on its way";
    Engine::SceneObject::Destroy(host->gameObject);
    Step(2);
    EXPECT_EQ(waiting, 0);
    EXPECT_FALSE(cache.IsHaveStampData(7));
}

}  // namespace
}  // namespace Ivra::Util::Stamp
