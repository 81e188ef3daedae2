/*
 * Decides whether something under way bars a member from quitting, expelling, dismissing, handing
 * over, taking over or moving, and what he reads then. A fixed table pairs each condition with the
 * ways it closes. engagementOf() walks it from the top and answers with the first row that closes
 * the asked way and holds at the moment, and Refusal::words() turns that answer into text. Nothing
 * is stored here, so a bar ends as soon as its condition does.
 */
#include "state/alliance/rules/engagements.h"

#include "base/constants/activityDef.h"
#include "base/constants/allianceDef.h"
#include "base/constants/mapDef.h"
#include "base/text/i18n.h"
#include "state/activities/romanSouls.h"
#include "state/activities/timetable.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/descriptions/msgNotice.h"
#include "state/league/legions.h"
#include "state/wars/devilValleyCtrl.h"
#include "state/wars/KWKingdomCtrl.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/marches/errand.h"

namespace {
// One row of the table. The conditions are plain function pointers, so they can capture nothing;
// what varies between them, such as goals or an activity, is a template argument.
struct Engagement {
    bool (*holds)(const Realm& realm, Uid lord);
    ErrCode err;
    std::map<int, std::string_view> ways;  // that it closes, each with what is read there
    std::string_view activity = {};
};

template <int... goals>
bool isOutFor(const Realm& realm, Uid lord) {
    return hasMarchOut(realm, lord, [](const MarchRecord& march) { return ((march.goal.type == goals) || ...); });
}
bool fightsForThrone(const Realm& realm, Uid lord) {
    return isOutFor<gMapObjTypeDef::mapObjTypeCastale, gMapObjTypeDef::mapObjTypeBattery>(realm, lord);
}
// The same marches as in fightsForThrone(), but only on the valley's ground. Its row must stand
// before that one, or its own text for QUIT would never be read.
bool isTried(const Realm& realm, Uid lord) {
    return realm.read<MapMode>(lord).ground == gPlayerBattleGround::DEVIL_VALLEY && fightsForThrone(realm, lord);
}
// A march to such a building counts only if it attacks. Within engagements() this name hides the
// error constant of the same name, which is why the table spells out allianceErrors:: there.
bool attacksBuilding(const Realm& realm, Uid lord) {
    return hasMarchOut(
        realm, lord, [](const MarchRecord& march) { return march.goal.type == gMapObjTypeDef::mapObjTypeAllianceBuild && attacks(march); });
}

template <int64_t activity>
bool runs(const Realm& realm, Uid lord) {
    return timetable::isOpen(realm, activity, lord);
}
bool isInValleyTeam(const Realm& realm, Uid lord) { return !realm.read<ValleyTeam>(lord).idEx.empty(); }
// The lord doesn't matter: while the souls attack, this holds for everybody.
bool romansAttack(const Realm& realm, Uid) { return areSoulsAttacking(realm); }
// This and the next one ask about the alliance, so they hold for all its members alike.
bool isMigrating(const Realm& realm, Uid lord) { return realm.read<AllianceStanding>(allianceIdOf(realm, lord)).isMigrating; }
bool isInLeague(const Realm& realm, Uid lord) { return hasSignedUpForLeague(realm, allianceIdOf(realm, lord)); }

/// Of those that hold the first one speaks.
const std::vector<Engagement>& engagements() {
    using namespace gActivityTimeActivityID;
    using namespace gAPermission;
    using namespace allianceErrors;
    constexpr const char *duringEvent = "AncienTreasure_text_76", *treasure = "activity_name_9001201", *campfire = "activity_name_9001281",
                         *romans = "common_text_1511";
    // The order is the priority. A way that a row doesn't name stays open as far as that row goes,
    // and an empty text leaves the words to the error.
    static const std::vector<Engagement> all{
        {leadsAnyRally,
         troopsOut,
         {{QUIT, "common_text_808"}, {EXPEL_MEMBER, "common_text_670"}, {DISMISS, "common_text_810"}, {INVITE_MOVE_CITY, ""}}},
        {isOutFor<gMapObjTypeDef::stronghold>,
         troopsOut,
         {{QUIT, "alliance_stronghold_text_125"}, {DISMISS, "alliance_stronghold_text_121"}}},
        {isOutFor<gMapObjTypeDef::mapTypeATBuilding>, troopsOut, {{QUIT, duringEvent}}, treasure},
        {runs<ANCIENT_TREASURE_ACTIVITY>, duringActivity, {{DISMISS, duringEvent}}, treasure},
        {runs<ANNIVERSARY_CAMPFIRE_ACTIVITY>, duringActivity, {{DISMISS, duringEvent}}, campfire},
        {isTried, troopsOut, {{QUIT, "devilvalley_tips_10"}}},
        {fightsForThrone,
         troopsOut,
         {{QUIT, "common_text_1438"}, {EXPEL_MEMBER, "common_text_1440"}, {DISMISS, "common_text_1439"}, {INVITE_MOVE_CITY, ""}}},
        {isInValleyTeam, duringActivity, {{QUIT, "devilvalley_text_47"}}},
        {romansAttack, duringActivity, {{DISMISS, romans}, {DEMISE, romans}, {REPLACE_LEADER, romans}}},
        {isMigrating, migrating, {{DISMISS, "common_text_2167"}}},
        {isInLeague, duringActivity, {{DISMISS, "common_text_3299"}}},
        {isProxyKing, proxyKing, {{DISMISS, ""}, {DEMISE, "common_text_4288"}}},
        {attacksBuilding, allianceErrors::attacksBuilding, {{QUIT, "notice_0203"}}},
    };
    return all;
}
}  // namespace

std::string Refusal::words() const { return i18n(text.empty() ? msgNotice::getTipCode(err) : text, {{"activity", i18n(activity)}}); }

// The way is looked up before the condition is asked, so rows that don't concern it cost no look
// at the realm. Out for the castle on the valley's ground, a lord who quits gets
// "devilvalley_tips_10"; for EXPEL_MEMBER the valley's row has no entry, and the throne's row
// answers with "common_text_1440".
Refusal engagementOf(const Realm& realm, Uid lord, int way) {
    for (const auto& [holds, err, ways, activity] : engagements())
        if (const auto closed = ways.find(way); closed != ways.end() && holds(realm, lord)) return {err, closed->second, activity};
    return {};
}
