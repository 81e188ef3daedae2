#pragma once
#include <cstdint>

#include "app/constdef/chatClientDef.h"
#include "app/constdef/chatTypeDef.h"

/// The messages that the realm keeps of kingdom and alliance.
namespace chatDataModuleAPI {
struct Page {
    int chatChannel = gChatChannel::KINGDOM, chatSet = gChatSet::TOTAL;
    int64_t requestId = 0, startId = 0;                  // without `startId` the newest
    int pageSize = 20, direction = gDirection::FORWARD;  // older ones than it; BACKWARDS: it and newer ones
};
/// MESSAGE_CHAT_SERVER_LOAD_SUCCESS, the newest message first.
void load(const Page& page);
/// MESSAGE_CHAT_SERVER_UN_READ_BACK.
void reqPromptInfo(int chatChannel);
void readChatMsg(int chatChannel, int64_t chatId);
constexpr int getVersion() { return gChatVersion::NATIVE; }
}  // namespace chatDataModuleAPI
