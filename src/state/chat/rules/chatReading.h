#pragma once
#include <map>
#include <optional>

#include "state/numberMap.h"
#include "state/player/lord.h"

/// What a player has read and hidden, and whether he may speak.
struct ChatReading {
    static constexpr std::string_view name = "chatReading";

    /// A private conversation, by partner, or a room.
    struct Conversation {
        int64_t readUpTo = 0, clearedUpTo = 0;  // ids of lines; what was cleared he sees no more
        std::optional<int64_t> pinned;          // when
        KEPT(readUpTo, clearedUpTo, pinned)
    };
    NumberMap upTo;  // id of a line, by channel
    std::map<Uid, Conversation> partners;
    std::map<int64_t, Conversation> rooms;
    int channel = 0;         // which he left open
    int64_t mutedUntil = 0;  // he may not write before, but in conversations
    std::string lastWords;   // what he said to the whole kingdom, when, and how often in a row
    int64_t lastSaid = 0;
    int repeats = 0;
    KEPT(upTo, partners, rooms, channel, mutedUntil, lastWords, lastSaid, repeats)
};

/// Whom he doesn't want to hear.
struct ChatShields : LordList {
    static constexpr std::string_view name = "chatShields";
};
