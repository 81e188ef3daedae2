#include "screens/worldMap/warHall/rallyActions.h"

#include "base/text/i18n.h"
#include "screens/alliance/embassy/reinforcementsMsgBox.h"
#include "screens/worldMap/dispatch/marchQuestions.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "screens/worldMap/warHall/allianceWarRallyView.h"
#include "state/descriptions/msgNotice.h"
#include "state/player/lordInfoCtrl.h"
#include "state/remains/remainsWarUtil.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/costs.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"

using namespace gMapObjTypeDef;

namespace {
/// Asks for the rally as it is now, also after a question.
void chooseTroops(int64_t rallyId, const engine::Fn<worldDispatchArmyView&>& opened) {
    const auto rally = mapCtrl().getQueue(rallyId);
    if (!rally || rally->status != gMapMoveLineStatusType::moveLineStatusTypeRally) return VeskDShowMsgTip(i18n("assembled_text_01"));
    int64_t room = rally->maxMassNum;
    for (const March& member : mapCtrl().getSlaveQueueMap(rallyId)) room -= member.totalNum;
    if (room <= 0) return VeskDShowMsgTip(i18n("assembled_text_06"));

    const auto view = engine::create<worldDispatchArmyView>();
    view->initData({.toPoint = {rally->from.x, rally->from.y},
                    .dispatchType = worldMapDefine::worldMapTipButtonType_xuanZhan,
                    .instanceID = rally->from.mapObjId,
                    .instanceType = mapObjTypePlayer,
                    .isJoinMass = true,
                    .maxCount = room,
                    .otherData = {.massId = rally->id,
                                  .endTime = queueTimeUtil::getFinishTime(*rally),
                                  .massSlaveForbidArmyClass = rally->forbidArmyClass,
                                  .massSlaveArmyMinLv = rally->armyMinLv,
                                  .mainInstanceType = int(rally->to.objType)},
                    .attr = rally->attr});
    view->show();
    if (opened) opened(*view);
}
}  // namespace

bool rallyActions::mayFightAt(const MapEnd& place) {
    if (VeskDGetCtrl<lordInfoCtrl>().getIsTraitor() && VeskDGetCtrl<conquestWarCtrl>().isConquestWarOpenningAndNotInWar()) {
        VeskDShowMsgTip(i18n("worldwar_text_01"));
        return false;
    }
    if (remainsWarUtil::isForbitWarByInBorn()) {
        VeskDShowMsgTip(i18n("remains_text_142"));
        return false;
    }
    return !worldMapDefine::isInAtlantis() || atlantisWarUtil::checkCanJoinMass(place, true);
}

void rallyActions::endWithRally(basePanel& question, int64_t id) {
    const auto gathers = [id] {
        const auto rally = mapCtrl().getQueue(id);
        return rally && rally->status == gMapMoveLineStatusType::moveLineStatusTypeRally;
    };
    question.onlyWhile(gathers, msgNotice::getTipCode(marchErrors::rallyGone));
}

void rallyActions::join(engine::Object& asker, const March& rally, Joining how) {
    if (!VeskDEnoughTroops()) return;
    const auto& [target, id] = std::pair(rally.to, rally.id);
    const auto answered = [asker = engine::WeakRef<engine::Object>(&asker), id, opened = how.opened](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES && asker.get()) chooseTroops(id, opened);
    };
    const bool isSiege = target.objType == mapObjTypeAllianceBuild && target.objId != gMapAllianceBuildType::subTypeAllianceAltar;
    if (isSiege && mapCtrl().reqIsSafe())
        return endWithRally(VeskDShowMsgBox(i18n("notice_0160"), i18n("common_text_490"), i18n("common_text_185"), answered), id);
    const bool isCounted = target.objType != wastelandBoss || how.countsWastelandBosses;
    const std::string lostReward = isCounted ? marchQuestions::lostReward(target.objType, target.bossType) : "";
    if (!lostReward.empty()) return endWithRally(VeskDShowMsgBox(lostReward, i18n("common_text_204"), {}, answered), id);
    chooseTroops(id, how.opened);
}

void rallyActions::reinforce(const MapEnd& target, const engine::Fn<>& guards) {
    const bool isBuilding = target.objType == mapObjTypeAllianceBuild;
    if (mapCtrl().hasArmyHelpQueue2Player(target.uid) || (isBuilding && mapCtrl().hasArmyHelpQueue2Object(target.id)))
        return VeskDShowMsgTip(i18n("common_text_704"));
    if (isBuilding) {
        if (VeskDEnoughTroops()) guards();
        return;
    }
    const auto box = engine::create<reinforcementsMsgBox>();
    box->initData({.uid = target.uid, .dispatchType = worldMapDefine::worldMapTipButtonType_shibingYuabzhu, .instanceID = target.id});
    box->show();
}

void rallyActions::guardBuilding(const MapEnd& building, const March& rally, std::optional<int64_t> room) {
    worldDispatchArmyView::ask({.toPoint = {building.x, building.y},
                                .dispatchType = worldMapDefine::worldMapTipButtonType_xiefang,
                                .instanceID = building.id,
                                .instanceType = mapObjTypeAllianceBuild,
                                .isJoinMass = true,
                                .maxCount = room,
                                .otherData = {.massSlaveForbidArmyClass = rally.forbidArmyClass, .massSlaveArmyMinLv = rally.armyMinLv}});
}

void rallyActions::openDetail(int64_t indexID, const March& rally, QueueRoot& root) {
    const auto view = engine::create<allianceWarRallyView>();
    view->show();
    view->initData(indexID, rally, &root);
}
