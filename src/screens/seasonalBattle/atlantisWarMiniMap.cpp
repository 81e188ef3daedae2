/*
 * Draws the small map of the battlefield and keeps its marks current. initBuildings places a
 * sprite for each build that has a picture, coloured by its side, then makes the bosses fought now
 * blink and aims at a target. Ally dots come from the member answer and from later city changes,
 * and initQueueData makes builds and dots blink as goals of marches. Dots and marches meet through
 * one tile key, so memberKey and the keys of march goals must stay in step.
 */
#include "screens/seasonalBattle/atlantisWarMiniMap.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/constants/atlantisWarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/mapDef.h"
#include "base/mapGeometry.h"
#include "base/records/scenes.h"
#include "base/records/seasonalWar.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisWarMiniMap)

using engine::Ref;
using engine::Sprite;
using serviceFunctions::getMapKey;

// Shares the id argument of getSpriteImageName with the builds, so it must differ from their ids.
static constexpr int64_t memberIcon = 1;

std::string getSpriteImageName(int64_t buildId, std::string_view colour) {
    const auto stem = [buildId]() -> std::string_view {
        switch (buildId) {
            case memberIcon:
                return "icon_shmc_dot";
            case 901:
                return "icon_shmc_pillar";
            case 902:
                return "icon_shmc_falls";
            case 903:
                return "icon_shmc_wind";
            case 904:
                return "icon_shmc_rock";
            case 929:
            case 930:
            case 931:
                return "icon_shmc_shmcclr";
            case 932:
            case 933:
            case 934:
                return "icon_shmc_shmcsd";
            default:
                return {};
        }
    }();
    // Id 904 with "red" gives icon_shmc_rock_red.png; an id without a stem gives an empty name,
    // which initBuildings skips.
    return stem.empty() ? std::string() : std::string(stem) + "_" + std::string(colour) + ".png";
}

std::string_view colourOfMark(kingdomMapCtrl::Side side) {
    using enum kingdomMapCtrl::Side;
    return side == Nobody ? "white" : side == Own || side == Allied ? "blue" : "red";
}

std::optional<MapObject> standingAt(const AtlantisBuild& build) {
    return mapCtrl().getObjectAt(worldMapDefine::currentMapKindomID, atlantisMap::tileOf(build));
}

namespace {
constexpr std::string_view requester = "atlantisWarMiniMap";

void stopSwinkle(engine::Node& sprite) {
    sprite.stopActions();
    sprite.setOpacity(255);
}
// Ends a running fade first, so that two loops don't work on one sprite. One round takes two
// seconds: down to half opacity and back.
void setSpriteSwinkle(engine::Node& sprite) {
    stopSwinkle(sprite);
    sprite.run(engine::forever(engine::sequence({engine::fadeTo(1, 127.5f), engine::fadeTo(1, 255)})));
}

/// The positions of members count from 1.
int64_t memberKey(Tile city) { return getMapKey(city.x - 1, city.y - 1); }

kingdomMapCtrl::Side sideOf(const AtlantisBuild& build) {
    const auto place = standingAt(build);
    return place ? mapCtrl().getSideOf(*place) : kingdomMapCtrl::Side::Nobody;
}

/// His camp fights it in this stage.
bool isFoughtNow(const AtlantisBuild& boss) {
    const int stage = seasonalWar().getWarStage().stage;
    const int risen = stage == gAtlantisWarStageType::wlynIng ? gBossType::atlantisWarWlyn
                      : stage == gAtlantisWarStageType::sdIng ? gBossType::atlantisWarSd
                                                              : 0;
    // A player without a camp counts as 0 here, so a boss is his only if its camp list holds 0.
    return boss.mapType == gMapObjTypeDef::mapTypeAtlantisWarBoss && boss.type == risen &&
           std::ranges::count(boss.camp, seasonalWar().getSelfCamp().value_or(0));
}
}  // namespace

atlantisWarMiniMap::atlantisWarMiniMap() {
    focusPosCdTime = double(focusCallPause);
    // Turns the server time of the last call into socket time, so that the wait goes on when the
    // map is built anew: with socket time 1000 and a call 40 seconds ago, the clock starts at 960.
    // A call time of 0 leaves it unset.
    if (const int64_t called = seasonalWar().getFocusCallTime()) preClockTime = VeskDGetSocketTime() - double(serverTime() - called);
    mapCtrl().reqAllianceMember({.from = std::string(requester)});
}

void atlantisWarMiniMap::onMessageListener() {
    worldMapMiniMapBase::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS>(this, [this](const auto& answer) {
        // The name sent with the constructor's request comes back in clientData and tells this
        // map's answer from those to other askers.
        if (answer.clientData.from != requester || !answer.data) return;
        for (const auto& [uid, city] : *answer.data) addTeamMember(city);
        // Goals are matched against existing dots, so the marches are read again once the dots are
        // there.
        initQueueData();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_NOTIFYPLAYERCITY>(this, [this](const auto& change) {
        if (change.notifyType == PlayerCityChange::addPlayerCity) addTeamMember(change.notifyData);
        else removeTeamMember(change.notifyData);
    });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](const auto& badge) {
        if (badge.type == GREEN_POINT_NOTICE_TYPE::ALLIANCE_WAR) initQueueData();
    });
}

void atlantisWarMiniMap::initWidget() {
    worldMapMiniMapBase::initWidget();
    child("Node_refresh_time").setVisible(false);
    image_map.setFrame("frame_shmc_xdt.png");
    const bool mayCall = atlantisWarUtil::checkCanNotifyFocusPos();
    btnOpTip.setVisible(mayCall);
    // The tip button is hidden without the right to call, so a tips mode that is already on is
    // switched off too.
    if (!mayCall && opType == OP_TYPE_TIPS) setOpType(OP_TYPE_NONE);
}

void atlantisWarMiniMap::initView() {
    worldMapMiniMapBase::initView();
    initBuildings();
}

// A square of 70 tiles each way around the palace: with its tile at 600, 600 it runs from 530, 530
// to 670, 670. Without a palace the area is a default one.
TileArea atlantisWarMiniMap::campsAndBetween() {
    constexpr int reach = 70;
    const AtlantisBuild* palace = atlantisMap::findBuild(atlantisMap::palace);
    if (!palace) return {};
    const Tile middle = atlantisMap::tileOf(*palace);
    return {{middle.x - reach, middle.y - reach}, {middle.x + reach, middle.y + reach}};
}
TileArea atlantisWarMiniMap::shownTiles() const { return campsAndBetween(); }

// The second argument is ignored: the base gets true whatever the caller passes.
void atlantisWarMiniMap::setOpType(OP_TYPE type, bool) { worldMapMiniMapBase::setOpType(type, true); }

// --- Buildings

void atlantisWarMiniMap::initBuildings() {
    for (const AtlantisBuild& build : atlantisMap::builds()) {
        const std::string frame = getSpriteImageName(build.id, colourOfMark(sideOf(build)));
        // A build without a picture stays out of buildingsArray as well, so marches to it mark
        // nothing.
        if (frame.empty()) continue;
        const auto sprite = engine::create<Sprite>();
        sprite->setFrame(frame);
        setNodePos(*sprite, atlantisMap::tileOf(build), build.size);
        nodeBuilding.add(sprite);
        buildingsArray[build.id] = sprite;
    }
    // Needs the first loop to be done, because setSpriteStateRed looks its sprite up in
    // buildingsArray. Several bosses fought at once blink together, but the aim ends on the last.
    for (const AtlantisBuild& boss : atlantisMap::builds()) {
        if (!isFoughtNow(boss)) continue;
        setSpriteStateRed(boss.id);
        addMiaozhunEffect(atlantisMap::tileOf(boss), boss.size);
    }
    const AtlantisBuild* palace = atlantisMap::findBuild(atlantisMap::palace);
    if (palace && seasonalWar().getWarStage().stage == gAtlantisWarStageType::warAreaIng)
        addMiaozhunEffect(atlantisMap::tileOf(*palace), palace->size);
}

void atlantisWarMiniMap::setSpriteStateRed(int64_t buildId) {
    const auto found = buildingsArray.find(buildId);
    if (found == buildingsArray.end()) return;
    found->second->setFrame(getSpriteImageName(buildId, "red"));
    setSpriteSwinkle(*found->second);
}

/// One thing at a time is aimed at.
void atlantisWarMiniMap::addMiaozhunEffect(Tile point, int size) {
    if (aim_) aim_->remove();
    aim_ = VeskDCreatAnimation("nodeEffect_miaozhun");
    setNodePos(*aim_, point, size);
    nodeWar.add(aim_);
}

// --- Members

void atlantisWarMiniMap::addTeamMember(Tile city) {
    constexpr float dotScale = 1.5f;
    // The lookup adds an empty entry for a new city, filled below from the spare dots or with a
    // new one. A city reported twice finds its dot and is just placed again.
    Ref<Sprite>& dot = teamMembersArray[memberKey(city)];
    if (!dot && !memberSpare.empty()) {
        dot = memberSpare.back();
        memberSpare.pop_back();
        dot->setVisible(true);
    } else if (!dot) {
        dot = engine::create<Sprite>();
        dot->setScale(dotScale);
        nodeMember.add(dot);
    }
    // A dot that is the goal of a march keeps its red picture; any other turns blue, which also
    // resets a spare dot that was red.
    if (!swinklePlayerList.contains(memberKey(city))) dot->setFrame(getSpriteImageName(memberIcon, "blue"));
    setNodePos(*dot, city);
}

void atlantisWarMiniMap::removeTeamMember(Tile city) {
    const int64_t key = memberKey(city);
    const auto found = teamMembersArray.extract(key);
    if (found.empty()) return;
    // The dot will serve another city, so its fade ends here; otherwise it would come back still
    // blinking.
    stopSwinkle(*found.mapped());
    found.mapped()->setVisible(false);
    memberSpare.push_back(found.mapped());
    // With the key forgotten, a later city on this tile starts blue and can blink again.
    swinklePlayerList.erase(key);
}

// --- Goals of marches

/// Marks stay until nobody marches any more.
void atlantisWarMiniMap::initQueueData() {
    const auto& halls = mapCtrl().getQueueRootByWar().getAllWarHallQueue();
    if (halls.empty()) return clearQueueData();
    for (const auto& [id, hall] : halls) {
        for (const March& march : hall.queues) {
            const MapEnd& goal = march.to;
            const int64_t key = getMapKey(goal.x, goal.y);
            if (const auto build = buildingsArray.find(goal.objId);
                goal.objType == gMapObjTypeDef::mapTypeAtlantisWarBuilding && build != buildingsArray.end()) {
                // insert tells whether the goal is new, so a second march or a repeated call
                // doesn't restart the fade.
                if (swinkleBuildList.insert(goal.objId).second) setSpriteSwinkle(*build->second);
            } else if (const auto dot = teamMembersArray.find(key);
                       goal.objType == gMapObjTypeDef::mapObjTypePlayer && dot != teamMembersArray.end()) {
                dot->second->setFrame(getSpriteImageName(memberIcon, "red"));
                if (swinklePlayerList.insert(key).second) setSpriteSwinkle(*dot->second);
            }
        }
    }
}

void atlantisWarMiniMap::clearQueueData() {
    // Ids enter the list only after they were found in buildingsArray, so this lookup adds no
    // empty entry. Builds keep their picture, while the dots below turn blue again.
    for (const int64_t id : std::exchange(swinkleBuildList, {})) stopSwinkle(*buildingsArray[id]);
    for (const int64_t key : std::exchange(swinklePlayerList, {})) {
        const auto dot = teamMembersArray.find(key);
        if (dot == teamMembersArray.end()) continue;
        stopSwinkle(*dot->second);
        dot->second->setFrame(getSpriteImageName(memberIcon, "blue"));
    }
}

// --- Calls

void atlantisWarMiniMap::reqNotifyFocusPos(Tile subPoint, int64_t mapId) { seasonalWar().reqNotifyFocusPos(subPoint.x, subPoint.y, mapId); }

void atlantisWarMiniMap::showFocusPosInCdMsgTip() {
    // With a pause of 60 and a call 40 seconds ago, 20 are left and shown. Without an earlier call
    // it is 0, which leads to the other text.
    const double left = preClockTime ? focusPosCdTime - (VeskDGetSocketTime() - *preClockTime) : 0;
    VeskDShowMsgTip(left > 0 ? i18n("atlantiswar_text_0259", {{"time", VeskDConvertSecondToStringNoDayNoHour(left)}})
                             : i18n("common_text_046"));
}
