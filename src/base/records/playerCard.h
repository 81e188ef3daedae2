#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "engine/store/kept.h"

/// What everybody may know of a player: the rows, heads and names of all screens draw it.
struct PlayerCard {
    Uid uid = 0;
    std::string nickName;
    int64_t iconID = 1;        // built-in head
    std::string avatar;        // address of the player's own picture, empty without
    int64_t kid = 0;           // the kingdom that he plays in
    int64_t sourceKid = 0;     // the kingdom that he comes from, 0 at home
    std::string allianceAbbr;  // empty without an alliance
    std::optional<int64_t> aid;
    int64_t totalFc = 0;       // power
    int cityLevel = 0, starLv = 0;
    int64_t language = 0;
    std::optional<int64_t> official;
    KEPT(uid, nickName, iconID, avatar, kid, sourceKid, allianceAbbr, aid, totalFc, cityLevel, starLv, language, official)
};

/// A page of a search for players.
struct PlayerPage {
    std::vector<PlayerCard> uinfolist;
    std::optional<int64_t> nextindex;  // of the next page
};

/// The asker's tag. It comes back with the answer, which every screen hears, so that each takes only its own.
struct ClientData {
    std::string from;        // in questions about alliances
    std::string targetName;  // in questions about players
    bool isFromChat = false, isFromChatSDK = false;
    std::string SDKSource;
};
