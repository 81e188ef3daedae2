#include "ui/navigation.h"

#include "base/constants/gameDefines.h"
#include "base/constants/mapDef.h"
#include "base/constants/rechargeDef.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "state/city/cityCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/kingdom/lords.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/itemUse.h"
#include "ui/mainScene.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/shownMap.h"

// --- The world map

bool VeskDIsAnchor(bool noDebug) {
    return (!noDebug && engine::platform() == engine::Platform::Desktop) || VeskDGetCtrl<lordInfoCtrl>().getAnchorStatus() == 1;
}

namespace {
/// How the map gets to another kingdom.
enum class Way {
    Move,  // the shown map goes there
    Stay,  // the point is meant in the shown kingdom
    Enter  // the main scene makes a new map
};
struct Passage {
    Way way;
    const char* refusal = nullptr;
};

/// Players write any number into their chats.
bool isKingdom(int64_t id) { return kingdomClassOf(id) != gKingdomClassType::normal || (0 < id && id <= kingdomCount); }

Passage passage(int from, int to, bool inPyramid) {
    using namespace gKingdomClassType;
    if (from == to) {
        if (to == legendLord) return {Way::Enter};
        const bool isWar = to == pyramid || to == remains || to == radiance || to == nebula;
        return {!isWar ? Way::Move : inPyramid ? Way::Enter : Way::Stay};
    }
    const bool isForSpectators = to == pyramid || to == remains;
    const bool isWayHome = (from == normal && to == legendLord) || (from == legendLord && to == normal);
    if (inPyramid || (isForSpectators ? VeskDIsAnchor() : isWayHome)) return {Way::Enter};
    return {Way::Stay, to == radiance ? "brightWar_text_79" : "common_text_3249"};
}
}  // namespace

Tile ownCity() {
    const auto [x, y] = VeskDGetCtrl<cityCtrl>().getCurCityPos();
    return {x, y};
}

bool VeskDGotoWorldMapPoint(MapTarget target, MapJump how) {
    userSDKManager::cleanCallBack2SDK();
    const int64_t shown = worldMapDefine::currentMapKindomID;
    const bool endsWatching = !target.kingdomID && worldMapDefine::isWatching();
    if (!target.kingdomID) target.kingdomID = worldMapDefine::ownMapId();
    bool enters = how.inPyramid || endsWatching;
    if (*target.kingdomID != shown && !endsWatching) {
        const int from = kingdomClassOf(shown ? shown : gametop::getMapID());
        const auto [way, refusal] = passage(from, kingdomClassOf(*target.kingdomID), how.inPyramid);
        if (refusal || !isKingdom(*target.kingdomID)) {
            VeskDShowMsgTip(i18n(refusal ? refusal : "common_text_3249"));
            return false;
        }
        enters |= way == Way::Enter;
        if (way == Way::Stay && shown) target.kingdomID = shown;
    }
    if (!target.tilePoint) target.tilePoint = ownCity();
    worldMapDefine::currentMapKindomID = *target.kingdomID;
    if (VeskDCurrentSceneShowView("worldMapView") && !enters)
        VeskDSendMessage(MESSAGE_WORLD_MAP_GOTO_TILEPOINT{target.kingdomID, target.tilePoint, target.isSelected, how.isShowHand,
                                                          target.layInstance, target.layInstanceData});
    else if (MainScene::running()) VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, target});
    return true;
}

bool VeskDGotoPlaceAtHome(Tile place) {
    MapTarget target{.tilePoint = place, .isSelected = true};
    if (!worldMapDefine::isWatching()) target.kingdomID = gametop::getKingdomID();  // else it is where he is, too
    return VeskDGotoWorldMapPoint(target);
}

ShownMap* VeskDShownMap() { return dynamic_cast<ShownMap*>(VeskDCurrentSceneShowView()); }

std::optional<Tile> VeskDGetClosestInstanceInWorldMap(int instanceType, bool moveto, bool havePlayer, const engine::Value& param) {
    const ShownMap* map = VeskDShownMap();
    const auto found = map ? map->getClosestInstanceFromManager(instanceType, havePlayer, param) : std::nullopt;
    if (!found) return {};
    if (moveto) VeskDGotoWorldMapPoint({.kingdomID = gametop::getMapID(), .tilePoint = found->getTilePoint(), .isSelected = true});
    return found->getTilePoint();
}

Tile VeskDGetDisplayCenterWorldMapPoint() { return VeskDShownMap() ? VeskDShownMap()->getDisplayCenterTilePoint() : Tile{}; }

void VeskDGotoWorldMoveLine(int64_t moveLineID, bool isHideMenu, std::optional<March> queueData) {
    VeskDSendMessage(MESSAGE_WORLD_MAP_SHOW_TROOPTIP{moveLineID, isHideMenu, std::move(queueData)});
}

bool worldMapFunction::GotoEscort(engine::Fn<> callback) {
    const auto cart = VeskDGetCtrl<escortCtrl>().getMovingEscort();
    if (!cart) return false;
    callback();
    const engine::Fn<> follow = [id = *cart] { VeskDGotoWorldMoveLine(id); };
    if (VeskDCurrentSceneShowView("worldMapView")) follow();
    else VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, follow});
    return true;
}

// --- The city

void VeskDGoToMainCityAndSendMsg(engine::Fn<> post) {
    if (!MainScene::running()) return;
    if (VeskDCurrentSceneShowView("mainCityView")) post();
    else VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY, std::move(post)});
}
void VeskDGotoCityBuild(const MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND& data) { VeskDGoToMainCityAndSendMsg(data); }
void VeskDGotoCityBuildMove() { VeskDGoToMainCityAndSendMsg(MESSAGE_MAINCITYVIEW_ENTER_MOVE_MODE{}); }

// --- Where an item is to be had

static bool isOnSale(int64_t gift) {
    return VeskDGetCtrl<rechargeActivityCtrl>().getHotActivityList().contains(gift) ||
           rechargeExtraltCtrl::getRechargeClientCfgDataByID(gift);
}

std::string VeskDWhyNotToSource(const jumpDesRead::Source& source) {
    if (source.quest) return {};
    if (source.activity) return clientEventMgr::judgeIsOpen(source.activity) ? "" : i18n("common_text_2486");
    if (source.gift) return isOnSale(source.gift) ? "" : i18n("common_text_4603");
    if (source.useItem) return "";
    if (source.buyItem) return VeskDGetCtrl<shopCtrl>().getShopItemByItemID(source.buyItem) ? "" : i18n("Dear_pet_text_01");
    return i18n(source.des);
}

bool VeskDJumpBySource(const jumpDesRead::Source& source) {
    if (const std::string obstacle = VeskDWhyNotToSource(source); !obstacle.empty()) {
        VeskDShowMsgTip(obstacle);
        return false;
    }
    if (source.quest) {
        VeskDRemoveAllPanelFromManager();
        mildGuideManager::starMildByNewPlayerQuestID(int(source.quest));
    } else if (source.activity) {
        clientEventMgr::singleClickEvent(source.activity, clientEventMgr::Entrance::guide);
    } else if (source.gift) {
        VeskDOpenPanel("rechargeView", {{"category", gRechargeCenterCategory::HOTGIFT}, {"gift", source.gift}});
    } else if (source.useItem) {
        itemLogic::useItemsLine(source.useItem, VeskDGetCtrl<backpackCtrl>().getItemCount(source.useItem));
    } else {
        VeskDOpenPanel("shopSingleBuy", {{"itemID", source.buyItem}});
    }
    return true;
}

bool VeskDJumpBySourceId(int64_t sourceId) {
    const jumpDesRead::Source* source = jumpDesRead::getGuide(sourceId);
    return source && VeskDJumpBySource(*source);
}
