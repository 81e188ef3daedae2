#include "base/text/coordinates.h"

#include <gtest/gtest.h>

TEST(Coordinates, AreFoundInWhateverFormPlayersWriteThem) {
    using Places = std::vector<TextCoordinate>;
    const std::pair<std::string, Places> cases[] = {
        {"K:12X:34 Y:56", {{12, 34, 56}}},
        {"K:12 X:34 Y:56", {{12, 34, 56}}},
        {"meet at k 12, x 34, y 56!", {{12, 34, 56}}},
        {"go to 512:300 now", {{{}, 512, 300}}},
        {"512 : 300 or 1:2", {{{}, 512, 300}, {{}, 1, 2}}},
        {"at 12:30:45", {}},
        {"at 20:05, not 1:0", {{{}, 1, 0}}},
        {"12:30:", {{{}, 12, 30}}},
        {"X:1500 Y:3", {{{}, 1200, 3}}},
        {"Y:20 X:1500", {{{}, 1200, 20}}},
        {"X:15 Y:-3", {}},
        {"Meet at X:410 Y:222 at 21:00", {{{}, 410, 222}}},
        {"20:30 at X:3 Y:4", {{{}, 3, 4}}},
        {"The next 2 rallies by 9 at 512:300", {{{}, 512, 300}}},
        {"99999999999999999999:5", {}},
        {"X:99999999999999999999 Y:5", {}},
        {"تعال إلى X:7 Y:8", {{{}, 7, 8}}},
        {"", {}},
    };
    for (const auto& [text, places] : cases) EXPECT_EQ(VeskDGetCoordinateFromText(text, 1200, 1200), places) << text;
}
