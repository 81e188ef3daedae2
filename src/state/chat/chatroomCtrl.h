#pragma once
#include "base/records/chat.h"
#include "base/records/playerCard.h"
#include "state/ctrl.h"

/// Rooms in which several players talk.
class chatroomCtrl : public Ctrl {
public:
    std::optional<ChatRoomInfo> getChatRoom(int64_t crid) const;  // none that he never was in
    std::vector<ChatRoomInfo> getChatRooms() const;
    std::vector<PlayerCard> getMembers(int64_t crid) const;  // its owner first
    int getAllChatRoomUnReadMsgSum() const;
    int getChatRoomLatestMsgListSize() const;  // rooms that stand in the list of conversations

    /// From the newest, which is 1, on: MESSAGE_CHAT_SERVER_LOAD_SUCCESS.
    void getChatRoomMsgs(int64_t crid, int begin, int count);
    /// MESSAGE_CHAT_SERVER_NEW_MESSAGE and MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE, to all members.
    void reqChatRoomSendMsg(int64_t crid, const ChatWords& words);
    void reqChatRoomMsgBeenRead(int64_t crid, int count);
    void reqChatRoomReportChatMsgStatus(int64_t crid, const engine::Value& serverMsg, int status);  // gMsgStatus: a clip was heard
    void reqChatRoomDelCover(const std::vector<int64_t>& crids);                                    // CHATROOM_DEL_COVER_SUCCESS
    void reqSetChatTop(int64_t crid);
    void reqCancelChatTop(int64_t crid);

    // --- Members. What happens stands in the room as a row of its own.

    void reqCreateChatRoom(const std::set<Uid>& members);
    void reqAddMembers(int64_t crid, const std::set<Uid>& members);
    void reqDelMember(int64_t crid, Uid member);  // its owner only
    void reqQuitChatRoom(int64_t crid);
    void reqModifyName(int64_t crid, const std::string& name);  // MESSAGE_CHAT_ROOM_SERVER_MODIFY_NAME_SUCCESS
};
