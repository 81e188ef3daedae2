#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

// All of them, so that two domains can't declare one name.
#include "app/records/activities.h"
#include "app/records/alliance.h"
#include "app/records/allianceEvents.h"
#include "app/records/arena.h"
#include "app/records/army.h"
#include "app/records/chat.h"
#include "app/records/city.h"
#include "app/records/cityEdge.h"
#include "app/records/effects.h"
#include "app/records/gameMessageDefine.h"
#include "app/records/guide.h"
#include "app/records/heroes.h"
#include "app/records/ids.h"
#include "app/records/items.h"
#include "app/records/itemStack.h"
#include "app/records/league.h"
#include "app/records/mainCity.h"
#include "app/records/platform.h"
#include "app/records/player.h"
#include "app/records/playerCard.h"
#include "app/records/purchases.h"
#include "app/records/queues.h"
#include "app/records/research.h"
#include "app/records/scenes.h"
#include "app/records/seasonalWar.h"
#include "app/records/serverTime.h"
#include "app/records/territory.h"
#include "app/records/tile.h"
#include "app/records/trade.h"
#include "app/records/troops.h"
#include "app/records/wardrobe.h"
#include "app/records/worldmap.h"

namespace {
/// The message structs of all headers: those whose name is written like MY_NEWS.
std::vector<std::string> declaredMessages() {
    std::vector<std::string> names;
    const std::regex message("struct ([A-Z]+_\\w+) .*");
    for (const auto& file : std::filesystem::directory_iterator("src/app/records")) {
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
