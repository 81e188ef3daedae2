#pragma once
#include "base/records/territory.h"
#include "state/kingdom/periods.h"

// The alliance's treasure: a member digs up one of the chests that he is offered. It opens by itself after hours, and in half the time
// once an ally helps, who then gets a share. One dig at a time is free.

/// By the member's uid.
struct TreasureDigs {
    static constexpr std::string_view name = "allianceTreasure";
    struct Offer {
        int index = 0;
        int64_t treasure = 0;
        KEPT(index, treasure)
    };
    struct Chest {
        int index = 0;
        int64_t treasure = 0, ends = 0;
        bool isFree = true, isCalled = false;
        Uid helper = 0;
        KEPT(index, treasure, ends, isFree, isCalled, helper)
    };
    /// An ally's chest that he helps with.
    struct Help {
        Uid owner = 0;
        int index = 0;
        int64_t treasure = 0, ends = 0;
        KEPT(owner, index, treasure, ends)
    };
    struct Record {
        int64_t time = 0;
        int event = 0;
        int64_t treasure = 0;
        Uid other = 0;
        int index = 0;  // of the other's chest
        KEPT(time, event, treasure, other, index)
    };
    struct Counts {
        int digs = 0, helps = 0, refreshes = 0;
        KEPT(digs, helps, refreshes)
    };
    int64_t offeredFrom = 0;  // the hours that `offers` belong to
    int lastIndex = 0;        // of those offers
    std::vector<Offer> offers;
    std::vector<Chest> chests;
    std::vector<Help> helps;
    std::map<int, std::vector<Record>> records;  // TreasureRecord, the newest last
    Renewed<Counts, Period::Day> today;
    KEPT(offeredFrom, lastIndex, offers, chests, helps, records, today)
};

/// What is told of his own chests (1) and of those that he helped with (2).
namespace TreasureRecord {
inline constexpr int Own = 1, Help = 2;
enum OwnEvent { Dug = 1, Helped, Hurried, Emptied };
enum HelpEvent { Helping = 1, Shared };
}  // namespace TreasureRecord

/// The chest of an ally who has called for help.
struct TreasureCall {
    Uid owner = 0;
    int index = 0;
    int64_t treasure = 0;
};
std::vector<TreasureCall> treasureCallsTo(const Realm& realm, Uid helper);
std::vector<TreasureDigs::Offer> treasureOfferedTo(const Realm& realm, Uid lord);

int64_t newcomersWait(const Realm& realm, Uid lord);  // in his first hour in the alliance, seconds
int treasureDigsLeft(const Realm& realm, Uid lord);   // today
int treasureHelpsLeft(const Realm& realm, Uid lord);
int64_t nextFreeDig(const Realm& realm, Uid lord);        // seconds; 0: now
int64_t nextTreasureOffer(const Realm& realm, Uid lord);  // seconds
int64_t treasureRefreshPrice(const Realm& realm, Uid lord);
inline constexpr int64_t priceOfFurtherDig = 30;
/// For an ally's chest, by the time that is left.
int64_t priceToHurry(int64_t gold, int64_t left, int64_t total);
int unclaimedChests(const Realm& realm, Uid lord);
int unclaimedShares(const Realm& realm, Uid lord);

ErrCode refreshTreasure(Realm& realm, Uid lord);
ErrCode digTreasure(Realm& realm, Uid lord, int index);
ErrCode callForTreasureHelp(Realm& realm, Uid lord, int index);
ErrCode helpWithTreasure(Realm& realm, Uid helper, Uid owner, int index);
ErrCode hurryTreasure(Realm& realm, Uid helper, Uid owner, int index);
ErrCode emptyChest(Realm& realm, Uid lord, int index);
ErrCode takeShare(Realm& realm, Uid helper, Uid owner, int index);
