/*
 * Checks that the realm's goods form a closed circle: what is given has a use, and what is asked
 * for can be had. Goods reads all the tables and sorts the items in them into given, asked and
 * used, by the roles of their columns, then adds whatever the given ones bring or can be merged
 * into. Rules knows the items that the rules mention by number or by name. The first three tests
 * compare these sets, and the last one uses the given items from the bag in a running client.
 * Tables and sources are found by relative paths, so the tests must start in the directory that
 * holds res and src.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "engine/store/table.h"
#include "state/alliance/science/prosperity.h"
#include "state/army/fallen.h"
#include "state/city/buffs.h"
#include "state/city/construction.h"
#include "state/daily/everydayTaskRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/presents.h"
#include "state/kingdom/periods.h"
#include "state/masteries/drawingRead.h"
#include "state/queues/queues.h"
#include "state/ruleWords.h"
#include "state/weapons/miraculousWeaponltCtrl.h"
#include "ui/itemUse.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

// Whatever the realm sells or gives is of use, and whatever something costs can be had.

namespace {
// Bits, so that a column can have two roles, as Gives | Asks. OnlyNames has no bit, and its column
// is therefore passed over. A column that isn't listed in roles counts as Gives.
enum Role { OnlyNames = 0, Gives = 1, Asks = 2, Uses = 4 };
/// These columns with items in them don't just give them.
const std::map<std::string, int> roles = {
    {"allianceBuildings.costRes", Asks},
    {"armies.costRes", Asks},
    {"auctionLots.res", Asks},
    {"boxes.box", OnlyNames},
    {"boxes.items", OnlyNames},
    {"buildingLevels.costItems", Asks},
    {"buildingLevels.costRes", Asks},
    {"buildingLevels.costWE", Asks},
    {"buildingLevels.id", OnlyNames},
    {"buildingStars.costItems", Asks},
    {"buildingStars.costRes", Asks},
    {"buildingStars.id", OnlyNames},
    {"cityAreas.costRes", Asks},
    {"drawingTools.id", Uses},
    {"exchangeMall.exchangeitem", Asks},
    {"exchanges.useItem", Asks},
    {"healingExtras.costRes", Asks},
    {"heroes.fragment", Asks},
    {"heroes.token", Asks},
    {"items.id", OnlyNames},
    {"items.needs", OnlyNames},  // counted with the items that can be had
    {"items.parts", OnlyNames},
    {"items.result", OnlyNames},  // what using one that is given brings
    {"liveGifts.itemId", Uses},
    {"looks.icon", OnlyNames},
    {"looks.id", OnlyNames},
    {"marchItems.id", Uses},
    {"masteryLevels.costs", Asks},
    {"merchantOffers.pricetype", Asks},
    {"pranks.id", Uses},
    {"technologyLevels.resources", Asks},
    {"technologyLevels.wartool", Asks},
    {"treasureCrystals.id", OnlyNames},
    {"treasureMaps.fragments", Gives | Asks},  // gatherers find them
    {"treasureMaps.id", OnlyNames},
    {"warframeExchange.exchangeItem", Asks},
    {"warframes.costRes", Asks},
};

/// What rules ask for by themselves, without a table.
constexpr ItemId spentByRules[] = {ATLANTIS_WAR_SKILL_CAR, TOKEN_ITEM,    awakeStoneID, buildersCrane, everydayTaskRead::fastPass,
                                   presents::waxLetter,    seniorStoneID, springsItem,  treeItem};

using Places = std::map<ItemId, std::string>;  // an item, and a column in which it stands

/// What a cell holds: items, and currencies where it says how many.
void addFrom(std::string_view cell, const std::string& column, Places& places) {
    // Numbers of currencies may stand in a cell for something else, so they count only with an
    // amount after them or in these columns, where a currency stands alone.
    static const std::set<std::string> pricedIn = {"auctionLots.res", "exchangeMall.exchangeitem", "merchantOffers.pricetype"};
    // Takes the digits at hand as an id and steps on. In "500301:2|510701:1" the first id ends at
    // a colon, so the search goes on behind the bar and 2 isn't mistaken for an id. In
    // "500301,510701" only the comma is skipped. A character that is no digit moves it on by one,
    // so the loop ends for any text.
    for (size_t at = 0; at < cell.size();) {
        // At the end of the cell nothing is found and npos comes back; the smaller of the two is
        // then the length.
        const size_t end = std::min(cell.find_first_not_of("0123456789", at), cell.size());
        const ItemId id = std::atoll(cell.data() + at);
        const bool isCounted = end < cell.size() && cell[end] == ':';
        if (backpackltCtrl::getItemType(id) || (gIDDef::contains(id) && (isCounted || pricedIn.contains(column))))
            places.emplace(id, column);
        at = isCounted ? std::min(cell.find('|', end), cell.size()) + 1 : end + 1;
    }
}

// An item keeps the first column under which it was entered, since emplace leaves an existing key
// alone. The messages of the tests name that column.
struct Goods {
    Places given, asked, used;

    // The order matters: first all direct sources, then what follows from them, and at last the
    // conditions of use, which are looked up for the items that can be had.
    Goods() {
        for (const auto& entry : std::filesystem::directory_iterator("res/tables")) readTable(entry.path());
        for (const ItemId id : spentByRules) asked.emplace(id, "a rule");
        given.emplace(DRAWING_ITEM_ID, "the drawing desk");
        given.emplace(prosperityGift, "the alliance's prosperity");
        for (const engine::Value& item : engine::Value::parse(textOf("res/realm/bag.json")).value()["cells"].items())
            given.emplace(item.value("id", ItemId{}), "the first bag");
        // Repeats until a round adds nothing. A box may hold the last part of something whose
        // merging yields another box, so one round isn't enough. The set only grows and the items
        // are finite, so it ends.
        for (size_t before = 0; before < given.size();) {
            before = given.size();
            addWhatTheyBring();
        }
        // What an item needs for its use is both asked for and used: it must be had from
        // somewhere, and it is of use itself.
        for (const auto& [id, column] : given)
            for (const ItemStack& needed : backpackltCtrl::getUseCondition(id, gItemUseCondType::ITEM))
                asked.emplace(needed.id, "items.needs"), used.emplace(needed.id, "items.needs");
    }

private:
    // The first line of a table names its columns. The file's name without its ending and the
    // column's name form the key for roles, such as "heroes.token".
    void readTable(const std::filesystem::path& path) {
        const auto lines = engine::parseCsv(textOf(path));
        for (size_t i = 0; i < lines.front().cells.size(); ++i) {
            const std::string column = path.stem().string() + "." + lines.front().cells[i];
            const int does = valueIn(roles, column, Gives);
            for (size_t line = 1; line < lines.size(); ++line) {
                // Lines may be shorter than the heading; cells that aren't there are left out.
                if (i >= lines[line].cells.size()) continue;
                // Each bit has its own set, so treasureMaps.fragments enters both given and asked.
                for (const auto& [bit, places] : {std::pair(Gives, &given), {Asks, &asked}, {Uses, &used}})
                    if (does & bit) addFrom(lines[line].cells[i], column, *places);
            }
        }
    }
    /// What is in them, and what is made of them.
    void addWhatTheyBring() {
        // Walks a copy, because the loop itself adds to given. What is new gets its turn in the
        // next round.
        for (const auto& [id, column] : Places(given)) {
            const int effect = backpackltCtrl::getResultType(id);
            if (effect == gItemEffectDef::ITEM || effect == gItemEffectDef::GIVE_ITEM)
                for (const ItemStack& each : backpackltCtrl::getResult(id)) given.emplace(each.id, "items.result");
            // Whatever a box may hold counts as given, however rare it is.
            for (const Reward& each : backpackltCtrl::getRandomGiftShowItems(id)) given.emplace(each.id, "boxes.items");
        }
        for (const ItemId id : backpackltCtrl::allItems()) {
            const auto& parts = backpackltCtrl::getMaterialOfMergeItem(id);
            // All parts must be there. The check for none comes first, since all_of holds for an
            // empty list and would make every item without parts count as given.
            if (!parts.empty() && std::ranges::all_of(parts, [this](const ItemStack& part) { return given.contains(part.id); }))
                given.emplace(id, "items.id");
        }
    }
};

bool isUsedFromBag(ItemId id) {
    const int64_t type = backpackltCtrl::getItemType(id);
    // A treasure map counts by its type alone, whatever the other three ways say.
    const bool leadsSomewhere = type == gItemType::TREASUREMAP;
    return isUsedAlone(id) || chosenItemUseOf(backpackltCtrl::getResultType(id)) || backpackltCtrl::getSpeedUpType(id) || leadsSomewhere;
}

/// By its number, or by the name that a definition gives to it.
class Rules {
public:
    // Several constants may share a number, so all names of the id are tried, and one that the
    // rules mention is enough.
    bool know(ItemId id) const {
        const auto [first, last] = names_.equal_range(id);
        return words_.contains(std::to_string(id)) ||
               std::any_of(first, last, [&](const auto& name) { return words_.contains(name.second); });
    }

private:
    static std::multimap<int64_t, std::string> allNames() {
        std::multimap<int64_t, std::string> names;
        // Being a multimap, names keeps every constant when files are merged, also those with
        // equal numbers.
        for (const auto& entry : std::filesystem::directory_iterator("src/base/constants"))
            names.merge(constantsIn(entry.path().filename()));
        return names;
    }
    std::set<std::string, std::less<>> words_ = wordsOfRules();
    std::multimap<int64_t, std::string> names_ = allNames();
};
}  // namespace

TEST(Goods, WhateverIsSoldOrGivenIsOfUse) {
    const TestClient client;
    const Goods goods;
    const Rules rules;
    // A std::function, so that it can call itself: a part is of use when the whole made from it
    // is. The chain ends at an item that is part of nothing, where whole is 0.
    const std::function<bool(ItemId)> isOfUse = [&](ItemId id) {
        const ItemId whole = backpackltCtrl::getItemIDByMaterial(id);
        return isUsedFromBag(id) || goods.used.contains(id) || goods.asked.contains(id) || rules.know(id) || (whole && isOfUse(whole));
    };
    // The results of items and boxes enter given unsorted, so ids that are neither items nor
    // currencies are passed over here.
    for (const auto& [id, column] : goods.given)
        if (backpackltCtrl::getItemType(id) || gIDDef::contains(id))
            EXPECT_TRUE(isOfUse(id)) << column << " gives " << id << ", " << itemDesRead::getName(id) << ", for which nobody has a use";
}

TEST(Goods, WhateverIsAskedForCanBeHad) {
    const TestClient client;
    const Goods goods;
    for (const auto& [id, column] : goods.asked)
        EXPECT_TRUE(goods.given.contains(id)) << column << " asks for " << id << ", " << itemDesRead::getName(id) << ", which nobody gives";
    // The parts are checked on their own, because roles counts items.parts as names and they never
    // reach asked from there.
    for (const ItemId whole : backpackltCtrl::allItems())
        for (const ItemStack& part : backpackltCtrl::getMaterialOfMergeItem(whole))
            EXPECT_TRUE(goods.given.contains(part.id)) << whole << " is made of " << part.id << ", which nobody gives";
}

TEST(Goods, EveryBoxAndPackCanBeHad) {
    const TestClient client;
    const Goods goods;
    // Starts from the list of all items, not from given, so a box that stands in no source at all
    // is noticed.
    for (const ItemId id : backpackltCtrl::allItems())
        if (backpackltCtrl::getResultType(id) == gItemEffectDef::GIVE_ITEM || !backpackltCtrl::getRandomGiftShowItems(id).empty())
            EXPECT_TRUE(goods.given.contains(id)) << id << ", " << itemDesRead::getName(id) << ", is given by nobody";
}

namespace {
/// Uses one as from the bag, agrees to what is asked, and gives what came of it.
std::string useFromBag(TestClient& client, ItemId id) {
    const int64_t before = client.realm().count(id);
    itemLogic::useItemsLine(id, before);
    // Either button is tapped only when it is in sight, so an item that opens neither of these
    // panels passes straight through.
    for (const char* next : {"itemSingleUse/Button_use", "commonPromptBox/Button_yes"}) {
        client.frames(2);
        if (client.sees(next)) play::tap(next);
    }
    client.frames(4);
    if (client.realm().count(id) == before && client.panels().empty()) client.wait(1);  // on the way to the map
    // The order decides the answer: a smaller count means "used" even with a panel still open.
    // Then come the names of the open panels, then the map, and "nothing" is left for an item
    // without any visible effect.
    if (client.realm().count(id) < before) return "used";
    if (!client.panels().empty()) return client.panels();
    return VeskDCurrentSceneShowView("worldMapView") ? "worldMapView" : "nothing";
}
}  // namespace

TEST(Goods, WhatCanBeUsedFromTheBagIs) {
    using namespace gQueueTypeDef;
    TestClient client;
    client.command("cheat city 40");
    client.command("cheat army");  // somebody has to eat the rations
    client.command("cheat tutorials");
    client.wait(1);
    // Ten days of work in each of these queues, so that a speed-up finds something to shorten and
    // isn't over after the first few items.
    client.realm()->perform("test", [](Realm& realm) {  // for speed-ups of every kind
        for (const int work : {free_build_queue, hostpital_queue, technology_upgrade_queue, barracks_queue, endless_treasure_queue,
                               armor_forging, craft_study})
            realm.player<Queues>().start(work, 10 * span::day, {});
        return gErrDef::Err_None;
    });
    // The loop holds a reference to a member of the temporary Goods, which keeps the whole object
    // alive until the loop ends.
    for (const auto& [id, column] : Goods().given) {
        if (!backpackltCtrl::getItemType(id) || !backpackltCtrl::canUse(id)) continue;
        if (backpackltCtrl::getFlow(id) == "goToRevival") continue;  // to a building: revival.play goes there
        client.realm().give(id, 2);
        client.realm()->player<Buffs>() = {};  // some boosts would spoil others
        const std::string end = useFromBag(client, id);
        // An open panel or the map is as good as a smaller count here; it is enough that something
        // happened.
        EXPECT_NE(end, "nothing") << id << ", " << itemDesRead::getName(id);
        // Panels left open would pass for the effect of the next item, as useFromBag takes them
        // for an answer.
        VeskDRemoveAllPanelFromManager();
        // The next item has to start from the city again, or the map would still be showing and
        // count as its effect.
        if (end == "worldMapView") {
            VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY});
            client.wait(1);
        }
    }
}
