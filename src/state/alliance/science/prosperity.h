#pragma once
#include <optional>

#include "state/realm/realm.h"

// Donations fill the bar of popularity. Each full one raises the alliance's prosperity, which helps all members and brings them gifts.

/// By its aid.
struct AllianceProsperity {
    static constexpr std::string_view name = "allianceProsperity";
    static constexpr int64_t fullBar = 10000;  // hundredths of a percent
    int64_t prosperity = 0, popularity = 0;
    KEPT(prosperity, popularity)
    void found(const Realm& realm, int64_t aid);
};

struct ProsperityBonus {
    int64_t eid = 0, value = 0;   // gBuffEffect
    bool allianceEffect = false;  // it is the alliance's, not each member's
    bool operator==(const ProsperityBonus&) const = default;
};

inline constexpr ItemId prosperityGift = 725601;
inline constexpr int64_t prosperityOfAGift = 300;

/// The sciences must have come so far.
bool isProsperityOpen(const Realm& realm, int64_t aid);
std::vector<ProsperityBonus> prosperityBonusesOf(const Realm& realm, int64_t aid);
int64_t prosperityGiftsFor(const Realm& realm, Uid lord);
int64_t popularityGiftsLeft(const Realm& realm, Uid lord);  // today
int64_t popularityGiftsADay();

ErrCode donateForPopularity(Realm& realm, Uid lord, int tier);  // MESSAGE_ALLIANCE_PROSPERITY_REFRESH
ErrCode claimProsperityGifts(Realm& realm, Uid lord);           // all: MESSAGE_ALLIANCE_PROSPERITY_CHANGE
