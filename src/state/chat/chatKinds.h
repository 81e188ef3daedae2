#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/value.h"

// What stands in a chat besides players' words: notices (gSystemNoticeKingdomMsgTypeDef), system messages and shares (gChatSysMsgType).

struct ChatKind {
    std::string_view name;  // its constant's
    int64_t id;
    bool isNotice;
};
const std::vector<ChatKind>& chatKinds();  // of this edition
const ChatKind* findChatKind(int64_t id);  // null for an unknown one
/// The key of its text; empty when the chat chooses one by what the message holds.
std::string textOf(const ChatKind& kind);

/// The content of one, with what its text names.
engine::Value noticeOf(int64_t kind, const engine::Value& values = {});

/// An example of every kind, and of the shares that have a content type of their own: res/realm/chatExamples.json.
struct ChatExample {
    int contentType = 0;  // gChatTypeDef
    engine::Value content;
};
std::optional<ChatExample> chatExample(std::string_view name);
std::vector<std::string> chatExampleNames();
