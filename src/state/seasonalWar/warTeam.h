#pragma once
#include <map>
#include <vector>

#include "base/records/seasonalWar.h"
#include "state/realm/realm.h"

// A kingdom's team in the seasonal war: all its lords with the needed castle. The strongest is its admin, who names up to six managers.

struct WarTeam {
    static constexpr std::string_view name = "warTeam";  // owned by the kingdom
    int64_t flag = 1;
    Uid admin = 0;                    // 0: nobody has the needed castle
    std::map<int, Uid> managers;      // by places 1 to 6
    std::map<Uid, int> classes;       // R1 to R3 where it isn't R1
    std::map<Uid, int64_t> heldBack;  // R0, since when: they may not fight
    int lowestTroops = 1;             // that may occupy the war's buildings
    KEPT(flag, admin, managers, classes, heldBack, lowestTroops)

    void found(const Realm& realm, int64_t kid);
    /// Before each battle the strongest lord becomes the admin, and the next ones get the higher ranks. An admin whom the realm plays also
    /// names managers; under a player whoever has a rank keeps it.
    void settle(const Realm& realm, int64_t kid);
    bool isManager(Uid lord) const;
};
inline constexpr int teamPlaces = 150, managerPlaces = 6;

/// What a member's class allows: rows of atlantiswar_team.csv, by their keys there.
enum class WarPrivilege { Enter = 1, Reinforce, Occupy, Rally, Command, Lead };
bool mayInWar(const Realm& realm, Uid lord, WarPrivilege privilege);

/// His castle is high enough for the war.
bool isWarrior(const Realm& realm, Uid lord);
std::vector<Uid> warriorsOf(const Realm& realm, int64_t kid);  // strongest first, as many as there are places
inline Uid adminOf(const Realm& realm, int64_t kid) { return realm.read<WarTeam>(kid).admin; }
bool leadsTeam(const Realm& realm, Uid lord);     // the admin or a manager
int memberClassOf(const Realm& realm, Uid lord);  // gAtlantisRankType; R0 also without the needed castle
CampPlayer campPlayerOf(const Realm& realm, Uid lord);
WarManagers managersOf(const Realm& realm, int64_t kid);

// Requests. The officer's own kingdom is meant.

ErrCode nameManager(Realm& realm, Uid officer, int place, Uid lord);
ErrCode changeKingdomFlag(Realm& realm, Uid officer, int64_t flag);
ErrCode holdBack(Realm& realm, Uid officer, Uid lord);
ErrCode release(Realm& realm, Uid officer, Uid lord);
/// From the class that the officer saw. MESSAGE_ATLANTISWAR_MEMBERCLASS goes out to the whole team.
ErrCode setMemberClass(Realm& realm, Uid officer, Uid lord, int toClass, int fromClass);
ErrCode setLowestTroops(Realm& realm, Uid officer, int fromLevel, int toLevel);
