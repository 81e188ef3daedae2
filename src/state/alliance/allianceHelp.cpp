#include "state/alliance/allianceHelp.h"

#include "app/constdef/buildDef.h"
#include "app/constdef/errDef.h"
#include "app/constdef/queueTypeDef.h"
#include "app/records/alliance.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/permissions.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/queues/queues.h"

namespace {
constexpr int mostHelps = 10;
constexpr int64_t secondsToHelp = 15,   // until the next ally comes
    secondsBetweenRequests = 2 * 3600;  // of the others

bool isHelpable(int64_t type) {
    using namespace gQueueTypeDef;
    static const std::set<int64_t> types{free_build_queue, charge_build_queue, build_star_queue,         build_star_queue_privilege,
                                         glorious_upgrade, hostpital_queue,    technology_upgrade_queue, war_tech_research,
                                         forge_equipment,  craft_study};
    return types.contains(type);
}

/// A hundredth of the whole, but at least what the embassy's level gives.
int64_t secondsOfOneHelp(const Realm& realm, const Queue& queue) {
    const auto* embassy = cityltCtrl::level(BUILDID::EMBASSY, realm.player<City>().levelOf(BUILDID::EMBASSY));
    return std::max(queue.totaltime / 100, embassy ? embassy->gain(gBuildGain::HELP_TIME) : 0);
}

std::optional<int64_t> nextHelp(const Queue& queue) {
    if (!queue.askedHelpAt || queue.helps >= mostHelps) return {};
    return queue.askedHelpAt + (queue.helps + 1) * secondsToHelp;
}

/// Who is alone in his alliance has nobody to help, and nobody helps him.
bool hasFellowMembers(const Realm& realm, Uid lord) {
    const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, lord));
    return alliance && alliance->members.size() > 1;
}

bool anAllyWaitsForHelp(const Realm& realm) {
    return hasFellowMembers(realm, realm.uid()) && realm.now() > realm.player<AllianceHelp>().helpedAt + secondsBetweenRequests;
}

const LordEvent allyHelps("allyHelps", [](Realm& realm, Uid lord, int64_t type) {
    Queue* queue = realm.of<Queues>(lord).find(type);
    if (!queue || !nextHelp(*queue)) return;
    if (!hasFellowMembers(realm, lord)) return void(queue->askedHelpAt = 0);
    ++queue->helps;
    queue->endTime -= secondsOfOneHelp(realm, *queue);
    realm.postTo(lord, MESSAGE_ITEM_SPEED_UP_BACK{type});
});
const AfterChange<Queues> planHelp([](Realm& realm, Uid lord) {
    for (const Queue& queue : realm.read<Queues>(lord).running) allyHelps.follow(realm, nextHelp(queue), lord, queue.qtype);
});
}  // namespace

bool allianceHelp::getIsCanHelp() const { return anAllyWaitsForHelp(realm()); }

void allianceHelp::reqHelpAll() {
    request("reqHelpAll", {}, [](Realm& realm) -> ErrCode {
        if (const ErrCode err = checkPermission(realm, realm.uid(), gAPermission::HELP_ALLIANCE)) return err;
        if (!anAllyWaitsForHelp(realm)) return gErrDef::ERR_REQ_FREQUENTLY;
        realm.player<AllianceHelp>().helpedAt = realm.now();
        countDeed(realm, realm.uid(), gDeed::ALLIANCE_HELP, 0);
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}

bool allianceHelp::getCanBeHelped(int64_t type) const {
    const Queue* queue = isHelpable(type) && hasFellowMembers(realm(), realm().uid()) ? player<Queues>().find(type) : nullptr;
    return queue && !queue->askedHelpAt && queue->remaining() > 0;
}

void allianceHelp::reqAllianceHelp(int64_t type, const engine::Value& about) {
    request("reqAllianceHelp", {type}, [type, about](Realm& realm) -> ErrCode {
        if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return gErrDef::ERR_NO_PERMISSION;
        Queue* queue = isHelpable(type) ? realm.player<Queues>().find(type) : nullptr;
        if (!queue || queue->askedHelpAt) return gErrDef::Err_QUEUE_NOT_FOUND;
        queue->askedHelpAt = realm.now();
        realm.player<AllianceHelp>().asked.set(std::to_string(type), about);
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}
