#pragma once
#include <map>
#include <set>

#include "base/constants/allianceTerritoryDef.h"
#include "state/realm/realm.h"

// An alliance's beast. Officers summon it to the altar, donations raise its level for three days, then rallies fight it there for two
// hours. If they win they get its rewards, and for a day all members have its blessing. Before the next one comes there is a wait.

/// By the aid.
struct Beast {
    static constexpr std::string_view name = "allianceBeast";
    /// A member has shortened the wait.
    struct Cut {
        Uid lord = 0;
        int64_t seconds = 0, time = 0;
        KEPT(lord, seconds, time)
    };
    int state = gAlliancePetState::CALL;
    int64_t type = 0;  // of alliancePetRead; also of the last one while there is none
    int level = 1;
    int64_t points = 0;           // towards the next level
    int64_t ends = 0;             // of the state; of CALL the wait
    std::vector<Cut> cuts;        // of this wait, the first one first
    int64_t lost = 0;             // of its life, in the trial
    std::set<Uid> whoStruckIt;    // in the trial
    std::map<Uid, int64_t> gave;  // points, since it was summoned
    KEPT(state, type, level, points, ends, cuts, lost, whoStruckIt, gave)
    void found(const Realm& realm, int64_t aid);

    int64_t left(int64_t now) const { return std::max<int64_t>(0, ends - now); }
};

inline constexpr int64_t beastWait = 86400, beastStays = 3 * 86400, beastTrial = 7200, beastBlessing = 86400;  // seconds

/// Per cent of its life; only a dead one has none.
int beastLifeOf(const Beast& beast);
/// What that member is asked for, of a gAScienceDonateType; none while it isn't open to him.
std::optional<ItemId> beastGiftAskedOf(const Realm& realm, Uid lord, int tier);

/// Why they can't, beside allianceErrors.
namespace beastErrors {
inline constexpr ErrCode noAltar = 51220, isHere = 51221, waits = 51222, cutsUsedUp = 51223, cutPriceChanged = 51224, notFed = 51225,
                         full = 51226, tooYoung = 51227;
}

// --- What members do. The others of their alliance hear MESSAGE_ALLIACNE_PET_UPDATE_INFO.

/// For gold only while the sciences are too low for it.
ErrCode summonBeast(Realm& realm, Uid officer, int64_t type, bool forGold);
/// By the next step of alliance_beast_reduce, if it still costs that.
ErrCode cutBeastWait(Realm& realm, Uid lord, int64_t price);
ErrCode donateToBeast(Realm& realm, Uid lord, int tier);
/// At its present level.
ErrCode beginBeastTrial(Realm& realm, Uid officer);

// --- What befalls it

/// It enters that state, for the usual time or for so many seconds.
void turnBeast(Realm& realm, int64_t aid, int state, std::optional<int64_t> seconds = {});
