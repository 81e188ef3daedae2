// The ancient treasure is found with a map from the bag, and the map with a monster.
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/wholeDefineTask.h"
#include "app/game/eventCenterView/activityPage.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/text/i18n.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/items/backpackCtrl.h"

static const PlayedElsewhere ancientTreasure(
    gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY, [] { return i18n("activity_text_rules_treasure"); },
    [] {
        if (VeskDGetCtrl<ancientTreasureCtrl>().hasExplored()) return VeskDShowMsgTip(i18n("AncienTreasure_text_explored"));
        constexpr ItemId secretMap = 812001;
        if (VeskDGetCtrl<backpackCtrl>().getItemCount(secretMap) > 0) {
            VeskDOpenPanel("bagView", {{"itemID", secretMap}});
            return;
        }
        VeskDRemoveAllPanelFromManager();
        mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::KILL_MONSTER);
    });
