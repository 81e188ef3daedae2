// The ancient treasure is found with a map from the bag, and the map with a monster.
#include "base/constants/activityDef.h"
#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "screens/activities/activityPage.h"
#include "state/activities/ancientTreasureCtrl.h"
#include "state/items/backpackCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"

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
