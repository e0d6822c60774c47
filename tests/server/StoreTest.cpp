#include "tests/server/CallTest.h"

namespace {

class StoreTest : public CallTest {};

TEST_F(StoreTest, KeepsAPlayersLatestAnswers) {
    const auto save = [this](int64_t user, int count) {
        const Store::Answer answer{user, "Home.do", std::to_string(count), "{}"};
        store.Save({}, &answer);
    };
    const auto isKept = [this](int64_t user, int count) {
        return store.FindAnswer({user, "Home.do", std::to_string(count), ""}).has_value();
    };
    save(2, 0);
    for (int i = 0; i < 200; ++i) save(1, i);
    EXPECT_TRUE(isKept(1, 199));
    EXPECT_TRUE(isKept(1, 170));
    EXPECT_FALSE(isKept(1, 100));
    EXPECT_TRUE(isKept(2, 0));
}

}  // namespace
