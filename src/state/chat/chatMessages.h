#pragma once
#include <map>
#include <vector>

#include "engine/object/value.h"

/// What is said in the kingdom, by gChatChannel, oldest first: records as chats receive them.
struct ChatMessages {
    static constexpr std::string_view name = "chatMessages";
    void read(const engine::Value& record);
    engine::Value write() const;

    std::map<int, std::vector<engine::Value>> lists;
    int64_t lastId = 0;
};

/// How far the player has read each channel, and which one he left open.
struct ChatReading {
    static constexpr std::string_view name = "chatReading";
    void read(const engine::Value& record);
    engine::Value write() const;

    std::map<int, int64_t> upTo;  // id of a message
    int channel = 0;
    int64_t mutedUntil = 0;       // he may not write before
};
