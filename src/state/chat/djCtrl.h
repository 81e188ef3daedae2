#pragma once
#include "app/records/chat.h"
#include "state/ctrl.h"

/// The live room, as far as the chat window reaches into it.
class djCtrl : public Ctrl {
public:
    bool isListen = false;  // the player hears it

    bool isChatDJChannelOpen() const;                         // it has a tab in the chat window
    bool isBroadcastDJ() const;                               // the player is on air
    Uid curDJ() const;                                        // who is; 0: nobody
    bool checkIsDjChannel(const std::string& channel) const;  // the voice service's channel of the broadcast
    int64_t getGiftPrize(int64_t shopItemID) const;           // in gold, of one
    /// A text, or a gift from the bag or else for its price: MESSAGE_CHAT_SERVER_NEW_MESSAGE.
    void sendMessage(const ChatWords& words);
    void checkAndSendPrivilegeDebut();  // MESSAGE_CHAT_DJ_SHOW_EFFECT, once for each new privilege
};
