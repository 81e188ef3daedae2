#include "base/constants/allianceMobilizationDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "sensibleLord.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/mobilization/mobilization.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/rules/recruiting.h"
#include "state/alliance/science/allianceScience.h"
#include "state/alliance/science/sciences.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

int SensibleLord::idleMarches() const { return marchQueuesOf(realm_, me_) - int(marchesOf(realm_, me_).size()); }

/// To the nearest of the goals that nobody works at yet.
bool SensibleLord::send(int purpose, const ObjectTest& isGoal, double share) {
    const auto [mapId, tile] = cityPlaceOf(realm_, me_);
    const Marches marches = marchesOf(realm_, me_);
    const auto isFree = [&](const MapObject& object) {
        return isGoal(object) && !object.holder && !object.onlyFor &&
               std::ranges::none_of(marches, [&](const MarchRecord* march) { return march->goal.id == object.id; });
    };
    const auto goal = nearestObject(realm_, mapId, tile, isFree);
    return goal && act([&](Realm& realm) { return sendBestTroops(realm, me_, {.purpose = purpose, .goal = goal->id}, share); });
}

/// With every march at once: each then takes a part of his soldiers, and weaker prey.
void SensibleLord::hunt() {
    for (int idle = idleMarches(); idle > 0; --idle) {
        unpack(gIDDef::STAMINA, 10);
        const int most = std::max(1, easyPreyLevelOf(realm_, me_) - (idle > 1 ? 2 : 0));
        const auto isPrey = [most](const MapObject& object) {
            return object.type == gMapObjTypeDef::mapObjTypeNpc && object.level <= most && object.level > most - 4;
        };
        if (!send(worldMapDefine::worldMapTipButtonType_gongji, isPrey, idle > 1 ? 0.7 : 1)) return;
    }
}

void SensibleLord::gather() {
    const ItemId resource = scarcestResource();
    const auto isField = [&](const MapObject& object) {
        return object.type == gMapObjTypeDef::mapObjTypeResource && kindOf(object).resource == resource;
    };
    for (bool isSent = true; isSent;) isSent = idleMarches() > 0 && send(worldMapDefine::worldMapTipButtonType_caiji, isField, 1);
}

/// The largest that takes him.
void SensibleLord::joinAlliance() {
    std::vector<int64_t> open = alliancesOf(realm_, homeKingdom);
    std::erase_if(open, [&](int64_t aid) { return findAlliance(realm_, aid)->isPrivate || checkAdmission(realm_, me_, aid); });
    if (open.empty()) return;
    const int64_t largest = std::ranges::max(open, {}, [&](int64_t aid) { return findAlliance(realm_, aid)->members.size(); });
    act([&](Realm& realm) { return ::joinAlliance(realm, me_, largest); });
}

void SensibleLord::serveAlliance() {
    if (!allianceIdOf(realm_, me_)) return joinAlliance();
    VeskDGetCtrl<allianceHelp>().reqHelpAll();
    await();
    for (int tier = 3; tier > 0; --tier) act([&](Realm& realm) { return donateForPopularity(realm, me_, tier); });
    for (const auto& [number, sciences] : VeskDGetCtrl<allianceScience>().getScienceGroup())
        for (const Science& science : sciences)
            if (act([&](Realm& realm) { return donateToScience(realm, me_, science.id, 1); })) return;
}

/// The tasks of his alliance's mobilization, one after the other, and those of its activeness.
void SensibleLord::mobilize() {
    using namespace gMobilizationTaskStatus;
    const int64_t aid = allianceIdOf(realm_, me_);
    if (!aid) return;
    for (const auto& task : activeBoardOf(realm_, aid).published) {
        act([&](Realm& realm) { return acceptActiveTask(realm, me_, task.index); });
        act([&](Realm& realm) { return claimActiveTask(realm, me_, task.index); });
    }
    std::vector<MobilizationTask> tasks = personalTasksOf(realm_, me_);
    tasks.push_back(mobilizationMissionOf(realm_, me_).curmission);
    for (const MobilizationTask& task : tasks) {
        if (task.taskstatus == TASK_STATUS_COMPLETE)
            act([&](Realm& realm) { return completeMobilizationTask(realm, me_, task.tasktypeid); });
        if (task.taskstatus == TASK_STATUS_TIME_OUT) act([&](Realm& realm) { return giveUpMobilizationTask(realm, me_, task.tasktypeid); });
    }
    const int places = int(allianceMobilizationOf(realm_, aid).MissionData.size());
    for (int place = 1; place <= places; ++place) act([&](Realm& realm) { return acceptMobilizationTask(realm, me_, place); });
    StageChoices first;
    for (const auto& stage : mobilizationltCtrl::stageChoices(matchLevelOf(realm_, aid)))
        if (!stage.empty()) first[stage.front().stage] = stage.front().index;
    act([&](Realm& realm) { return claimStageRewards(realm, me_, first); });
}
