#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/serverTime.h"

/// An activity of the timetable.
struct Activity {
    int64_t id = 0;
    int state = 1;                        // closed 1, preparing 2, open 3
    int64_t begintime = 0, endtime = 0, totaltime = 0;
    int doStage = 0;                      // the stage that runs
    std::vector<int64_t> stagetimes;      // s of each
    int classtype = 0, curState = 0, phase = 0, round = 1, multiple = 2, limitMinLevel = 0, castleLv = 0;

    int64_t remaining() const { return endtime - serverTime(); }
};

/// A task of the day.
struct EverydayTask {
    int64_t everydayTaskID = 0;
    int type = 0;
    int64_t point = 0;                    // for each time that it is done
    int limitTime = 0, count = 0;         // times that count, times done
    double per = 0;                       // done so far, 1: all
    int passNum = 0;                      // passes that one time costs
    bool isCanPass = false;
    int rank = 0;                         // place in the list
};

/// What a chest of the day offers.
struct ChestOffer {
    ItemId item = 0;
    int64_t num = 0;
    int64_t price = 0, offPrice = 0;      // before the discount, now
    int free = 0;                         // above 0: another offer costs nothing,
    int64_t cost = 0;                     // else so much gold
    bool operator==(const ChestOffer&) const = default;
};

/// One of the five cards of the daily login.
struct LoginCard {
    int location = 0;
    bool get = false;                     // it is turned up
    int cardMultiple = 1;
};

// --- Timetable ---

/// An activity opened, closed or changed its phase; without an id any may have.
struct MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH { std::optional<int64_t> eventID; };
/// The badge of an activity may have changed.
struct MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH { std::optional<int64_t> eventID; };
/// The bouts against the Romans.
struct MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH {};
/// The harvest season has nothing new any more.
struct MESSAGE_HARVEST_SEASON_REDPOINT {};
struct MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE {};
/// The shop of an activity changed (name "remind": only a reminder); a request of it changed nothing.
struct MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH { std::string name; };
struct MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_CLOSELOADING {};

// --- Daily tasks ---

/// A box was claimed; a chest got another offer; its offer was bought.
struct MESSAGE_SERVER_DAILYAWARD_REVEIVE_NORMAL { ErrCode err = 0; };
struct MESSAGE_SERVER_DAILYAWARD_REFRESH_TREASURE {};
struct MESSAGE_SERVER_DAILYAWARD_GET_TREASURE { ErrCode err = 0; };
/// The page draws anew: its boxes, its chests, its tasks, all of it.
struct MESSAGE_UI_DAILYAWARD_REFRESH_BOXES {};
struct MESSAGE_UI_DAILYAWARD_REFRESH_TREASURES {};
struct MESSAGE_UI_DAILYAWARD_REFRESH_EVENTS {};
struct MESSAGE_UI_DAILYAWARD_REFRESH_VIEW {};

// --- Daily login ---

/// A card was flipped: which one, and how many times the reward counts.
struct MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS { int index = 0, mul = 1; };
/// The flipped card has shown itself: the reward flies to its day.
struct MESSAGE_DAILYLOGIN_REWARD { MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS param; };
/// The login data changed otherwise; for the buildings.
struct MESSAGE_DAILYLOGIN_NOTIFY_DAILYREWARD {};
struct MESSAGE_UPDATE_LOGIN_REWARD {};

// --- Wishing fountain ---

/// What the player may wish for, and what a wish brought.
struct FountainWish {
    int64_t resTotal = 0, otherTotal = 0;  // what one wish gives, what the slot shows
    int64_t actTotal = 0;                  // on top, while an activity runs
    std::optional<int64_t> gold, goldTen;  // price of one, of ten
};
struct FountainData {
    int64_t multipleTimes = 0;             // free wishes left
    std::map<ItemId, FountainWish> multipleResource;
    int must = 1;                          // after a wish: how many times it counted,
    std::vector<ItemStack> drop;           // and what else came
};
struct WishResult { int must = 1; int64_t addResource = 0; std::vector<ItemStack> drop; };
/// The answer to one wish, or to ten (with their results); or to one that was refused.
struct MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS {
    std::optional<FountainData> data;
    std::vector<WishResult> resData;
    std::vector<int64_t> treasures;        // to dig for, that came up with it
    ErrCode err = 0;
    ItemId resourceType = 0;
};
/// The number of free wishes changed otherwise.
struct MESSAGE_TREVIFOUNTAIN_REFRESH_MULTIPLE {};
/// The treasures to dig changed; isReward: one was claimed.
struct MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH { bool isReward = false; };
