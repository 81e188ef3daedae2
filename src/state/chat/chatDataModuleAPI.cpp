#include "state/chat/chatDataModuleAPI.h"

#include "app/constdef/errDef.h"
#include "app/records/chat.h"
#include "state/chat/chatMessages.h"
#include "state/realm/realm.h"

using engine::Value;

static int64_t idOf(const Value& message) { return message.value("msgID", int64_t{0}); }

void chatDataModuleAPI::load(const Page& page) {
    Realm::running().request("load", {page.chatChannel}, [=](Realm& realm) -> ErrCode {
        const std::vector<Value>& all = realm.kingdom<ChatMessages>().lists[page.chatChannel];
        const bool older = page.direction == gDirection::FORWARD;
        const auto start = page.startId ? std::ranges::lower_bound(all, page.startId, {}, idOf) : all.end();
        const auto room = std::min<std::ptrdiff_t>(page.pageSize, older ? start - all.begin() : all.end() - start);
        std::vector<Value> part = older ? std::vector<Value>(start - room, start) : std::vector<Value>(start, start + room);
        std::ranges::reverse(part);
        MESSAGE_CHAT_SERVER_LOAD_SUCCESS answer;
        answer.chatChannel = page.chatChannel, answer.chatSet = page.chatSet;
        answer.direction = page.direction, answer.requestId = page.requestId, answer.startId = page.startId;
        answer.more = older ? start - room != all.begin() : start + room != all.end();
        answer.data = std::move(part);
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}

void chatDataModuleAPI::reqPromptInfo(int chatChannel) {
    Realm::running().request("reqPromptInfo", {chatChannel}, [=](Realm& realm) -> ErrCode {
        const int64_t upTo = realm.player<ChatReading>().upTo[chatChannel];
        MESSAGE_CHAT_SERVER_UN_READ_BACK unread{.channel = chatChannel};
        for (const Value& message : realm.kingdom<ChatMessages>().lists[chatChannel]) {
            if (idOf(message) <= upTo || message.value("from", Uid{0}) == realm.uid()) continue;
            if (unread.num++ == 0) unread.chatId = idOf(message);
        }
        realm.post(unread);
        return gErrDef::Err_None;
    });
}

void chatDataModuleAPI::readChatMsg(int chatChannel, int64_t chatId) {
    Realm::running().request("readChatMsg", {chatChannel, chatId}, [=](Realm& realm) -> ErrCode {
        int64_t& upTo = realm.player<ChatReading>().upTo[chatChannel];
        upTo = std::max(upTo, chatId);
        return gErrDef::Err_None;
    });
}
