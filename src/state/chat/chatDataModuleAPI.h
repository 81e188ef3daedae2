#pragma once

#include "base/constants/chatClientDef.h"
#include "base/constants/chatTypeDef.h"
#include "state/realm/realm.h"

/// The messages that the realm keeps of kingdom, alliance, team and camp.
namespace chatDataModuleAPI {
struct Page {
    int chatChannel = gChatChannel::KINGDOM, chatSet = gChatSet::TOTAL;
    int64_t requestId = 0, startId = 0;                  // without `startId` the newest
    int pageSize = 20, direction = gDirection::FORWARD;  // older ones than it; BACKWARDS: it and newer ones
};
/// MESSAGE_CHAT_SERVER_LOAD_SUCCESS, the newest message first.
void load(const Page& page);
/// The same from within the realm; the first one after a login says so.
ErrCode answerPage(Realm& realm, const Page& page, bool isLogin = false);
/// MESSAGE_CHAT_SERVER_UN_READ_BACK.
void reqPromptInfo(int chatChannel);
void readChatMsg(int chatChannel, int64_t chatId);
constexpr int getVersion() { return gChatVersion::NATIVE; }
}  // namespace chatDataModuleAPI
