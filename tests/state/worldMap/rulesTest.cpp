#include <fmt/format.h>

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/territory/buildings.h"
#include "state/army/army.h"
#include "state/army/troopIds.h"
#include "state/city/buffs.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/autokillCtrl.h"
#include "state/worldMap/cityMoves.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/warHall/warFilters.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
constexpr int attack = worldMapTipButtonType_gongji, rally = worldMapTipButtonType_jijie, join = worldMapTipButtonType_xuanZhan,
              gather = worldMapTipButtonType_caiji, explore = worldMapTipButtonType_tansuo,
              reinforce = worldMapTipButtonType_shibingYuabzhu, transport = worldMapTipButtonType_ziyuanYuanzhu,
              escort = worldMapTipButtonType_bangzhuyayun, guard = worldMapTipButtonType_xiefang, build = worldMapTipButtonType_jianzao;
constexpr ItemId windOfDesert = 500201, hornOfReturn = 500101, drink = staminaItems[0];
constexpr int64_t monstersAreWeaker = 5090;  // of buffs.csv

Realm& realm() { return Realm::running(); }
Uid me() { return realm().uid(); }
int64_t placeNearby(std::string_view kind, int level = 1) {
    MapObject object = newMapObject(findMapObjectKind(kind)->type, findMapObjectKind(kind)->subType, level);
    realm().perform("test", [&](Realm& realm) { return object = putObjectNear(realm, object, me()).value(), 0; });
    return object.id;
}
void holdFor(Uid lord, int64_t place) {
    MapObject held = findObject(realm(), place).value();
    held.holder = lord;
    realm().perform("test", [&](Realm& realm) { return updateObject(realm, held), 0; });
}
/// Whom anybody may attack.
Uid neighbour(bool isAlly) {
    constexpr int wholeMap = 1800;
    for (const Uid lord : lordsNear(realm(), me(), wholeMap))
        if (areAllies(realm(), lord, me()) == isAlly && castleLevelOf(realm(), lord) >= 20 && !isSafe(realm(), lord)) return lord;
    return 0;
}
int64_t cityOf(Uid lord) { return cityObjectOf(realm(), lord).id; }
std::function<void()> send(int purpose, int64_t goal, int64_t soldiers = 100) {
    return [=] { mapCtrl().reqDispatch({.purpose = purpose, .goal = goal, .troops = bestTroopsOf(realm(), me(), soldiers)}); };
}
int64_t newestMarch() {
    const Marches marches = marchesOf(realm(), me());
    return marches.empty() ? 0 : marches.back()->id;
}
}  // namespace

TEST_F(RuleBook, OfMarchesIntoTheWild) {
    prepare("city 30; vip 10; army; heroes 20; alliance SQR 1; mapCity me 300 300; monsterLevel 8; activity 9001626 close");
    client->realm().give(gIDDef::STAMINA, 1000);
    const int64_t field = placeNearby("food", 3), taken = placeNearby("wood", 3), ruins = placeNearby("ruins"),
                  weak = placeNearby("monster"), strong = placeNearby("monster", 9), stronger = placeNearby("monster", 10),
                  boss = placeNearby("roc");
    holdFor(neighbour(false), taken);
    const auto withHero = [&] {
        mapCtrl().reqDispatch({.purpose = attack, .goal = weak, .troops = bestTroopsOf(realm(), me(), 10), .heroes = {{.heroID = 1718}}});
    };
    const auto withArtifact = [&] {
        mapCtrl().reqDispatch(
            {.purpose = attack, .goal = weak, .troops = bestTroopsOf(realm(), me(), 10), .arms = bestArmsOf(realm(), me(), false)});
    };
    check({
        {"hunting",
         "",
         send(attack, weak),
         {"-5 Stamina; after 3: All your marches are under way.", "4 Stamina: You don't have enough stamina.",
          "kill 1000000: There aren't enough soldiers in the city.", "mapMode remains: That is in another kingdom."},
         "kill 1000000; mapMode remains"},
        {"hunting with a hero",
         "",
         withHero,
         {"-5 Stamina; after 1: A hero or artifact is away from the city.", "4 Stamina: You don't have enough stamina."}},
        {"hunting with an artifact",
         "",
         withArtifact,
         {"-5 Stamina; after 1: A hero or artifact is away from the city.", "4 Stamina: You don't have enough stamina."}},
        {"hunting one above the highest that he has killed",
         "",
         send(attack, strong),
         {"-6 Stamina; after 3: All your marches are under way.", "5 Stamina: You don't have enough stamina."}},
        {"hunting two above it", "", send(attack, stronger), {"Defeat weaker monsters first."}},
        {"hunting with as many as one march takes",
         "",
         send(attack, weak, 100'000),
         {"-5 Stamina; after 3: All your marches are under way.", "4 Stamina: You don't have enough stamina."}},
        {"hunting with one more", "", send(attack, weak, 100'001), {"One march can't take so many soldiers."}},
        {"a rally against a boss",
         "",
         send(rally, boss),
         {"-20 Stamina; after 3: All your marches are under way.", "19 Stamina: You don't have enough stamina.",
          "alliance none: You are not in an alliance."},
         "alliance none"},
        {"gathering", "", send(gather, field), {"free; after 1: You have already sent troops there."}},
        {"gathering where another is", "", send(gather, taken), {"Someone else got there first."}},
        {"driving off who gathers", "", send(attack, taken), {"free; after 3: All your marches are under way."}},
        {"exploring", "", send(explore, ruins), {"free; after 1: You have already sent troops there."}},
        {"occupying a fortress with a rally", "", send(rally, placeNearby("fortress")), {"free; after 3: All your marches are under way."}},
    });
    const auto whole = [&](int purpose, int64_t goal, int64_t soldiers) {
        return [=, this] {
            send(purpose, goal, soldiers)();
            client->frames(2);
            for (int stage = 0; stage < 4 && newestMarch(); ++stage) prepare("finishMarches mine");
        };
    };
    check({
        {"a whole hunt",
         "",
         whole(attack, weak, 50'000),
         {"+10 Gold, +600 Food, +600 Wood, -5 Stamina, +80 Experience; after 1: The target is no longer there.",
          "4 Stamina: You don't have enough stamina."}},
        {"a whole hunt of a stronger one",
         "",
         whole(attack, strong, 50'000),
         {"+30 Gold, +10000 Food, +10000 Wood, -6 Stamina, +1700 Experience; after 1: The target is no longer there.",
          "5 Stamina: You don't have enough stamina."}},
        {"whole rallies against a boss",
         "",
         whole(rally, boss, 50'000),
         {"+90 Gold, -20 Stamina, +17500 Experience, +2 100,000 Food, +2 10,000 Wood, +2 100,000 Wood, +1 100,000 Iron, +1 100 Gold, +1 "
          "Water of the Spring of Revival; after 1: The target is no longer there.",
          "19 Stamina: You don't have enough stamina."}},
        {"a load from a field", "", whole(gather, field, 100), {"+2856 Food"}},
        {"all that a field holds", "", whole(gather, field, 50'000), {"+110000 Food; after 1: The target is no longer there."}},
    });
    const auto rallies = [&] {
        constexpr int most = 9;
        int count = 0;
        for (; findObject(realm(), boss) && count < most; ++count) whole(rally, boss, 20'000)();
        return count;
    };
    const auto isSevenfold = [&] {
        send(explore, placeNearby("ruins", 7))();
        client->frames(2);
        prepare("finishMarches mine");
        const auto& found = findMarch(realm(), newestMarch())->yield;
        return !found.empty() && std::ranges::none_of(found, [](const ItemStack& each) { return each.count % 7; });
    };
    const auto fallen = [&](int purpose, int64_t goal, int64_t soldiers, bool areWeak = false) {
        return [=] {
            if (areWeak) change([](Realm& realm) { startBuff(realm, buffFrom(monstersAreWeaker, gBuffSource::CITY)); });
            return prospectOf(realm(), me(), {.purpose = purpose, .goal = goal, .troops = bestTroopsOf(realm(), me(), soldiers)}).losses;
        };
    };
    checkFigures(
        {{"small rallies until a boss falls", rallies, {{"", 5}}},
         {"whether ruins of level 7 hold seven times as much", isSevenfold, {{"", 1}}},
         {"soldiers who fall in a hunt", fallen(attack, strong, 1000), {{"", 17}}},
         {"soldiers who fall while monsters are weaker", fallen(attack, strong, 1000, true), {{"", 15}}},
         {"soldiers who fall in a rally", fallen(rally, boss, 20'000), {{"lord 29", 1339}, {"lord 30", 1337}, {"lord 39", 1312}}}});
}

TEST_F(RuleBook, OfMarchesToLords) {
    prepare("city 30; vip 10; army; alliance SQR 1");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::CRYSTAL, gIDDef::GOLD}) client->realm().give(id, 100'000'000);
    const Uid ally = neighbour(true), foe = neighbour(false);
    const std::string shield = fmt::format("shield {} 600", foe);
    const auto bringTo = [](Uid lord, std::vector<ItemStack> goods) {
        return [=] { mapCtrl().reqDispatch({.purpose = transport, .goal = cityOf(lord), .resources = goods}); };
    };
    const auto bring = [&](std::vector<ItemStack> goods) { return bringTo(ally, std::move(goods)); };
    const int64_t load = marketLoadOf(realm(), me());
    std::vector<Uid> allies = membersOf(realm(), allianceIdOf(realm(), me()));
    std::erase_if(allies, [](Uid lord) { return lord == me() || !embassyRoomOf(realm(), lord); });
    const Uid host = std::ranges::min(allies, {}, [](Uid lord) { return embassyRoomOf(realm(), lord); });
    const int64_t room = embassyRoomOf(realm(), host);
    const Uid greatest = std::ranges::max(allies, {}, [](Uid lord) { return castleLevelOf(realm(), lord); });
    check({
        {"attacking a lord",
         "",
         send(attack, cityOf(foe)),
         {"free; after 3: All your marches are under way.", "kill 1000000: There aren't enough soldiers in the city."},
         "kill 1000000"},
        {"attacking him under a shield", shield, send(attack, cityOf(foe)), {"This city is protected by a peace shield."}},
        {"attacking an ally", "", send(attack, cityOf(ally)), {"You can't attack your own side."}},
        {"a rally against a lord",
         "",
         send(rally, cityOf(foe)),
         {"free; after 3: All your marches are under way.", "alliance none: You are not in an alliance."},
         "alliance none"},
        {"reinforcing an ally",
         "",
         send(reinforce, cityOf(ally)),
         {"free; after 1: You have already sent troops there.", "alliance none: That is for allies only."},
         "alliance none"},
        {"as many as an ally's embassy holds",
         "city 100 10; army",
         send(reinforce, cityOf(host), room),
         {"free; after 1: You have already sent troops there."}},
        {"one more than it holds",
         "city 100 10; army",
         send(reinforce, cityOf(host), room + 1),
         {"There is no room there for more soldiers."}},
        {"reinforcing a stranger", "", send(reinforce, cityOf(foe)), {"That is for allies only."}},
        {"food for an ally",
         "",
         bring({{gIDDef::FOOD, load}}),
         {"-5000000 Food; after 3: All your marches are under way.", "4999999 Food: You don't have enough resources.",
          "alliance none: That is for allies only."},
         "alliance none"},
        {"food for an ally whom he helps",
         fmt::format("march me reinforce {} {}", tileOf(realm(), ally).x, tileOf(realm(), ally).y),
         bring({{gIDDef::FOOD, 1}}),
         {"-1 Food; after 2: All your marches are under way.", "0 Food: You don't have enough resources."}},
        {"more food than the market sends", "", bring({{gIDDef::FOOD, load + 1}}), {"That is more than your market can send."}},
        {"as much crystal as it sends",
         "",
         bringTo(greatest, {{gIDDef::CRYSTAL, load / 96}}),
         {"-52083 Crystal; after 3: All your marches are under way.", "52082 Crystal: You don't have enough resources."}},
        {"more of it", "", bringTo(greatest, {{gIDDef::CRYSTAL, load / 96 + 1}}), {"That is more than your market can send."}},
        {"gold for an ally", "", bring({{gIDDef::GOLD, 1}}), {"That can't be done now."}},
        {"reinforcing his own city", "", send(reinforce, cityOf(me())), {"That can't be done now."}},
        {"food for himself", "", bringTo(me(), {{gIDDef::FOOD, 1}}), {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfMarchesUnderWay) {
    prepare("city 30; vip 10; army; alliance SQR 5");
    client->realm().give(gIDDef::GOLD, 100'000);
    constexpr ItemId faster = 500201, muchFaster = 500202, boots = 311701, home = 500101, rallyHome = 500102;
    for (const ItemId id : {faster, muchFaster, boots, home, rallyHome}) client->realm().give(id, 30);
    const int64_t foe = cityOf(neighbour(false));
    const auto use = [](ItemId item, bool buys = false) { return [=] { mapCtrl().reqUseMarchItem(newestMarch(), item, buys); }; };
    const auto recall = [] { mapCtrl().reqBackQueueById(newestMarch()); };
    const auto bar = [] { mapCtrl().reqSetQueueForbidSpeed(newestMarch(), true); };
    send(attack, foe)();
    client->frames(2);
    check({
        {"recalling troops under way", "", recall, {"You need a Horn of Return to recall a march under way."}},
        {"a horn for them",
         "",
         use(home),
         {"-1 Horn of Return; after 1: It is too late for that on this march.", "0 Horn of Return: You don't have enough of it."}},
        {"a horn from the shop",
         "",
         use(home, true),
         {"-100 Gold; after 1: It is too late for that on this march.", "99 Gold: You don't have enough gold."}},
        {"a rally's horn for them", "", use(rallyHome), {"That can't be done now."}},
        {"Courier's Boots, which only help in Atlantis", "", use(boots), {"That can't be done now."}},
        {"a rule for a rally that there isn't", "", bar, {"The rally has left or was dissolved."}},
    });
    const auto left = [&](ItemId item) {
        return [=, this] {
            const int64_t before = findMarch(realm(), newestMarch())->ends - realm().now();
            use(item)();
            client->frames(2);
            return (findMarch(realm(), newestMarch())->ends - realm().now()) * 100 / before;
        };
    };
    checkFigures({{"per cent of the way that one wind leaves", left(faster), {{"", 75}}},
                  {"per cent that a storm leaves", left(muchFaster), {{"", 50}}}});
    send(rally, foe)();
    client->frames(2);
    check({
        {"recalling a rally that gathers", "", recall, {"free; after 1: You need a Horn of Return to recall a march under way."}},
        {"a wind for a rally that gathers", "", use(faster), {"This march can't be sped up."}},
        {"a rule for his rally", "", bar, {"free"}},
        {"a wind in the remains",
         "mapMode remains; mapPut fortress; marchTo me occupy fortress",
         use(faster),
         {"-1 Desert Wind; after 10: This march can't be sped up.", "0 Desert Wind: You don't have enough of it.",
          "remainsBoost me 5015 1 600: This march can't be sped up."},
         "remainsBoost me 5015 1 600"},
        {"Courier's Boots there",
         "mapMode atlantis; mapPut fortress; marchTo me occupy fortress",
         use(boots),
         {"-1 Courier's Boots; after 5: This march can't be sped up.", "0 Courier's Boots: You don't have enough of it."}},
        {"a horn for a rally that gathers", "", use(rallyHome), {"It is too late for that on this march."}},
        {"a horn for a rally that has left",
         "finishMarches mine",
         use(rallyHome),
         {"-1 Great Horn of Return; after 1: That can't be done now.", "0 Great Horn of Return: You don't have enough of it."}},
        {"a common horn for it", "finishMarches mine", use(home), {"That can't be done now."}},
    });
}

TEST_F(RuleBook, OfRalliesAndEscorts) {
    prepare("city 30; vip 10; army; alliance SQR 1; escort");
    client->realm().give(gIDDef::STAMINA, 1000);
    placeNearby("roc");
    prepare("marchTo ally rally roc");
    const auto isAlliesRally = [](const MarchRecord& march) { return leadsRally(march) && areAllies(realm(), march.lord, me()); };
    const int64_t led = marchesThat(realm(), isAlliesRally).front()->id;
    const auto joinLed = [=] { mapCtrl().reqDispatch({.purpose = join, .rally = led, .troops = bestTroopsOf(realm(), me(), 100)}); };
    const auto cart = [] {
        const auto carts = marchesThat(realm(), [](const MarchRecord& march) { return isInvitedTo(realm(), me(), march); });
        return carts.empty() ? nullptr : carts.front();
    };
    const auto accept = [&] { VeskDGetCtrl<escortAssistCtrl>().reqAcceptAssist(cart() ? cart()->lord : 0); };
    const auto decline = [&] { VeskDGetCtrl<escortAssistCtrl>().reqRejectAssist(cart() ? cart()->lord : 0); };
    const auto help = [&] {
        if (!cart()) prepare("escort");
        mapCtrl().reqDispatch({.purpose = escort, .rally = cart()->id, .troops = bestTroopsOf(realm(), me(), 10)});
        client->frames(2);
        for (int stage = 0; stage < 4; ++stage) prepare("finishMarches");
    };
    check({
        {"joining an ally's rally",
         "",
         joinLed,
         {"-20 Stamina; after 1: You have already sent troops there.", "19 Stamina: You don't have enough stamina.",
          "alliance none: That is for allies only.", "finishMarches others: The rally has left or was dissolved."},
         "alliance none; finishMarches others"},
        {"forbidding to speed up an ally's rally",
         "",
         [=] { mapCtrl().reqSetQueueForbidSpeed(led, true); },
         {"You don't have permission to do that."}},
        {"agreeing to escort a cart", "", accept, {"free", "alliance none: It is too late for that on this march."}, "alliance none"},
        {"letting a cart go alone",
         "",
         decline,
         {"free; after 1: It is too late for that on this march.", "alliance none: It is too late for that on this march."},
         "alliance none"},
        {"escorting carts", "", help, {"free; after 3: You can't escort any more caravans today."}},
        {"escorting a rally",
         "",
         [=] { mapCtrl().reqDispatch({.purpose = escort, .rally = led, .troops = bestTroopsOf(realm(), me(), 10)}); },
         {"That can't be done now."}},
    });
    const auto mayBeInvited = [] {
        const Uid ally = membersOf(realm(), allianceIdOf(realm(), me())).back();
        return !realm().perform("test", [=](Realm& realm) { return inviteToEscort(realm, ally, me()); });
    };
    checkFigures({{"whether an ally may ask him for an escort", mayBeInvited, {{"city 11", 0}, {"city 12", 1}, {"mapMode pyramid", 0}}}});
    client->realm().give(windOfDesert, 2);
    const auto speedUp = [](auto march) { return [=] { mapCtrl().reqUseMarchItem(march(), windOfDesert, false); }; };
    const auto alliesOwn = speedUp([=] { return led; });
    const auto ownJoined = speedUp([] { return newestMarch(); });
    const auto whoJoinsHis = speedUp([] { return membersOfRally(realm(), newestMarch()).at(0)->id; });
    check({{"hastening who comes to his rally",
            "marchTo me rally roc; joinRally 1",
            whoJoinsHis,
            {"-1 Desert Wind; after 2: You don't have enough of it.", "0 Desert Wind: You don't have enough of it."}},
           {"hastening an ally's rally", "finishMarches others", alliesOwn, {"You don't have permission to do that."}}});
    const auto admitFrom = [=](double level) { change([=](Realm& realm) { changeMarch(realm, led).terms.lowestLevel = level; }); };
    const double own = *serviceFunctions::getArmyViewLev(bestTroopsOf(realm(), me(), 100).begin()->first) / 10.;
    admitFrom(own + 1);
    check({{"joining a rally for higher soldiers than his", "", joinLed, {"The rally doesn't take these troops."}}});
    admitFrom(own);
    check({{"joining a rally for soldiers like his",
            "",
            joinLed,
            {"-20 Stamina; after 1: You have already sent troops there.", "19 Stamina: You don't have enough stamina."}}});
    joinLed();
    prepare("finishMarches mine");
    const auto useHorn = [] { mapCtrl().reqUseMarchItem(newestMarch(), hornOfReturn, false); };
    check({{"a horn for his troops there, who may simply leave", "", useHorn, {"It is too late for that on this march."}},
           {"hastening a rally that he has joined",
            "finishMarches others",
            ownJoined,
            {"-1 Desert Wind; after 2: You don't have enough of it.", "0 Desert Wind: You don't have enough of it."}}});
    change([=](Realm& realm) { changeMarch(realm, led).terms.forbidsSpeedUps = true; });
    check({{"hastening it when its leader forbids that", "finishMarches others", ownJoined, {"This march can't be sped up."}}});
}

TEST_F(RuleBook, OfThoseWhoHelp) {
    prepare(
        "city 30; vip 10; army; alliance SQR 5; mapPut fort; mapPut allianceIron; station 1; marchTo ally reinforce city; marchTo ally "
        "guard fort");
    for (const ItemId id : {windOfDesert, hornOfReturn}) client->realm().give(id, 5);
    const auto marchThat = [](auto fits) { return marchesThat(realm(), fits).at(0)->id; };
    const auto isAt = [](int type, MarchRecord::Stage stage) {
        return [=](const MarchRecord& march) {
            return march.goal.type == type && march.stage == stage && areAllies(realm(), march.lord, me());
        };
    };
    using namespace gMapObjTypeDef;
    using enum MarchRecord::Stage;
    const int64_t guards = marchThat(isAt(mapObjTypeAllianceBuild, Out)), helper = marchThat(isAt(mapObjTypePlayer, AtWork)),
                  coming = marchThat(isAt(mapObjTypePlayer, Out));
    const MapObject fort = findMarch(realm(), guards)->goal;
    const int64_t mine = landBuildingOf(realm(), allianceIdOf(realm(), me()), firstAllianceResourceBid + 2)->id;
    const auto sendBack = [](int64_t march) { return [=] { mapCtrl().reqBackQueueById(march); }; };
    const auto speedUp = [](int64_t march) { return [=] { mapCtrl().reqUseMarchItem(march, windOfDesert, false); }; };
    const auto look = [](const MapObject& at) { return [=] { mapCtrl().reqMapObjInfo(at.x, at.y, at.id, at.mapId); }; };
    const MapObject strangers = cityObjectOf(realm(), neighbour(false));
    const int64_t ownPlace = placeNearby("fortress");
    holdFor(me(), ownPlace);
    check({
        {"sending an ally's guards home",
         "",
         sendBack(guards),
         {"free; after 1: It is too late for that on this march.", "rank 3: You don't have permission to do that.", "rank 4: free"},
         "rank 3; rank 4"},
        {"sending helpers home", "", sendBack(helper), {"free; after 1: It is too late for that on this march."}},
        {"hastening an ally who comes to help",
         "",
         speedUp(coming),
         {"-1 Desert Wind; after 5: You don't have enough of it.", "0 Desert Wind: You don't have enough of it.",
          "alliance none: You don't have permission to do that."},
         "alliance none"},
        {"calling an ally back with a horn",
         "",
         [=] { mapCtrl().reqUseMarchItem(coming, hornOfReturn, false); },
         {"You don't have permission to do that."}},
        {"hastening an ally who guards", "", speedUp(guards), {"You don't have permission to do that."}},
        {"guarding the alliance's fort",
         "",
         send(guard, fort.id),
         {"free; after 1: You have already sent troops there.", "alliance none: That is for allies only."},
         "alliance none"},
        {"guarding a place that he holds", "", send(guard, ownPlace), {"free; after 1: You have already sent troops there."}},
        {"building what stands", "", send(build, fort.id), {"The target is no longer there."}},
        {"gathering in the alliance's mine",
         "",
         send(gather, mine),
         {"free; after 1: You have already sent troops there.", "alliance none: That is for allies only.",
          "city 9: Raise your castle's level first.", "city 10: free"},
         "alliance none; city 9; city 10"},
        {"looking at an ally's guards", "", look(fort), {"free", "alliance none: That is for allies only."}, "alliance none"},
        {"looking at a stranger's", "", look(strangers), {"That is for allies only."}},
    });
    const auto figures = [=](auto figure) {
        return [=] {
            const MarchOrder order{.purpose = gather, .troops = bestTroopsOf(realm(), me(), 500)};
            return figure(mapCtrl().getMarchFigures(order, findObject(realm(), mine).value()));
        };
    };
    checkFigures({
        {"iron from the mine", figures([](const auto& figures) { return figures.yield.count; }), {{"", 2261}, {"clock 172500", 731}}},
        {"how long that takes", figures([](const auto& figures) { return figures.work; }), {{"", 768}, {"clock 172500", 245}}},
        {"soldiers whom his fortress holds", [=] { return roomInPlace(realm(), findObject(realm(), ownPlace).value()); }, {{"", 600'000}}},
    });
    change([=](Realm& realm) {
        bringBuildingTo(realm, mine, gAllianceBuildingStatus::BUILD);
        cedeBuilding(realm, fort.id, allianceIdOf(realm, neighbour(false)));
    });
    check({{"gathering in a mine that isn't finished", "", send(gather, mine), {"The target is no longer there."}},
           {"a rally against another alliance's fort", "", send(rally, fort.id), {"free; after 3: All your marches are under way."}}});
}

/// What reaches an ally, and what an enemy would find.
TEST_F(RuleBook, OfGoodsOnTheirWay) {
    prepare("city 30; army; alliance SQR 1");
    client->realm().give(gIDDef::FOOD, 20'000'000 - client->realm().count(gIDDef::FOOD));
    const Uid ally = neighbour(true);
    const auto received = [=, this](int64_t sent) {
        return [=, this] {
            const int64_t before = countOf(realm(), ally, gIDDef::FOOD);
            mapCtrl().reqDispatch({.purpose = transport, .goal = cityOf(ally), .resources = {{gIDDef::FOOD, sent}}});
            client->frames(2);
            prepare("finishMarches mine");
            return countOf(realm(), ally, gIDDef::FOOD) - before;
        };
    };
    const auto open = [] {
        const auto stock = unprotectedStockOf(realm(), me());
        return stock.empty() ? 0 : stock.front().count;
    };
    const std::vector<Uid> greatest = lordsOfSize(realm(), 100, 200);
    const Uid foe = *std::ranges::find_if(greatest, [](Uid lord) { return !areAllies(realm(), lord, me()); });
    const std::string raid = fmt::format("city 10; army; shield me 0; marchTo {} attack city; finishMarches others", foe);
    const auto perCentHurt = [] {
        const int64_t hurt = battle::countOf(realm().read<Army>(me()).wounded);
        return 100 * hurt / (hurt + battle::countOf(troopsOf(realm(), me())));
    };
    checkFigures({{"food that an ally gets of 40,000", received(40'000), {{"", 37600}, {"city 10", 31200}}},
                  {"per cent of his soldiers who fall when the city is taken", perCentHurt, {{raid, 29}}},
                  {"food that an enemy would find",
                   open,
                   {{"", 14000000}, {"city 1", 19992500}, {"give 1022 50000", 14000000}, {"mapMode remains", 0}}}});
}

TEST_F(RuleBook, OfAutomaticHunts) {
    prepare("city 30; vip 10; army; monsterLevel 8; mapCity me 300 300");
    client->realm().give(gIDDef::STAMINA, 1000);
    client->realm().give(drink, 2 - client->realm().count(drink));
    change([](Realm& realm) {
        realm.player<Army>().presets[1].troops = bestTroopsOf(realm, me(), 1000);
        startBuff(realm, buffFrom(huntingTimeBuff, gBuffSource::CITY));
    });
    AutoHunt setup{.autoState = true, .compileIndex = 1, .minLevel = 1, .maxLevel = 5, .autoUseItem = true};
    const auto hunt = [&](auto... choose) {
        AutoHunt chosen = setup;
        (choose(chosen), ...);
        return [=] { VeskDGetCtrl<autokillCtrl>().reqAutokillStart(chosen); };
    };
    const auto with = [](int marches) { return [=](AutoHunt& hunt) { hunt.userQueueNum = marches; }; };
    const auto drinking = [](int64_t drinks) { return [=](AutoHunt& hunt) { hunt.itemList[drink] = drinks; }; };
    check({
        {"a hunt",
         "",
         hunt(),
         {"-5 Stamina ... free", "4 Stamina: No hunt: there is too little stamina.",
          "kill 1000000: No hunt: too few of the preset's troops are in the city."},
         "kill 1000000"},
        {"a hunt with more marches than at most", "college", hunt(with(4)), {"That can't be done now."}},
        {"a hunt with none", "", hunt(with(0)), {"That can't be done now."}},
        {"a hunt with more marches than he has", "vip 1", hunt(with(2)), {"That can't be done now."}},
        {"a hunt with as many drinks as he has", "", hunt(drinking(2)), {"-5 Stamina ... free", "4 Stamina: +5 Stamina, -1 Cup of Coffee"}},
        {"a hunt with one more", "", hunt(drinking(3)), {"That can't be done now."}},
        {"a hunt with none of them", "", hunt(drinking(0)), {"-5 Stamina ... free", "4 Stamina: No hunt: there is too little stamina."}},
        {"three hunts that may not use them",
         "",
         hunt(with(3), drinking(2), [](AutoHunt& hunt) { hunt.autoUseItem = false; }),
         {"-15 Stamina ... free", "14 Stamina: -10 Stamina"}},
        {"a hunt from above to below", "", hunt([](AutoHunt& hunt) { hunt.minLevel = 6; }), {"That can't be done now."}},
        {"a hunt where no prey lives",
         "",
         hunt([](AutoHunt& hunt) { hunt.minLevel = hunt.maxLevel = 25; }),
         {"There is no prey there now."}},
    });
    const auto marches = [&](int wanted) {
        return [=, this] {
            hunt(with(wanted))();
            client->frames(3);
            return std::ssize(marchesOf(realm(), me()));
        };
    };
    const auto levels = [&] {
        constexpr int wanted = 3;
        hunt(with(wanted), [](AutoHunt& hunt) { hunt.minLevel = hunt.maxLevel = 3; })();
        client->frames(3);
        int64_t sum = 0;
        for (const MarchRecord* march : marchesOf(realm(), me())) sum += march->goal.level;
        return sum;
    };
    checkFigures({{"marches of a hunt with one", marches(1), {{"", 1}, {"college", 1}}},
                  {"marches of a hunt with three", marches(3), {{"", 3}, {"vip 1", 0}, {"college", 3}}},
                  {"levels of three monsters of level 3", levels, {{"", 9}}}});
}

TEST_F(RuleBook, OfTheCitysPlace) {
    prepare("city 30");
    client->realm().give(gIDDef::GOLD, 100'000);
    client->realm().give(chosenMove, 2);
    const auto move = [](bool buys) {
        return [=] { mapCtrl().reqMoveCity(mapCtrl().getCitySiteNear({300, 300}).value_or(Tile()), buys); };
    };
    check({
        {"moving the city",
         "",
         move(false),
         {"-1 Advanced Move; after 2: You don't have enough of it.", "0 Advanced Move: You don't have enough of it.",
          "mapMode remains: You can't move your city during a war."},
         "mapMode remains"},
        {"moving it for gold", "", move(true), {"-1500 Gold", "1499 Gold: You don't have enough gold."}},
        {"moving it onto another",
         "",
         [] { mapCtrl().reqMoveCity(tileOf(realm(), neighbour(false)), false); },
         {"There is no free tile there."}},
    });
}

/// On the map of the remains any boost can be had.
TEST_F(RuleBook, OfWhatALordMaySend) {
    prepare("alliance SQR 1");
    check({{"a rally without a Hall of War", "army", send(rally, placeNearby("roc")), {"Build a hall of war first to start a rally."}}});
    const auto of = [](auto limit) { return [=] { return int64_t(limit(realm(), me())); }; };
    const auto capacity = [](HeroList heroes) { return [=] { return marchCapacityOf(realm(), me(), heroes); }; };
    checkFigures({
        {"whether nobody may attack him",
         of([](const Realm& realm, Uid lord) { return isSafe(realm, lord); }),
         {{"city 5; shield me 0", 1}, {"city 6; shield me 0", 0}, {"city 6; shield me 60", 1}, {"city 6; shield me 60; clock 60", 0}}},
        {"marches",
         of(marchQueuesOf),
         {{"city 1", 1},
          {"city 30", 1},
          {"city 30; vip 10", 3},
          {"city 30; college", 4},
          {"city 130; college; vip 10; mapMode remains; remainsBoost me 5101 5 600", 6}}},
        {"soldiers in a march",
         capacity({}),
         {{"city 1", 1000},
          {"city 30", 100000},
          {"city 100 10", 318000},
          {"city 30; mapMode remains; remainsBoost me 30 5000 600", 105000}}},
        {"soldiers in a march that a hero leads", capacity({{.heroID = 1718}}), {{"city 30", 102750}, {"city 30; heroes 20", 101000}}},
        {"soldiers in a rally",
         of(rallyRoomOf),
         {{"city 1", 0},
          {"city 30", 500000},
          {"city 100 10", 1580000},
          {"city 30; mapMode remains; remainsBoost me 5018 5000 600", 505000}}},
        {"marches in a rally",
         [] { return rallySizeOf(realm(), allianceIdOf(realm(), me())); },
         {{"", 5}, {"allianceScience 15 3 0", 8}, {"allianceScience 1 10 5", 7}}},
        {"members of an alliance",
         [] { return memberLimitOf(realm(), allianceIdOf(realm(), me())); },
         {{"", 51}, {"allianceScience 1 10 5", 71}}},
        {"whether it takes no more", [] { return isFull(realm(), allianceIdOf(realm(), me())); }, {{"members 50", 0}, {"members 51", 1}}},
        {"reinforcements", of(embassyRoomOf), {{"city 5", 2100}, {"city 30", 250000}, {"city 100 10", 750000}}},
        {"what the market sends", of(marketLoadOf), {{"city 10", 43000}, {"city 30", 5000000}}},
        {"its tax", of(marketTaxOf), {{"city 10", 220}, {"city 30", 60}}},
        {"what nobody takes", of(protectedStockOf), {{"city 1", 0}, {"city 30", 6000000}, {"city 100 10", 30750000}}},
        {"the highest monster that one march surely beats",
         of(easyPreyLevelOf),
         {{"monsterLevel 25", 1},
          {"city 10; army; monsterLevel 25", 11},
          {"city 12; army; monsterLevel 25", 13},
          {"city 16; army; monsterLevel 25", 18},
          {"city 30; army; monsterLevel 25", 26},
          {"city 30; army; monsterLevel 3", 4}}},
    });
}

TEST_F(RuleBook, OfWaysAndWork) {
    prepare("city 30; army; mapMode remains");
    const MarchTroops soldiers = bestTroopsOf(realm(), me(), 500);
    const auto seconds = [&](MapPlace to, int goal = 0, bool leads = false) {
        return [=] { return MarchBonus(realm(), me()).secondsFor(MarchWay::between(homeKingdom, {100, 100}, to), soldiers, goal, leads); };
    };
    const auto work = [&](std::string_view kind, auto figure) {
        const MapObject field = newMapObject(findMapObjectKind(kind)->type, findMapObjectKind(kind)->subType, 8);
        return [=] { return int64_t(figure(mapCtrl().getMarchFigures({.purpose = gather, .troops = soldiers}, field))); };
    };
    const auto yield = [](const auto& figures) { return figures.yield.count; };
    const auto takes = [](const auto& figures) { return figures.work; };
    constexpr int monster = gMapObjTypeDef::mapObjTypeNpc;
    checkFigures({
        {"a way of fifty tiles",
         seconds({130, 140}),
         {{"", 231}, {"remainsBoost me 5 250 600", 185}, {"remainsBoost me 6 500 600", 347}, {"remainsBoost me 31 250 600", 231}}},
        {"the same to a monster", seconds({130, 140}, monster), {{"", 231}, {"remainsBoost me 31 250 600", 185}}},
        {"the same with a rally", seconds({130, 140}, 0, true), {{"", 231}, {"remainsBoost me 70 250 600", 185}}},
        {"a way of one tile", seconds({101, 100}), {{"", 5}, {"remainsBoost me 5 9000 600", 3}}},
        {"food from a field", work("food", yield), {{"", 14280}, {"remainsBoost me 5016 500 600", 21280}}},
        {"how long that takes",
         work("food", takes),
         {{"", 842}, {"remainsBoost me 17 500 600", 561}, {"remainsBoost me 73 250 600", 674}, {"remainsBoost me 74 250 600", 842}}},
        {"soldiers whom a scout sees", [] { return soldiersSeenAt(realm(), me()); }, {{"", 240'000}, {"troops 803 100", 240'000}}},
        {"mithril from a field", work("mithril", yield), {{"", 595}}},
        {"how long that takes, too", work("mithril", takes), {{"", 714}, {"remainsBoost me 76 250 600", 571}}},
    });
}

TEST_F(RuleBook, OfWhatIsListed) {
    prepare("city 30; alliance SQR 1; shield me 0; marchTo stranger attack city");
    const MarchRecord& raid = *marchesThat(realm(), [](const MarchRecord& march) { return march.goal.holder == me(); }).front();
    const int castle = castleLevelOf(realm(), raid.lord);
    const int64_t power = powerOf(realm(), raid.lord);
    const auto isHidden = [&](const MarchFilters& filters) {
        return [=, id = raid.id] {
            VeskDGetCtrl<allianceWarSettingCtrl>().updateSetting(filters);
            return isFilteredOut(realm(), *findMarch(realm(), id));
        };
    };
    checkFigures({
        {"an attack, when only rallies are hidden", isHidden({.mass = true}), {{"", 0}}},
        {"an attack, when attacks are hidden", isHidden({.single = true}), {{"", 1}}},
        {"an attack of a castle that is great enough", isHidden({.single = true, .level = true, .levelNum = castle}), {{"", 0}}},
        {"an attack of a smaller castle", isHidden({.single = true, .level = true, .levelNum = castle + 1}), {{"", 1}}},
        {"an attack of a lord who is strong enough", isHidden({.single = true, .power = true, .powerNum = power}), {{"", 0}}},
        {"an attack of a weaker lord", isHidden({.single = true, .power = true, .powerNum = power + 1}), {{"", 1}}},
        {"an attack of a weaker lord with a great castle",
         isHidden({.single = true, .level = true, .power = true, .levelNum = castle, .powerNum = power + 1}),
         {{"", 0}}},
    });
}

/// By the bout, and by the castle that they attack.
TEST_F(RuleBook, OfTheRomanSouls) {
    prepare("alliance SQR 1");
    const auto souls = [] {
        const Marches marches = marchesThat(
            realm(), [](const MarchRecord& march) { return march.purpose == marchPurpose::souls && march.goal.holder == me(); });
        return marches.empty() ? 0 : soldiersIn({marches.back()});
    };
    const auto waves = [&] {
        int64_t came = 0;
        for (int bout = 1; bout <= 4; ++bout) {
            came += souls() > 0;
            client->command("cheat finishMarches");
            client->command("clock 240");
        }
        return came;
    };
    checkFigures({{"waves of four that come to a lord: no more once he was beaten twice",
                   waves,
                   {{"city 20; army; activity 8001001 open", 4}, {"city 20; activity 8001001 open", 2}}},
                  {"souls",
                   souls,
                   {{"city 30; activity 8001001 open", 9600},
                    {"city 10; activity 8001001 open", 576},
                    {"city 30; activity 8001001 open; phase 8001001 1", 14400},
                    {"city 30; activity 8001001 open; phase 8001001 15", 168000}}}});
}
