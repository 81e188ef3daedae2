#include "screens/worldMap/marchLists/rallyRole.h"

#include "base/constants/allianceDef.h"
#include "state/alliance/allianceMgr.h"
#include "state/kingdom/periods.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAWarViewMemberType;
using namespace gMapMoveLineStatusType;

namespace {
void updateMassNum(RallyRole& role, const Marches& helpers, int64_t most) {
    role.massNum = soldiersIn(helpers);
    role.maxCount = most - role.massNum;
    role.showPlus = role.massNum < most;
}

void seeAttack(RallyRole& role, const March& rally) {
    updateMassNum(role, membersOfRally(Realm::seen(), rally.id), rally.maxMassNum);
    if (rally.from.uid != gametop::getPlayerID() || rally.status == moveLineStatusTypeMoving) return;
    role.viewType = ATTACKER;
    role.showClose = rally.status == moveLineStatusTypeRally;
}

void seeDefence(RallyRole& role, const March& rally) {
    updateMassNum(role, helpersOf(Realm::seen(), rally.to.id), rally.maxMassNum);
    role.viewType = role.sides.target.uid == gametop::getPlayerID() ? DEFENDER : ALLY;
    if (role.viewType == DEFENDER) {
        role.showClose = rally.to.objType == gMapObjTypeDef::mapObjTypePlayer;
    } else if (!role.showPlus && rally.maxHelpNum) {
        role.maxCount = rally.maxHelpNum - role.massNum;
        role.showPlus = role.massNum < rally.maxHelpNum;
    }
}
}  // namespace

const std::vector<PlayerCard>& RallyRole::members() const {
    static const std::vector<PlayerCard> nobody;
    return sides.relation == NONE ? nobody : sides.relation == DEFENDER ? defenders : attackers;
}

RallyRole rallyRoleOf(const QueueRoot& root, const March& rally) {
    RallyRole role{
        .sides = sidesOf(root, rally), .attackers = root.getMassQueuesAttacker(rally), .defenders = root.getMassQueuesDefender(rally)};
    if (role.sides.relation == DEFENDER) seeDefence(role, rally);
    else if (role.sides.relation != NONE) seeAttack(role, rally);
    role.maxCount = std::max<int64_t>(0, role.maxCount);
    role.hasMyArmy = std::ranges::count(role.members(), gametop::getPlayerID(), &PlayerCard::uid);
    const bool needsPlace = role.viewType == NONE || role.viewType == ALLY;
    role.isShowHeroPlus = !needsPlace || std::ssize(role.members()) < VeskDGetCtrl<allianceMgr>().getAllianceBattlePeopleCount();
    return role;
}

/// One that the player might lead against his nearest neighbour.
static March exampleRally() {
    const Realm& realm = Realm::seen();
    const MapObject city = mapCtrl().getOwnCity();
    const auto neighbour = mapCtrl().getClosestObject([&](const MapObject& object) { return object.isCity() && object.id != city.id; });
    return marchViewOf(realm, {.lord = realm.uid(),
                               .purpose = worldMapDefine::worldMapTipButtonType_jijie,
                               .goal = neighbour.value_or(city),
                               .stage = MarchRecord::Stage::Mustering,
                               .began = realm.now(),
                               .ends = realm.now() + RallyTerms().minutes * span::minute,
                               .troops = bestTroopsOf(realm, realm.uid(), marchCapacityOf(realm, realm.uid()))});
}

std::optional<RallyLine> rallyToOpen(int64_t indexID) {
    for (const auto& [id, line] : mapCtrl().getQueueRootByWar().getAllWarHallQueue())
        if (line.isMass && (!indexID || id == indexID)) return RallyLine{id, line.queues.front()};
    return indexID ? std::nullopt : std::optional(RallyLine{0, exampleRally()});
}
