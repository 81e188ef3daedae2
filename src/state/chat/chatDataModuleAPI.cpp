#include "state/chat/chatDataModuleAPI.h"

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/posting.h"

ErrCode chatDataModuleAPI::answerPage(Realm& realm, const Page& page, bool isLogin) {
    const Talk& talk = realm.read<Talk>(talkOfPlayer(realm, page.chatChannel));
    const LinePage part = pageOf(realm, talk.ofSet(page.chatSet), page.startId, page.pageSize, page.direction);
    MESSAGE_CHAT_SERVER_LOAD_SUCCESS answer;
    answer.chatChannel = page.chatChannel, answer.chatSet = page.chatSet;
    answer.direction = page.direction, answer.requestId = page.requestId, answer.startId = page.startId;
    answer.more = part.more;
    answer.isLogin = isLogin;
    for (const int64_t id : part.ids) answer.data.push_back(chatMessage(realm, id, realm.read<ChatLine>(id)));
    realm.post(std::move(answer));
    return gErrDef::Err_None;
}

void chatDataModuleAPI::load(const Page& page) {
    Realm::running().request("load", {page.chatChannel, page.startId}, [=](Realm& realm) { return answerPage(realm, page); });
}

/// Conversations have counts of their own.
void chatDataModuleAPI::reqPromptInfo(int chatChannel) {
    Realm::running().request("reqPromptInfo", {chatChannel}, [=](Realm& realm) -> ErrCode {
        if (chatChannel == gChatChannel::MAIL || chatChannel == gChatChannel::CHATROOM) {
            realm.post(MESSAGE_CHAT_SERVER_UN_READ_BACK{.channel = chatChannel});
            return gErrDef::Err_None;
        }
        const auto& reading = realm.read<ChatReading>(realm.uid()).upTo;
        const int64_t upTo = valueIn(reading, chatChannel);
        const Talk& talk = realm.read<Talk>(talkOfPlayer(realm, chatChannel));
        MESSAGE_CHAT_SERVER_UN_READ_BACK unread{.channel = chatChannel};
        for (auto id = std::ranges::upper_bound(talk.lines, upTo); id != talk.lines.end(); ++id) {
            const ChatLine& line = realm.read<ChatLine>(*id);
            if (line.speaker.uid == realm.uid() || isHiddenFromPlayer(realm, line)) continue;
            if (unread.num++ == 0) unread.chatId = *id;
        }
        for (const int64_t id : talk.redPackets) {
            const ChatLine& line = realm.read<ChatLine>(id);
            const int64_t packet = packetIn(line);
            if (isHiddenFromPlayer(realm, line) || !isOpenToPlayer(realm, packet)) continue;
            unread.redPacket = id;
            unread.redEnvelopesType = realm.read<ChatPacket>(packet).redEnvelopesType;
        }
        realm.post(unread);
        return gErrDef::Err_None;
    });
}

void chatDataModuleAPI::readChatMsg(int chatChannel, int64_t chatId) {
    Realm::running().perform("readChatMsg", [=](Realm& realm) -> ErrCode {
        int64_t& upTo = realm.player<ChatReading>().upTo[chatChannel];
        upTo = std::max(upTo, chatId);
        return gErrDef::Err_None;
    });
}
