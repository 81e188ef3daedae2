// The ancient treasure is found with a map from the bag.
#include "app/common/helpers/panels.h"
#include "app/constdef/activityDef.h"
#include "app/game/eventCenterView/activityPage.h"
#include "app/text/i18n.h"

static const PlayedElsewhere ancientTreasure(
    gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY, [] { return i18n("activity_text_rules_treasure"); },
    [] {
        VeskDOpenPanel("bagView", {{"itemID", 812001}});
    });
