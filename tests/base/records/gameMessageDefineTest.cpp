#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

// All of them, so that two domains can't declare one name.
#include "base/records/activities.h"
#include "base/records/alliance.h"
#include "base/records/allianceEvents.h"
#include "base/records/arena.h"
#include "base/records/army.h"
#include "base/records/chat.h"
#include "base/records/city.h"
#include "base/records/cityEdge.h"
#include "base/records/effects.h"
#include "base/records/gameMessageDefine.h"
#include "base/records/guide.h"
#include "base/records/heroes.h"
#include "base/records/ids.h"
#include "base/records/items.h"
#include "base/records/itemStack.h"
#include "base/records/league.h"
#include "base/records/mainCity.h"
#include "base/records/platform.h"
#include "base/records/player.h"
#include "base/records/playerCard.h"
#include "base/records/purchases.h"
#include "base/records/queues.h"
#include "base/records/research.h"
#include "base/records/scenes.h"
#include "base/records/seasonalWar.h"
#include "base/records/serverTime.h"
#include "base/records/territory.h"
#include "base/records/tile.h"
#include "base/records/trade.h"
#include "base/records/troops.h"
#include "base/records/wardrobe.h"
#include "base/records/worldmap.h"

namespace {
/// The message structs of all headers: those whose name is written like MY_NEWS.
std::vector<std::string> declaredMessages() {
    std::vector<std::string> names;
    const std::regex message("struct ([A-Z]+_\\w+) .*");
    for (const auto& file : std::filesystem::directory_iterator("src/base/records")) {
        if (file.path().extension() != ".h") continue;
        std::ifstream header(file.path());
        for (std::string line; std::getline(header, line);)
            if (std::smatch found; std::regex_match(line, found, message)) names.push_back(found[1]);
    }
    std::sort(names.begin(), names.end());
    return names;
}
}  // namespace

TEST(GameMessageDefine, ListsEveryDeclaredMessageOnce) {
    const auto names = gameMessageDefine();
    std::vector<std::string> listed(names.begin(), names.end());
    std::sort(listed.begin(), listed.end());
    std::vector<std::string> onlyInOne;
    std::ranges::set_symmetric_difference(listed, declaredMessages(), std::back_inserter(onlyInOne));
    EXPECT_THAT(onlyInOne, testing::IsEmpty());
}

TEST(GameMessageDefine, KeepsTheFixedPlaces) {
    const auto names = gameMessageDefine();
    EXPECT_EQ(names[0], "MESSAGE_MAINSCEN_LOGINSUCCESS");
    EXPECT_EQ(names[10], "MY_NEWS");
    EXPECT_EQ(names[51], "MESSAGE_MAINCITYVIEW_EXCHANGE_BUILD");
    EXPECT_EQ(names.back(), "MESSAGE_STAR_ENERGY_CUBE");
}
