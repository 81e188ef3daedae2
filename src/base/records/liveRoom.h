#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "base/records/ids.h"

/// Somebody who broadcasts in the live room; without a uid nobody.
struct DJInfo {
    Uid uid = 0;
    std::string nick_name, anchor_sign;     // his slogan
    int64_t iconID = 1;
    std::string avatar;
    int64_t liveBTime = 0, liveETime = 0;   // his hours, in seconds of the day
    bool anchorLiving = false;              // he is on air
    int64_t attentionNum = 0;               // who follow him
    int64_t contributeCount = 0;            // points of all gifts that he got
    int64_t listenNum = 0;
    int64_t uniqueChannel = 0;              // of the voice service, while he is on air
};

/// What listeners give an anchor. The first of the list are likes, which come in heaps and are never bought.
struct DJPrize {
    ItemId itemId = 0;
    int64_t shopItemID = 0;
    int64_t price = 0, point = 0;  // of one
};

/// Whose gifts an anchor's ranking counts, and since when.
namespace gChatAnchorRankType {
inline constexpr int ONE_KINGDOM_WEEK = 1, ONE_KINGDOM_MONTH = 2, ONE_KINGDOM_TOTAL = 3, ALL_KINGDOM_WEEK = 4, ALL_KINGDOM_MONTH = 5,
                     ALL_KINGDOM_TOTAL = 6;
}

struct DJRank {
    Uid uid = 0;
    int64_t kid = 0;
    int rank = 0;  // 0: he has none
    std::string nickName, allianceName;
    int64_t score = 0;
    int64_t iconID = 1;
    std::string avatar;
};

/// Another broadcast has begun: what was said in the last one is forgotten.
struct MESSAGE_CHAT_DJ_NEW_BROADCAST {};
