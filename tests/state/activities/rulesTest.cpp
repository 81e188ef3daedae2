#include "state/activities/ancientTreasureCtrl.h"
#include "state/kingdom/lords.h"
#include "state/ruleBook.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/marches/limits.h"
#include "state/worldmap/worldMapDefine.h"

TEST_F(RuleBook, OfTheAncientTreasure) {
    prepare("city 20; army; give 1002 -20000; activity 9001201 open");
    readsOnlyPrices = true;
    also["Boxes"] = [] { return VeskDGetCtrl<ancientTreasureCtrl>().hasExplored(); };
    const auto explore = [&] {
        const Realm& realm = Realm::seen();
        const auto treasure = objectAt(realm, homeKingdom, VeskDGetCtrl<ancientTreasureCtrl>().getPlace().value_or(Tile{}));
        mapCtrl().reqDispatch({.purpose = worldMapDefine::worldMapTipButtonType_tansuo,
                               .goal = treasure.value_or(MapObject{}).id,
                               .troops = bestTroopsOf(realm, realm.uid(), 100)});
        client->frames(2);
        client->command("clock 36000");
    };
    check({
        {"a box", "phase 9001201", explore, {"+1 Boxes; after 1: You have taken this reward already."}},
        {"one while it is still sought", "", explore, {"That can't be done now."}},
    });
}
