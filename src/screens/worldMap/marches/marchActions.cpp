#include "screens/worldMap/marches/marchActions.h"

#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/marches/speedUpReCallBuyView.h"
#include "screens/worldMap/objects/mapKind.h"
#include "screens/worldMap/worldMapView.h"
#include "state/descriptions/msgNotice.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"

namespace {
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
    if (mapCtrl().checkRecall(march) && !speedUpReCallBuyView::refusalOf(gItemType::MARCH_BACK, march))
        actions.push_back(byItem("recall", gItemType::MARCH_BACK, id));
    else if (isOwn && leadsRally(march)) actions.push_back(dissolve(id));
    else if (!mapCtrl().checkRecall(march))
        actions.push_back(isOwn ? recall(march) : mapAction("sendHome", [id] { mapCtrl().reqBackQueueById(id); }));
    const ErrCode refusal = speedUpReCallBuyView::refusalOf(gItemType::MARCH_SPEED_UP, march);
    constexpr ErrCode notHis[] = {marchErrors::needsItem, marchErrors::noSpeedUp, gErrDef::ERR_NO_PERMISSION};
    if (std::ranges::count(notHis, refusal)) return actions;
    actions.push_back(byItem("speedUp", gItemType::MARCH_SPEED_UP, id));
    if (refusal) actions.back().refusal = i18n(msgNotice::getTipCode(refusal));  // it goes there in vain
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
