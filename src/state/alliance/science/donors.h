#pragma once
#include "base/records/itemStack.h"
#include "state/kingdom/periods.h"

// A member's donations to the sciences and the prosperity of his alliance: what he is asked for, what he gets, how long he waits.

/// Grows with each donation. At four hours it locks, until all of it is over or paid off.
struct DonationWait {
    int64_t ends = 0;
    bool isLocked = false;
    KEPT(ends, isLocked)

    int64_t left(int64_t now) const { return std::max<int64_t>(0, ends - now); }
    bool blocks(int64_t now) const { return isLocked && left(now) > 0; }
    void grow(int64_t now, int64_t seconds);
};

/// By his uid.
struct Donor {
    static constexpr std::string_view name = "allianceDonor";
    DonationWait science, popularity, beast;
    int64_t gifts = 0;  // each changes what he is asked for next
    Renewed<int, Period::Day> popularityGifts;
    int64_t rewardedUpTo = 0;    // the prosperity whose rewards he has
    bool isAskedForAll = false;  // by a cheat: every size is open
    KEPT(science, popularity, beast, gifts, popularityGifts, rewardedUpTo, isAskedForAll)
};

/// The resource that he is asked to give, of a gAScienceDonateType; none while it isn't open to him. Science 0 is the prosperity.
std::optional<ItemId> resourceAskedOf(const Realm& realm, Uid lord, int64_t science, int tier);

struct AllianceGift {
    ItemStack price;
    int64_t honor = 0;   // he gets it, and his alliance as many points
    int64_t points = 0;  // that it counts in the rankings
    double honorBonus = 0, scoreBonus = 0;
};
/// s, once he has joined.
int64_t waitForFirstGift(const Realm& realm, Uid lord);
/// That wait, the lock, and the price: the first that stands in his way.
ErrCode checkGift(const Realm& realm, Uid lord, const DonationWait& wait, const ItemStack& price);
/// Takes the price and rewards him, now and then several times over: MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE.
void giveToAlliance(Realm& realm, Uid lord, const AllianceGift& gift);
/// For gold.
ErrCode payOffWait(Realm& realm, Uid lord, DonationWait Donor::*wait);

/// Shares of the honour and the points of a donation to a science that today adds.
double honorBonusOf(const Realm& realm, Uid lord);
double scoreBonusOf(const Realm& realm, Uid lord);
