#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/constants/allianceDef.h"
#include "base/records/alliance.h"
#include "state/realm/realm.h"

// The alliances of all kingdoms, as a record. Rights, prices, the log and messages are the business of the requests in
// state/alliance/. What else a feature keeps of an alliance or a member is a part of its own, owned by the aid or the uid.

struct AllianceRecord {
    static constexpr std::string_view name = "alliance";

    struct Member {
        int rank = gAllianceRank::R1;        // R1 to R5; OFFICIAL while he holds a post other than the leader's
        int post = gAllianceOfficial::NONE;  // LEADER goes with R5
        int64_t joined = 0;
        KEPT(rank, post, joined)
    };

    int64_t aid = 0, kid = 0, founded = 0;
    std::string abbr, fullName;
    std::string manifesto, notice;  // for everybody, for members
    int64_t flag = 1;
    int language = 0;        // gLanguage
    bool isPrivate = false;  // one applies instead of joining
    int joinLevel = 0;       // of the castle; 0: any
    int64_t joinPower = 0;
    int memberLimit = 0;               // at first: memberLimitOf() in allianceEffects.h
    Tile middle;                       // around which its members settled; of a new one the founder's city
    std::map<Uid, Member> members;     // changed only by the functions below
    std::map<int64_t, int> relations;  // gAllianceRelationType, by the other's aid
    KEPT(aid, kid, founded, abbr, fullName, manifesto, notice, flag, language, isPrivate, joinLevel, joinPower, memberLimit, middle.x,
         middle.y, members, relations)

    Uid holderOf(int post) const;  // 0: vacant
    Uid leader() const { return holderOf(gAllianceOfficial::LEADER); }
    std::vector<int64_t> enemies() const;
    void found(const Realm& realm, int64_t owner);  // as the seed has it
};

// --- Reading

/// Null for one that never was, or is dismissed. Ask again after a change.
const AllianceRecord* findAlliance(const Realm& realm, int64_t aid);
std::vector<int64_t> alliancesOf(const Realm& realm, int64_t kid);  // by aid
/// By its name or its abbreviation, in any kingdom; capitals don't matter.
const AllianceRecord* allianceNamed(const Realm& realm, std::string_view text);
std::vector<Uid> membersOf(const Realm& realm, int64_t aid);  // by id
/// What screens show of it, with its leader's name and its members' power.
std::optional<Alliance> allianceCardOf(const Realm& realm, int64_t aid);

int64_t allianceIdOf(const Realm& realm, Uid lord);      // 0: none
bool areAllies(const Realm& realm, Uid one, Uid other);  // of one alliance
/// Rank R0 without an alliance.
AllianceRecord::Member membershipOf(const Realm& realm, Uid lord);

// --- Changing: the caller has checked

/// To change its settings and relations. It must exist.
AllianceRecord& changeAlliance(Realm& realm, int64_t aid);
/// He leaves his old one and leads the new one. Gives its aid.
int64_t foundAlliance(Realm& realm, Uid founder, std::string abbr, std::string name);
/// As R1; he leaves his old one.
void addMember(Realm& realm, int64_t aid, Uid lord);
/// The highest member follows a leader; with the last one the alliance ends.
void removeMember(Realm& realm, Uid lord);
void dismissAlliance(Realm& realm, int64_t aid);
/// R1 to R5; he loses his post. A new leader makes the old one R4; a leader who steps down is followed like one who leaves.
void setRank(Realm& realm, Uid lord, int rank);
/// Who held it becomes R4, as does he with NONE.
void setPost(Realm& realm, Uid lord, int post);

/// Hears that a lord has joined or left, however it came about: const MembershipListener leaveLegion([](Realm&, auto& change) {...});
struct MembershipListener {
    struct Change {
        Uid lord = 0;
        int64_t aid = 0;
        bool joined = false;
        int64_t since = 0;  // when he joined
    };
    explicit MembershipListener(void (*hear)(Realm& realm, const Change& change));
};
