/*
 * Checks the rules of alliance land by tables: building, demolition, fires and what the land
 * yields. The fixture sets up a strong alliance and registers figures such as flags and points,
 * whose changes the tables name as the outcome of an action. A row holds a title, a preparation,
 * the action, the expected outcomes and, in some rows, variants prepared on top; "after 1" gives
 * the outcome once the action has succeeded one time. checkFigures instead compares a number read
 * after a preparation. Actions are closures, so they run with the table and not where they are
 * written.
 */
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/alliance/allianceTerritoryCtrl.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceGuideCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/alliance/territory/land.h"
#include "state/alliance/territory/placing.h"
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/ruleBook.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

using namespace gAllianceBuilding;

namespace {
struct LandRuleBook : RuleBook {
    Realm& realm = Realm::running();
    allianceTerritoryAPI& land = VeskDGetCtrl<allianceTerritoryAPI>();

    /// An alliance of 42 with a palace and eight flags, which can pay for any building.
    LandRuleBook() {
        prepare("city 30; alliance OAS 5; members 42; alliancePoints 100000; allianceStock 100");
        change([&](Realm&) {
            // Walks a list of its own, since removeBuilding takes buildings away meanwhile.
            // Resource buildings have to go because the alliance can have just one at a time, and
            // the rows that place a farm or a mine would be refused.
            for (const LandBuilding* building : LandBuildings(landBuildingsOf(realm, own())))
                if (building->isResource() || building->bid == ALTAR) removeBuilding(realm, building->id);
        });
        also["points of the alliance"] = [this] { return alliancePointsOf(realm, own()); };
        also["flags"] = [this] { return flagCountOf(realm, own()); };
        // Flags are taken out of this count, so a new flag changes the flags alone and a new fort
        // the buildings alone.
        also["buildings"] = [this] { return std::ssize(landBuildingsOf(realm, own())) - flagCountOf(realm, own()); };
    }
    int64_t own() const { return allianceIdOf(realm, realm.uid()); }
    void countFood() {
        also["Food of the warehouse"] = [this] { return std::llround(warehouseStockOf(realm, own())[gIDDef::FOOD]); };
    }
    // Replaces the whole map from kinds of mine to their counts, so an empty map leaves the
    // alliance without mines. paceMines runs afterwards, with the new counts in place.
    void layMines(std::map<int64_t, int64_t> mines) {
        change([&](Realm&) {
            realm.of<Territory>(own()).mines = std::move(mines);
            paceMines(realm, own());
        });
    }
    /// Where there is room for it, once the alliance has so many flags.
    auto build(int64_t kind, int64_t flags = 0, int payment = gAllianceCreateBuildingCostType::BONUS) {
        // The palace's tile is captured when build is called, not when the closure runs. So the
        // palace must stand at the call, but a row may destroy it before the action and still know
        // where to build.
        return [=, this, middle = landBuildingOf(realm, own(), PALACE)->tile] {
            change([&](Realm&) {
                // Repeats the id of one flag until the count is reached, without placing anything
                // on the map. From 8 flags, a count of 49 takes 41 copies, and the flag then
                // really placed makes the +42 that its row expects.
                const int64_t flag = flags ? landBuildingOf(realm, own(), FLAG)->id : 0;
                while (flagCountOf(realm, own()) < flags) realm.of<Territory>(own()).buildings.push_back(flag);
            });
            MapObject building = newLandObject(own(), kind);
            building.mapId = homeKingdom, building.x = middle.x, building.y = middle.y;
            // Looked up in every run, so a repeated action doesn't aim at the tile it has just
            // built on. If no place is found, the request still goes out, with a default tile.
            const Tile place = land.getNearestPlaceFor(building).value_or(Tile{});
            // Resource buildings are requested through the map, all lower ids through the
            // territory; only the latter request carries the payment.
            if (kind >= firstAllianceResourceBid) VeskDGetCtrl<kingdomMapCtrl>().reqPlaceAllianceResource(kind, kind, place);
            else land.buildAllianceBuilding(kind, place, payment);
        };
    }
};
}  // namespace

TEST_F(LandRuleBook, OfBuilding) {
    countFood();
    layMines({});
    constexpr int64_t farm = 3721, richMine = 3724, unknown = 7, unknownMine = 3726;
    // Limits are tested from both sides: 280 points buy a flag and 279 don't; 10 members allow the
    // fiftieth flag and 9 don't. Four flags can be under construction, at prices from 280 to 350,
    // and the fifth is refused. A new palace has to wait until 14400 seconds after the old one
    // went. With two palaces at once the costs add up, 1000 + 8000 = 9000 points, and the second
    // needs the first to be placed, not finished.
    check({
        {"a flag",
         "",
         build(FLAG),
         {"+1 flags, -280 points of the alliance ... +1 flags, -350 points of the alliance; after 4: Finish the flags under construction "
          "first.",
          "rank 4: +1 flags, -280 points of the alliance", "rank 3: You don't have permission to do that.",
          "alliancePoints 280: +1 flags, -280 points of the alliance", "alliancePoints 279: The alliance doesn't have enough points.",
          "allianceBuilding 1 destroy: Build the alliance palace first."},
         "rank 4; rank 3; alliancePoints 280; alliancePoints 279; allianceBuilding 1 destroy"},
        {"the last flag for ten members",
         "members 10",
         build(FLAG, 49),
         {"+42 flags, -1680 points of the alliance; after 1: No more flags can be placed for now.",
          "members 9: No more flags can be placed for now."},
         "members 9"},
        {"the last flag of all",
         "members 70",
         build(FLAG, 199),
         {"+192 flags, -13980 points of the alliance; after 1: The alliance has as many flags as it may have."}},
        {"a second palace",
         "",
         build(PRIMARY_PALACE),
         {"-2000000 Food of the warehouse, +1 buildings, -8000 points of the alliance; after 1: The alliance has that building already.",
          "rank 4: -2000000 Food of the warehouse, +1 buildings, -8000 points of the alliance",
          "rank 3: You don't have permission to do that.",
          "alliancePoints 8000: -2000000 Food of the warehouse, +1 buildings, -8000 points of the alliance",
          "alliancePoints 7999: The alliance doesn't have enough points.",
          "allianceStock 10: -2000000 Food of the warehouse, +1 buildings, -8000 points of the alliance",
          "allianceStock 9: The alliance warehouse holds too few resources.",
          "allianceBuilding 1 destroy: This building requires the alliance palace first."},
         "rank 4; rank 3; alliancePoints 8000; alliancePoints 7999; allianceStock 10; allianceStock 9; allianceBuilding 1 destroy"},
        {"a fort",
         "",
         build(FORT),
         {"-1500000 Food of the warehouse, +1 buildings, -6000 points of the alliance; after 1: The alliance has that building already.",
          "allianceBuilding 1 destroy: Build the alliance palace first."},
         "allianceBuilding 1 destroy"},
        {"a fort for gold", "", build(FORT, 0, gAllianceCreateBuildingCostType::GOLD), {"That can't be done now."}},
        {"another palace",
         "",
         build(PALACE),
         {"The alliance has that building already.", "rank 4: You don't have permission to do that."},
         "rank 4"},
        {"a new palace",
         "allianceBuilding 1 destroy",
         build(PALACE),
         {"It can't be rebuilt yet.", "clock 14399: It can't be rebuilt yet.", "clock 14400: +1 buildings, -1000 points of the alliance"},
         "clock 14399; clock 14400"},
        {"two palaces at once",
         "allianceBuilding 1 destroy; clock 14400",
         [site = build(PALACE), second = build(PRIMARY_PALACE), this] { site(), client->frames(2), second(); },
         {"-2000000 Food of the warehouse, +2 buildings, -9000 points of the alliance; after 1: The alliance has that building already."}},
        {"a building that nobody knows", "", build(unknown), {"That can't be done now."}},
        {"a farm",
         "",
         build(farm),
         {"+1 buildings, -2000 points of the alliance; after 1: The alliance can have one resource building at a time.",
          "rank 4: +1 buildings, -2000 points of the alliance", "rank 3: You don't have permission to do that.",
          "alliancePoints 2000: +1 buildings, -2000 points of the alliance",
          "alliancePoints 1999: The alliance doesn't have enough points.", "members 5: +1 buildings, -2000 points of the alliance",
          "members 4: The alliance doesn't meet the conditions yet."},
         "rank 4; rank 3; alliancePoints 2000; alliancePoints 1999; members 5; members 4"},
        {"a rich mine on enough land",
         "",
         build(richMine, 40),
         {"+1 buildings, +32 flags, -8000 points of the alliance; after 1: The alliance can have one resource building at a time.",
          "members 30: +1 buildings, +32 flags, -8000 points of the alliance", "members 29: The alliance doesn't meet the conditions yet."},
         "members 30; members 29"},
        {"a rich mine with a flag less", "", build(richMine, 39), {"The alliance doesn't meet the conditions yet."}},
        {"a mine that nobody knows", "", build(unknownMine), {"That can't be done now."}},
    });
    // The request gets two frames before finishBuildings completes the farm. Its remaining life is
    // read right after that, so it is still the full 172800 seconds, which is 48 hours.
    const auto secondsOfFarm = [site = build(farm), this] {
        site(), client->frames(2), prepare("finishBuildings");
        return ResourceBuilding(farm).getRemainLifeTime();
    };
    // Places the building, looks up where it came to stand, sends an army there and lets it work
    // for 60 seconds. The march is finished before the clock moves, or part of that minute would
    // pass on the way.
    const auto letBuild = [this](int64_t kind) {
        build(kind)(), client->frames(2);
        const Tile site = landBuildingOf(realm, own(), kind)->tile;
        prepare("army; march me build " + std::to_string(site.x) + " " + std::to_string(site.y) + "; finishMarches mine; clock 60");
    };
    checkFigures({
        {"seconds that a farm stands", secondsOfFarm, {{"", 172800}}},
        {"seconds that his army still needs for a farm",
         [=] { return letBuild(farm), ResourceBuilding(farm).getBuildRemainTime(); },
         {{"", 3298}}},
        {"points that a fort lacks after a minute of it",
         [=, this] { return letBuild(FORT), land.getMainBuilding(FORT).buildingData->surplusPoint; },
         {{"", 232853}}},
        {"flags that are being built",
         [=, this] {
             // The fort is placed as well, but only the flag is counted.
             return build(FORT)(), build(FLAG)(), client->frames(2), std::ssize(VeskDGetCtrl<allianceTerritoryCtrl>().getBuildingFlags());
         },
         {{"", 1}}},
        {"the least rank that places a flag", [] { return allianceBuildingltCtrl::getRankMemberCreate(FLAG); }, {{"", 4}}},
    });
}

TEST_F(LandRuleBook, OfFiresAndDemolition) {
    using namespace gAllianceBuildingRestoreCostType;
    client->realm().give(gIDDef::GOLD, 10'000);
    // The ids are read while everything stands, so a repeated demolition names a building that is
    // gone and is refused.
    const int64_t palace = landBuildingOf(realm, own(), PALACE)->id, flag = landBuildingOf(realm, own(), FLAG)->id;
    const int64_t foreign = landBuildingOf(realm, allianceNamed(realm, "SUN")->aid, PALACE)->id;
    // The id is captured by value, since the parameter is gone by the time the table runs the
    // closure; restore does the same with its payment.
    const auto demolish = [&](int64_t id) { return [&, id] { land.demolishAllianceBuilding(id, 0); }; };
    const auto restore = [&](int64_t id, int payment) { return [&, id, payment] { land.restoreAllianceBuilding(id, 0, payment); }; };
    // Taking down the palace takes its 8 flags along and needs more than rank 4, which is enough
    // for a flag. A burning flag can be demolished; a burning palace can't, but a recovering one
    // can. Gold puts out a fire even at rank 1 but asks for 86400 seconds of membership, while the
    // alliance's points ask for rank 4 and no such time. Both also restore a palace that is merely
    // recovering.
    check({
        {"a flag, taken down",
         "",
         demolish(flag),
         {"-1 flags; after 1: That can't be done now.", "rank 4: -1 flags", "rank 3: You don't have permission to do that.",
          "allianceBuilding 6 burn: -1 flags"},
         "rank 4; rank 3; allianceBuilding 6 burn"},
        {"the palace, taken down",
         "",
         demolish(palace),
         {"-1 buildings, -8 flags; after 1: That can't be done now.", "rank 4: You don't have permission to do that.",
          "allianceBuilding 1 burn: A burning palace can't be demolished.", "allianceBuilding 1 recover: -1 buildings, -8 flags"},
         "rank 4; allianceBuilding 1 burn; allianceBuilding 1 recover"},
        {"another's palace, taken down", "", demolish(foreign), {"That can't be done now."}},
        {"a fire, put out for gold",
         "allianceBuilding 1 burn",
         restore(palace, GOLD),
         {"-500 Gold; after 1: That building is unharmed.", "499 Gold: You don't have enough gold.", "rank 1: -500 Gold",
          "joined 86400: -500 Gold", "joined 86399: You have to be a member for a day first.", "allianceBuilding 1 recover: -500 Gold",
          "alliance none: That can't be done now."},
         "rank 1; joined 86400; joined 86399; allianceBuilding 1 recover; alliance none"},
        {"another's fire, put out for gold", "", restore(foreign, GOLD), {"That can't be done now."}},
        {"a fire, put out for points",
         "allianceBuilding 1 burn",
         restore(palace, BONUS),
         {"-2000 points of the alliance; after 1: That building is unharmed.", "joined 0: -2000 points of the alliance",
          "rank 4: -2000 points of the alliance", "rank 3: You don't have permission to do that.",
          "alliancePoints 2000: -2000 points of the alliance", "alliancePoints 1999: The alliance doesn't have enough points.",
          "allianceBuilding 1 recover: -2000 points of the alliance"},
         "joined 0; rank 4; rank 3; alliancePoints 2000; alliancePoints 1999; allianceBuilding 1 recover"},
    });
    const auto now = [&] { return land.getMainBuilding(PALACE); };
    // A fire lasts 7200 seconds and takes 120000 an hour from 400000; afterwards 40000 an hour
    // grow back. Three hours are two of fire and one of growth: 400000 - 240000 + 40000 = 200000.
    // Six hours are two of fire and four of growth: 160000 + 160000 = 320000. The wait for a new
    // palace runs down likewise, 14400 - 3600 = 10800.
    checkFigures({
        {"seconds that a fire has left", [&] { return now().remainBurningTime; }, {{"allianceBuilding 1 burn; clock 1800", 5400}}},
        {"what burns in an hour", [&] { return now().burningSpeed; }, {{"allianceBuilding 1 burn", 120000}}},
        {"what grows again in an hour", [&] { return now().recoverSpeed; }, {{"allianceBuilding 1 recover", 40000}}},
        {"what is left of it",
         [&] { return now().currentHP; },
         {{"", 400000},
          {"allianceBuilding 1 burn; clock 3600", 280000},
          {"allianceBuilding 1 burn; clock 7200; clock 3600", 200000},
          {"allianceBuilding 1 burn; clock 14400; clock 7200", 320000}}},
        {"kinds of main buildings", [&] { return std::ssize(land.getAllianceMainBuildingInfo()); }, {{"", 7}}},
        {"buildings that burn", [&] { return land.getWellDestroyBuildingNum(); }, {{"", 0}, {"allianceBuilding 1 burn", 1}}},
        {"gold that puts out a fire", [&] { return land.getRestoreGold(); }, {{"", 500}}},
        {"points that put it out", [&] { return land.getRestoreBonus(); }, {{"", 2000}}},
        {"seconds until it can be built again", [&] { return now().remainCDTime; }, {{"allianceBuilding 1 destroy; clock 3600", 10800}}},
    });
}

TEST_F(LandRuleBook, OfWhatItYields) {
    countFood();
    layMines({});
    auto& guide = VeskDGetCtrl<allianceGuideCtrl>();
    const auto grant = [&](ItemId resource) { return [&, resource] { land.allocateTaxes(resource); }; };
    const int64_t palace = landBuildingOf(realm, own(), PALACE)->id;
    const auto move = [&] { guide.reqRandomPoint(); };
    // Food is shared evenly and rounded down. The figures fit 200000 for 42 members: 4761 each, so
    // 4761 * 42 = 199962 leave the warehouse and the 38 left over are too few for a second round.
    // With 7 members it is 28571 each and 199997 in all. The gift comes once, and only after the
    // move to the palace.
    check({
        {"food for all",
         "allianceStock 1",
         grant(gIDDef::FOOD),
         {"-199962 Food of the warehouse, +4761 Food; after 1: You don't meet the requirements yet.",
          "allianceStock 0: You don't meet the requirements yet.", "members 7: -199997 Food of the warehouse, +28571 Food",
          "rank 4: You don't have permission to do that."},
         "allianceStock 0; members 7; rank 4"},
        {"honour for all", "", grant(gIDDef::ALLIANCE_HONOR), {"You don't meet the requirements yet."}},
        {"the way to the palace",
         "mapCity me 300 700",
         move,
         {"free; after 1: You don't meet the requirements yet.", "allianceBuilding 1 destroy: Build the alliance palace first.",
          "alliance none: You don't meet the requirements yet."},
         "allianceBuilding 1 destroy; alliance none"},
        {"the way to a building site",
         "mapCity me 300 700",
         [&] {
             // Done in every run, so the repeated move meets a building site too and is refused
             // just as it is for a finished palace.
             change([&](Realm&) { bringBuildingTo(realm, palace, gAllianceBuildingStatus::BUILDING); });
             move();
         },
         {"free; after 1: You don't meet the requirements yet."}},
        {"the gift for it",
         "mapCity me 300 700",
         [&] { move(), client->frames(2), guide.reqGuideReward(); },
         {"+200 Gold, +1 Builder Contract, +3 Speed-up: 1 hour; after 1: You don't meet the requirements yet."}},
        {"the gift from afar", "mapCity me 300 700", [&] { guide.reqGuideReward(); }, {"You don't meet the requirements yet."}},
    });
    // Puts the city that many tiles from the palace along x alone. The distances 15 and 16 mark
    // the border: the first still counts as beside the palace, the second doesn't.
    const auto livesAtPalace = [&](int away) {
        return [&, away] {
            const Tile tile = findLandBuilding(realm, palace)->tile;
            change([&](Realm&) { moveCity(realm, realm.uid(), {homeKingdom, {tile.x + away, tile.y}}); });
            return guide.isCityBesidePalace();
        };
    };
    constexpr int iron = 3;
    const auto richIronMines = [&] {
        // Counts anew before reading, so that a mine put on the map just now is included. The key
        // read is 6000 + 3 = 6003.
        countMines(realm, own());
        return valueIn(realm.read<Territory>(own()).mines, 6000 + iron);
    };
    // Gives the count after minus the count before, so iron mines that were on the land already
    // don't matter: 2 before and 3 after give 1.
    const auto findIron = [&] {
        int64_t more = 0;
        change([&](Realm&) {
            more -= richIronMines();
            const Tile place = *freeTileNear(realm, homeKingdom, findLandBuilding(realm, palace)->tile, 2);
            putObject(realm, newMapObject(gMapObjTypeDef::mapTypeMine, iron), homeKingdom, place);
            more += richIronMines();
        });
        return more;
    };
    checkFigures({{"iron mines when one more is found on its land", findIron, {{"", 1}}},
                  {"whether he lives at the palace, 15 tiles from it", livesAtPalace(15), {{"", 1}}},
                  {"and 16 tiles from it", livesAtPalace(16), {{"", 0}}}});
    // Replaces the counts left by the figures above, so the yields can be foretold. Per mine and
    // hour they are 6000 food, 6000 wood, 1500 iron and 400 mithril; 3 iron mines give 3 * 1500 *
    // 2 = 9000 in two hours.
    layMines({{6001, 1}, {6002, 2}, {6003, 3}, {6004, 4}});
    // Only time since joining is paid, so joined 3600 halves the two hours. A variant's clock
    // comes on top of the 7200 seconds: 86400 more make 26 hours, yet 24 are paid, 24 * 6000 =
    // 144000 food.
    check({
        {"what the mines have yielded",
         "clock 7200",
         [&] { VeskDGetCtrl<allianceBuild>().reqGetAllianceResMineProfit(); },
         {"+12000 Food, +24000 Wood, +9000 Iron, +3200 Mithril; after 1: You don't meet the requirements yet.",
          "joined 3600: +6000 Food, +12000 Wood, +4500 Iron, +1600 Mithril",
          "clock 86400: +144000 Food, +288000 Wood, +108000 Iron, +38400 Mithril", "alliance none: You don't meet the requirements yet."},
         "joined 3600; clock 86400; alliance none"},
    });
    // Moves him outside of the row, so the row starts with his city in another kingdom. This comes
    // last, since the rows above need him at home.
    change([&](Realm&) { moveCity(realm, realm.uid(), {9999, cityPlaceOf(realm, realm.uid()).tile}); });
    check({{"food for all, given from afar", "", grant(gIDDef::FOOD), {"That can't be done away from your kingdom."}}});
}
