#pragma once
#include "state/kingdom/alliances.h"

/// What an alliance has earned and chosen, beside its record. By its aid.
struct AllianceStanding {
    static constexpr std::string_view name = "allianceStanding";
    int64_t points = 0;  // changed by addAlliancePoints()
    std::map<int, std::string> rankNames;
    std::optional<int> territoryColor;
    int64_t bestUntil = 0, mobiBestUntil = 0;  // its two titles
    int64_t ownFlag = 1;                       // in place of which it flies that of a title
    int playoffPlace = 0;
    bool isMigrating = false;
    KEPT(points, rankNames, territoryColor, bestUntil, mobiBestUntil, ownFlag, playoffPlace, isMigrating)
    void found(const Realm& realm, int64_t aid);
};

inline int64_t alliancePointsOf(const Realm& realm, int64_t aid) { return realm.read<AllianceStanding>(aid).points; }
/// A negative number spends them; the caller has checked. MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE.
void addAlliancePoints(Realm& realm, int64_t aid, int64_t points);

/// To the player, if he is a member.
template <class M>
void postToAlliance(Realm& realm, int64_t aid, M message) {
    if (aid && aid == allianceIdOf(realm, realm.uid())) realm.post(std::move(message));
}

/// All that screens show of an alliance. The notice and the points only of the player's own.
std::optional<Alliance> describeAlliance(const Realm& realm, int64_t aid);
/// The war's map on which his city stands; none at home and in other kingdoms.
std::optional<int64_t> warMapOf(const Realm& realm, Uid lord);
/// A member, an applicant or a lord without an alliance.
AllianceMember describeMember(const Realm& realm, Uid lord);

/// A feature fills in the fields that it keeps:
///
///     const AllianceDetail land([](const Realm& realm, Alliance& alliance) { alliance.terrScore = scoreOf(realm, alliance.aid); });
struct AllianceDetail {
    explicit AllianceDetail(void (*fill)(const Realm& realm, Alliance& alliance));
};
struct MemberDetail {
    explicit MemberDetail(void (*fill)(const Realm& realm, AllianceMember& member));
};
