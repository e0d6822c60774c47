#ifdef ZLKIT_DEBUG_LOG

#include "server/calls/developers/ItemEdit.h"
#include "server/rules/Goods.h"
#include "tests/server/CallTest.h"

class DevelopersTest : public CallTest {};

TEST_F(DevelopersTest, OnlyAServerForDevelopersGivesThingsAway) {
    const char* const call = "dbg/DbgItemEdit.do";
    ASSERT_FALSE(Calls::Find(call));
    Developers::AddCalls();
    const struct {
        const char* form;
        bool isRefused;
        int64_t owned;
    } cases[] = {{"item_id=1&num=30", false, 30},
                 {"item_id=1&num=-10", false, 20},
                 {"item_id=1&num=-99", false, 0},
                 {"item_id=77&num=1", true, 0}};
    for (const auto& [form, isRefused, owned] : cases) {
        EXPECT_EQ(Ask(call, form) != 0, isRefused) << form;
        EXPECT_EQ(Goods::CountOf(player, Goods::kCurrency), owned) << form;
    }
}

#endif
