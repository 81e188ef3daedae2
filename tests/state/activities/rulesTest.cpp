/*
 * Checks the rules of activity 9001201 by playing them: small actions send troops to the treasure
 * or count hunted monsters, and tables pair each action with the cheats run before it and the
 * outcome expected. The box cases are measured by the change in "Boxes", read from
 * ancientTreasureCtrl.
 */
#include "state/activities/ancientTreasureCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/worldMapDefine.h"

TEST_F(RuleBook, OfTheAncientTreasure) {
    prepare("city 20; army; give 1002 -20000; activity 9001201 open");
    readsOnlyPrices = true;
    also["Boxes"] = [] { return VeskDGetCtrl<ancientTreasureCtrl>().hasExplored(); };
    const auto send = [&] {
        const Realm& realm = Realm::seen();
        // With no place or no object there, the request still goes out with an empty MapObject's
        // id, so the answer comes from the game.
        const auto treasure = objectAt(realm, homeKingdom, VeskDGetCtrl<ancientTreasureCtrl>().getPlace().value_or(Tile{}));
        mapCtrl().reqDispatch({.purpose = worldMapDefine::worldMapTipButtonType_tansuo,
                               .goal = treasure.value_or(MapObject{}).id,
                               .troops = bestTroopsOf(realm, realm.uid(), 100)});
    };
    const auto exploreFor = [&](int seconds) {
        // Takes seconds by value, since the returned action runs after exploreFor has ended. The
        // march is finished by cheat, so the clock measures the exploring alone.
        return [&, seconds] {
            send();
            client->frames(2);
            client->command("cheat finishMarches");
            client->command("clock " + std::to_string(seconds));
        };
    };
    const auto explore = [&] {
        send();
        client->frames(2);
        client->command("clock 36000");
    };
    const auto mapsOfMonsters = [] {
        // Two deeds are counted one by one; together they must yield one map.
        for (int killed = 0; killed < 2; ++killed) change([](Realm& realm) { countDeed(realm, realm.uid(), gDeed::HUNT, 1); });
        return ownCount(812001);
    };
    const auto mapsLeft = [&] {
        mapsOfMonsters();
        client->command("cheat activity 9001201 close");
        return ownCount(812001);
    };
    checkFigures({{"secret maps that two monsters carry", mapsOfMonsters, {{"", 1}, {"activity 9001201 close", 0}}},
                  {"those left when it is over", mapsLeft, {{"", 0}}}});
    // Opening takes 300 seconds, so at 299 no box is counted and a second try finds the troops
    // still there. With 60 seconds of the phase left, 59 are enough.
    check({
        {"a box", "phase 9001201", explore, {"+1 Boxes; after 1: You have taken this reward already."}},
        {"one that he has nearly opened", "phase 9001201", exploreFor(299), {"free; after 1: You have already sent troops there."}},
        {"one that is opened in five minutes",
         "phase 9001201",
         exploreFor(300),
         {"+1 Boxes; after 1: You have taken this reward already."}},
        {"one at the last minute",
         "phase 9001201; phaseLeft 9001201 60",
         exploreFor(59),
         {"+1 Boxes; after 1: You have taken this reward already."}},
        {"one while it is still sought", "", explore, {"That can't be done now."}},
    });
}
