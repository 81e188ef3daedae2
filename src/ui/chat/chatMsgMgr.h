#pragma once
#include "base/records/chat.h"
#include "ui/chat/chatBaseMgr.h"

/// Does what rows, heads and menus ask for about a player, after the questions that belong to it.
class chatMsgMgr : public chatBaseMgr {
public:
    chatMsgMgr() : chatBaseMgr("chatMsgMgr") {}
    void registerMessageListener() override;
};
