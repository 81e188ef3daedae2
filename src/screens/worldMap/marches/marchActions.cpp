#include "app/game/worldMap/marches/marchActions.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panels.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/commonView/commonPromptBox.h"
#include "app/game/worldMap/mapOverlay.h"
#include "app/game/worldMap/marches/speedUpReCallBuyView.h"
#include "app/game/worldMap/objects/mapKind.h"
#include "app/game/worldMap/worldMapView.h"
#include "app/records/scenes.h"
#include "app/text/i18n.h"
#include "state/player/gametop.h"
#include "state/texts/msgNotice.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/marches/marches.h"
#include "state/worldmap/worldMapDefine.h"

namespace {
bool takesItem(const MarchRecord& march, int itemType) {
    return std::ranges::any_of(marchItemsFor(march, itemType), [&](ItemId item) { return !mapCtrl().checkMarchItem(march, item); });
}

MapAction byItem(std::string_view what, int itemType, int64_t id) {
    return mapAction(what, [=] {
        const auto box = engine::create<speedUpReCallBuyView>();
        box->initData(itemType, {.troopsID = id});
        box->show();
    });
}

MapAction dissolve(int64_t id) {
    return mapAction("dissolve", [id] {
        const auto answered = [id](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) mapCtrl().reqBackQueueById(id);
        };
        const auto gathers = [id] {
            const MarchRecord* rally = mapCtrl().getMarch(id);
            return rally && leadsRally(*rally);
        };
        VeskDShowMsgBox(i18n("march_text_dissolve"), i18n("common_text_204"), i18n("common_text_185"), answered)
            .onlyWhile(gathers, msgNotice::getTipCode(marchErrors::rallyGone));
    });
}

/// Explorers and diggers have nothing before they are done.
MapAction recall(const MarchRecord& march) {
    using namespace worldMapDefine;
    const bool searches = march.purpose == worldMapTipButtonType_tansuo || march.purpose == worldMapTipButtonType_wajue;
    const bool losesWork = searches && march.stage == MarchRecord::Stage::AtWork;
    return mapAction("recall", [id = march.id, losesWork] {
        if (!losesWork) return mapCtrl().reqBackQueueById(id);
        const auto answered = [id](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) mapCtrl().reqBackQueueById(id);
        };
        const auto isAtWork = [id] {
            const MarchRecord* march = mapCtrl().getMarch(id);
            return march && march->stage == MarchRecord::Stage::AtWork;
        };
        VeskDShowMsgBox(i18n("march_text_searches"), i18n("common_text_204"), i18n("common_text_185"), answered).onlyWhile(isAtWork);
    });
}

const MapSideButton automaticHunting{[] { return worldMapDefine::checkCurrentKingdomIsMyKingdom() && !worldMapDefine::inInCrossWar(); },
                                     {"Button_autoHunt", "map_op_autoHunt", "map_btn_autoHunt"},
                                     [] { VeskDOpenPanel("autokillSetView"); }};
}  // namespace

std::vector<MapAction> actionsFor(const MarchRecord& march) {
    const int64_t id = march.id;
    const bool isOwn = march.lord == gametop::getPlayerID();
    std::vector<MapAction> actions;
    if (isOwn && leadsRally(march))
        actions.push_back(mapAction("settings", [id] { VeskDOpenPanel("allianceWarRallySettingView", {{"id", id}}); }));
    if (mapCtrl().checkRecall(march) && takesItem(march, gItemType::MARCH_BACK))
        actions.push_back(byItem("recall", gItemType::MARCH_BACK, id));
    else if (isOwn && leadsRally(march)) actions.push_back(dissolve(id));
    else if (!mapCtrl().checkRecall(march))
        actions.push_back(isOwn ? recall(march) : mapAction("sendHome", [id] { mapCtrl().reqBackQueueById(id); }));
    if (takesItem(march, gItemType::MARCH_SPEED_UP)) actions.push_back(byItem("speedUp", gItemType::MARCH_SPEED_UP, id));
    return actions;
}

void onOwnMap(engine::Fn<> then) {
    const worldMapView* map = worldMapView::shown();
    if (!map) {
        worldMapDefine::currentMapKindomID = worldMapDefine::ownMapId();
        VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, std::move(then)});
        return;
    }
    if (map->mapId() != worldMapDefine::ownMapId())
        VeskDSendMessage(MESSAGE_WORLD_MAP_GOTO_TILEPOINT{.kingdomID = worldMapDefine::ownMapId()});
    then();
}
