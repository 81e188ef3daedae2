#pragma once
#include <vector>

#include "app/records/ids.h"
#include "engine/object/value.h"
#include "engine/store/kept.h"
#include "state/numberMap.h"

class Realm;

/// What is said in the kingdom, by gChatChannel, oldest first: records as chats receive them.
struct ChatMessages {
    static constexpr std::string_view name = "chatMessages";

    std::map<int, std::vector<engine::Value>> lists;
    int64_t lastId = 0;
    int64_t lastTurn = 0;  // of the neighbours' talk
    KEPT(lists, lastId, lastTurn)
};
/// Keeps what somebody says; who calls it tells all. `chatType` and `kind` are of gChatTypeDef.
engine::Value& addMessage(Realm& realm, int channel, Uid speaker, int chatType, int kind, const engine::Value& content);

/// How far the player has read each channel, and which one he left open.
struct ChatReading {
    static constexpr std::string_view name = "chatReading";

    NumberMap upTo;  // id of a message
    int channel = 0;
    int64_t mutedUntil = 0;  // he may not write before
    KEPT(upTo, channel, mutedUntil)
};
