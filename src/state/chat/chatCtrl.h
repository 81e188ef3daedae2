#pragma once
#include <vector>

#include "app/constdef/chatTypeDef.h"
#include "app/records/ids.h"
#include "state/ctrl.h"

/// The player in the chats: what he says there, and whom he doesn't want to hear.
class chatCtrl : public Ctrl {
public:
    bool canChat() const;  // false while he is muted
    /// `content` is a text or a record, of a kind of gChatTypeDef. MESSAGE_CHAT_SERVER_NEW_MESSAGE.
    void sendKingDomMessage(const engine::Value& content, int kind = gChatTypeDef::chat_content_text);
    void sendAllianceMessage(const engine::Value& content, int kind = gChatTypeDef::chat_content_text);
    /// To the whole kingdom, paid with a horn or with its price.
    void sendServiceMessageByProp(const std::string& text);
    void sendServiceMessageByGold(const std::string& text);
    /// A card of a gChatShareType.
    void share(int chatChannel, int shareType, const engine::Value& data);
    /// A voice clip was heard.
    void reportAllianceChatMsgStatus(const engine::Value& serverMsg, int status);
    const std::vector<engine::Value>& getMessages(int chatChannel) const;  // oldest first, as they are received
    int getChatChannel() const;                                            // where he was last, 0 at first
    void setChatChannel(int chatChannel);

    std::vector<Uid> getShieldList() const;
    std::vector<Uid> getAllianceShield() const { return getShieldList(); }
    /// MESSAGE_CHAT_SHIELD_USER, MESSAGE_CHAT_UNSHIELD_USER.
    void shieldUser(Uid uid);
    void unShieldUser(Uid uid);
};
