#include "scenes/settings/QRCodeDialog.h"

#include <gmock/gmock.h>

using Ivra::Scenes::QRCode::ReadDeck;

TEST(DeckCodeTest, OnlyADeckIsRead) {
    const struct {
        const char* text;
        std::optional<std::vector<int32_t>> ids;
    } cases[] = {
        {"plemxdeck:1,2,3,4,5,6,7,8,9,10,11,12,x", {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}}},
        {"plemxdeck:7,0,9", {{7, 0, 9, 0, 0, 0, 0, 0, 0, 0, 0, 0}}},
        {"plemxdeck", {}},
        {"plemxdeck:1:2", {}},
        {"plemxdeck:1,b,3", {}},
        {"plemxdeck:99999999999", {}},
        {"otherdeck:1", {}},
        {"", {}},
    };
    for (const auto& it : cases) EXPECT_EQ(ReadDeck(it.text), it.ids) << it.text;
}
