#pragma once
#include <vector>

#include "base/records/chat.h"
#include "state/ctrl.h"

/// The player in the chats: what he says there, and whom he doesn't want to hear.
class chatCtrl : public Ctrl {
public:
    bool canChat() const;  // false while he is muted
    // MESSAGE_CHAT_SERVER_NEW_MESSAGE, to all who hear it; it carries the words' chatIndex.
    void sendKingDomMessage(const ChatWords& words) { say("sendKingDomMessage", gChatChannel::KINGDOM, words); }
    void sendAllianceMessage(const ChatWords& words) { say("sendAllianceMessage", gChatChannel::ALLIANCE, words); }
    void sendTeamMessage(const ChatWords& words) { say("sendTeamMessage", gChatChannel::TEAM, words); }
    void sendCampMessage(const ChatWords& words) { say("sendCampMessage", gChatChannel::CAMP, words); }
    /// To the whole kingdom, paid with a horn or with its price.
    void sendServiceMessageByProp(const std::string& text);
    void sendServiceMessageByGold(const std::string& text);
    /// A card: a gChatSysMsgType, or a gChatShareType.
    void share(int chatChannel, int64_t shareType, const engine::Value& data);
    /// The message board of his team: MESSAGE_CHAT_SERVER_LOAD_SUCCESS.
    void reqTeamMsgList(int64_t startId, int pageSize, int64_t channelID, int64_t teamId);
    /// A voice clip was heard.
    void reportAllianceChatMsgStatus(const engine::Value& serverMsg, int status);
    int getChatChannel() const;  // where he was last, 0 at first
    void setChatChannel(int chatChannel);

    std::vector<Uid> getShieldList() const;
    std::vector<Uid> getAllianceShield() const { return getShieldList(); }
    bool isShielded(Uid uid) const;  // he is on that list
    /// MESSAGE_CHAT_SHIELD_USER, MESSAGE_CHAT_UNSHIELD_USER. In a full list the first gives way.
    void shieldUser(Uid uid);
    void unShieldUser(Uid uid);
    void chatReportUser(Uid uid);

private:
    void say(std::string_view name, int chatChannel, const ChatWords& words);
};
