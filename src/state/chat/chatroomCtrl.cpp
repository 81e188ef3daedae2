#include "state/chat/chatroomCtrl.h"

#include "base/constants/chatroomDef.h"
#include "base/constants/mailDef.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/rooms.h"

using gChatChannel::CHATROOM;

std::optional<ChatRoomInfo> chatroomCtrl::getChatRoom(int64_t crid) const {
    const ChatRoom* room = realm().find<ChatRoom>(crid);
    const bool isExpelled = room && std::ranges::count(room->expelled, realm().uid());
    if (!room || (!room->has(realm().uid()) && !isExpelled)) return {};
    const auto* reading = findConversation(realm(), CHATROOM, crid);
    return ChatRoomInfo{.crid = crid,
                        .crName = nameOfRoom(realm(), crid),
                        .state = isExpelled ? gChatRoomState::KICKED : gChatRoomState::NORMAL,
                        .setTopTime = reading ? reading->pinned : std::nullopt,
                        .unReadCount = unreadIn(realm(), CHATROOM, crid),
                        .owner = room->owner,
                        .members = room->members};
}
std::vector<ChatRoomInfo> chatroomCtrl::getChatRooms() const {
    std::vector<ChatRoomInfo> rooms;
    for (const int64_t crid : roomsOf(realm(), realm().uid()))
        if (latestLine(realm(), CHATROOM, crid)) rooms.push_back(*getChatRoom(crid));
    return rooms;
}
std::vector<PlayerCard> chatroomCtrl::getMembers(int64_t crid) const {
    const ChatRoom& room = realm().read<ChatRoom>(crid);
    std::vector<PlayerCard> cards;
    for (const Uid member : room.members) cards.push_back(cardOf(realm(), member));
    std::ranges::stable_partition(cards, [&](const PlayerCard& card) { return card.uid == room.owner; });
    return cards;
}
int chatroomCtrl::getAllChatRoomUnReadMsgSum() const {
    int sum = 0;
    for (const ChatRoomInfo& room : getChatRooms()) sum += room.unReadCount;
    return sum;
}
int chatroomCtrl::getChatRoomLatestMsgListSize() const { return int(getChatRooms().size()); }

void chatroomCtrl::getChatRoomMsgs(int64_t crid, int begin, int count) {
    request("getChatRoomMsgs", {crid, begin, count}, [=](Realm& realm) -> ErrCode {
        const std::vector<int64_t> lines = visibleLines(realm, CHATROOM, crid);
        MESSAGE_CHAT_SERVER_LOAD_SUCCESS answer;
        answer.chatChannel = CHATROOM, answer.key = conversationKey(CHATROOM, crid), answer.target = crid;
        const int end = std::min(int(lines.size()), std::max(begin, 1) - 1 + count);
        for (int place = std::max(begin, 1); place <= end; ++place) {
            const int64_t id = lines[lines.size() - size_t(place)];
            answer.data.push_back(roomMessage(realm, id, realm.read<ChatLine>(id), crid));
        }
        answer.more = end < std::ssize(lines);
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}

void chatroomCtrl::reqChatRoomSendMsg(int64_t crid, const ChatWords& words) {
    request("reqChatRoomSendMsg", {crid, words.chatIndex}, [=](Realm& realm) { return speakInRoom(realm, realm.uid(), crid, words); });
}
void chatroomCtrl::reqChatRoomMsgBeenRead(int64_t crid, int) {
    Realm::running().perform("reqChatRoomMsgBeenRead", [=](Realm& realm) -> ErrCode {
        if (const int64_t line = latestLine(realm, CHATROOM, crid)) conversationOf(realm, CHATROOM, crid).readUpTo = line;
        realm.post(MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS{conversationKey(CHATROOM, crid)});
        return gErrDef::Err_None;
    });
}
void chatroomCtrl::reqChatRoomReportChatMsgStatus(int64_t, const engine::Value& serverMsg, int) {
    const int64_t id = serverMsg.value("msgid", int64_t{0});
    Realm::running().perform("reqChatRoomReportChatMsgStatus", [=](Realm& realm) { return hearClip(realm, realm.uid(), id); });
}
void chatroomCtrl::reqChatRoomDelCover(const std::vector<int64_t>& crids) {
    request("reqChatRoomDelCover", crids, [=](Realm& realm) -> ErrCode {
        std::vector<std::string> keys;
        for (const int64_t crid : crids) {
            const auto& lines = realm.read<Talk>(talkIn(CHATROOM, crid)).lines;
            conversationOf(realm, CHATROOM, crid) = {.clearedUpTo = lines.empty() ? 0 : lines.back()};
            keys.push_back(conversationKey(CHATROOM, crid));
        }
        realm.post(CHATROOM_DEL_COVER_SUCCESS{keys, gMailSetType::CHAT, CHATROOM});
        return gErrDef::Err_None;
    });
}

static ErrCode pinRoom(Realm& realm, int64_t crid, std::optional<int64_t> time) {
    if (!realm.read<ChatRoom>(crid).has(realm.uid())) return chatErrors::notInRoom;
    conversationOf(realm, CHATROOM, crid).pinned = time;
    realm.post(MESSAGE_CHAT_UI_REFRESH_COVER{});
    return gErrDef::Err_None;
}
void chatroomCtrl::reqSetChatTop(int64_t crid) {
    request("reqSetChatTop", {crid}, [=](Realm& realm) { return pinRoom(realm, crid, realm.now()); });
}
void chatroomCtrl::reqCancelChatTop(int64_t crid) {
    request("reqCancelChatTop", {crid}, [=](Realm& realm) { return pinRoom(realm, crid, {}); });
}

// --- Members

void chatroomCtrl::reqCreateChatRoom(const std::set<Uid>& members) {
    const std::vector<Uid> lords(members.begin(), members.end());
    request("reqCreateChatRoom", lords, [=](Realm& realm) { return createRoom(realm, realm.uid(), lords, {}); });
}
void chatroomCtrl::reqAddMembers(int64_t crid, const std::set<Uid>& members) {
    request("reqAddMembers", {crid}, [=](Realm& realm) { return addToRoom(realm, realm.uid(), crid, {members.begin(), members.end()}); });
}
void chatroomCtrl::reqDelMember(int64_t crid, Uid member) {
    request("reqDelMember", {crid, member}, [=](Realm& realm) { return expelFromRoom(realm, realm.uid(), crid, member); });
}
void chatroomCtrl::reqQuitChatRoom(int64_t crid) {
    request("reqQuitChatRoom", {crid}, [=](Realm& realm) { return leaveRoom(realm, realm.uid(), crid); });
}
void chatroomCtrl::reqModifyName(int64_t crid, const std::string& name) {
    request("reqModifyName", {crid}, [=](Realm& realm) { return renameRoom(realm, realm.uid(), crid, name); });
}
