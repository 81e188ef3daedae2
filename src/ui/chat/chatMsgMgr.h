#pragma once
#include "app/game/chatView/chatMgr/chatBaseMgr.h"
#include "app/records/chat.h"

/// Does what rows, heads and menus ask for about a player, after the questions that belong to it.
class chatMsgMgr : public chatBaseMgr {
public:
    chatMsgMgr() : chatBaseMgr("chatMsgMgr") {}
    void registerMessageListener() override;
};
