#include <fmt/format.h>
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "app/MyApp.h"
#include "app/play.h"
#include "base/constants/arenaDef.h"
#include "base/lists.h"
#include "engine/dev/log.h"
#include "state/alliance/mobilization/mobilization.h"
#include "state/arena/ladders.h"
#include "state/army/army.h"
#include "state/city/city.h"
#include "state/guide/tasks.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/legions.h"
#include "state/queues/queues.h"
#include "state/realm/lasting.h"
#include "state/trade/auctions.h"
#include "state/worldMap/marches/marches.h"

// In saves/ lie kingdoms as earlier releases have saved them, and beside each what its player had by the rules of that release. Whoever
// changes a rule reads here what it would take from those who play on; what it is meant to take, he takes off the list.
// `SAVE_AS=2027-02-01 ./test EarlierSaves` adds two of today's.

namespace {
namespace fs = std::filesystem;
using Things = std::map<std::string, int64_t>;

const fs::path saves = "tests/state/realm/saves";

/// What a player would miss: of each thing the more the better.
Things thingsOf(const Realm& realm, Uid lord) {
    Things things;
    for (const BagItem& item : realm.read<Bag>(lord).cells()) things["items"] += item.count;
    for (const auto& [id, amount] : realm.read<Holdings>(lord).amounts()) things[fmt::format("amount of {}", id)] = amount;
    for (const BuildCell& cell : realm.read<City>(lord).cells) things["levels of buildings"] += cell.lv;
    for (const auto& [id, level] : researchOf(realm, lord)) things["levels of research"] += level;
    for (const auto& [id, count] : wholeArmyOf(realm, lord)) things["soldiers"] += count;
    for (const auto& [effect, value] : effectsOf(realm, lord)) things[fmt::format("bonus {}", effect)] = value;
    things["heroes"] = std::ssize(heroesOf(realm, lord));
    things["things for a while"] = std::ssize(Lasting::allOf(realm, lord));
    things["tasks rewarded"] = std::ssize(realm.read<Tasks>(lord).rewarded);
    things["power"] = powerOf(realm, lord);
    things["VIP level"] = vipOf(realm, lord).level;
    things["marches"] = std::ssize(marchesOf(realm, lord));
    things["work under way"] = std::ssize(realm.read<Queues>(lord).running);
    for (const Listing& listing : auctions::listingsOf(realm, auctions::newer))
        things["bids"] +=
            std::ranges::count(realm.read<auctions::ListingBids>(listing.shopID).all, lord, &auctions::ListingBids::Bid::lord);

    const int64_t aid = allianceIdOf(realm, lord);
    const auto rivals = mobilizationGroup(realm, aid);
    things["rank in his alliance"] = membershipOf(realm, lord).rank;
    things["place in a legion"] = legionOf(realm, lord) != 0;
    things["mobilization: his points"] = mobilizationScoreOf(realm, lord);
    things["mobilization: his alliance's points"] = mobilizationPointsOf(realm, aid);
    things["mobilization: rivals behind it"] = std::ssize(rivals.rankdata) - rivals.currank;
    return things;
}

Things readList(const fs::path& list) {
    Things things;
    std::ifstream in(list);
    int64_t count = 0;
    for (std::string name; in >> count >> std::ws && std::getline(in, name);) things[name] = count;
    return things;
}
void writeList(const fs::path& list, const Things& things) {
    std::ofstream out(list);
    for (const auto& [name, count] : things)
        if (count) out << count << ' ' << name << '\n';
}

void startIn(const std::string& folder) {
    MyApp::run({.engine = {.language = "en"}, .playerFolder = folder, .realm = {.clockByHand = true}});
    play::wait(1);
}

void playOn(const fs::path& save) {
    const std::string folder = testing::TempDir() + save.stem().string();
    fs::create_directories(folder + "/realm");
    fs::copy_file(save, folder + "/realm/kingdom.db-copy.gz");
    engine::forgetLog();
    startIn(folder);
}

/// A march, a treatment, an upgrade and a bid.
void beginAllKinds() {
    for (const char* command :
         {"home", "cheat marchTo me gather food", "cheat wound 100", "tap build:206", "tap OpHeal", "tap Button_Allselect",
          "tap Button_heal", "cheat building 104 5", "tap build:104", "tap OpUpgrade", "tap Button_up", "give 1045 10000", "tap build:112",
          "tap OpAuction", "tap Button_bid", "tap Button_yes", "wait 1"})
        ASSERT_TRUE(play::command(command).ok) << command;
}

/// Of lords who have spent some days amid the others, and are busy: one while the mobilization runs, one while its points are counted.
void saveAs(const std::string& release) {
    constexpr int64_t donating = 121;
    for (const auto& [start, days] : {std::pair("member", 2), std::pair("veteran", 3)}) {
        const std::string folder = testing::TempDir() + "new-" + start;
        startIn(folder);
        ASSERT_TRUE(play::leadTo(start).ok);
        play::command(fmt::format("cheat mobilizationTask {} 5", donating));
        const auto handIn = [](Realm& realm) { return completeMobilizationTask(realm, realm.uid(), donating); };
        ASSERT_EQ(Realm::running().perform("test", handIn), 0);
        play::command("habits seekAlliance leaveAlliance mobilizationTask");
        for (int hour = 0; hour < 24 * days; ++hour) play::command("clock 3600");
        beginAllKinds();
        Realm::running().stop();
        fs::copy_file(folder + "/realm/kingdom.db-copy.gz", saves / fmt::format("{}-{}.gz", release, start));
    }
}
}  // namespace

TEST(EarlierSaves, GoOnWithAllThatTheirPlayersHad) {
    if (const char* release = std::getenv("SAVE_AS")) saveAs(release);
    Realm& realm = Realm::running();
    for (const auto& file : fs::directory_iterator(saves)) {
        if (file.path().extension() != ".gz") continue;
        SCOPED_TRACE(file.path().stem());
        playOn(file);

        const Things things = thingsOf(realm, realm.uid());
        const fs::path list = fs::path(file).replace_extension(".txt");
        if (!fs::exists(list)) writeList(list, things);
        for (const auto& [name, count] : readList(list)) EXPECT_GE(valueIn(things, name), count) << name;

        realm.moveClock(15 * span::day);
        play::wait(1);
        EXPECT_THAT(engine::recentLog(), testing::IsEmpty());
    }
}

/// In that release the global arena was open for four hours more.
TEST(EarlierSaves, KeepToTheHoursOfToday) {
    playOn(saves / "2027-01-01-member.gz");
    Realm& realm = Realm::running();
    const int64_t monday = nextTurn(Period::Week, realm.now()), opens = span::hour;
    const int64_t closes = 4 * span::day + 21 * span::hour + span::minute;
    for (const auto& [time, isOpen] : {std::pair(opens, true), {closes - 1, true}, {closes, false}, {span::week + opens, true}}) {
        realm.moveClock(monday + time - realm.now());
        play::wait(0.1f);
        EXPECT_EQ(arenaLadder::isRunning(realm, gArenaBattleType::AREAN_GLOBAL), isOpen) << time;
    }
}
