#pragma once
#include "base/records/chatRecord.h"
#include "ui/chat/chatBaseMgr.h"

/// Decides what one may do with a row: the buttons of the strip above it, in their order.
class chatMenuMgr : public chatBaseMgr {
public:
    chatMenuMgr() : chatBaseMgr("chatMenuMgr") {}
    std::vector<int> getMenus(const ChatRecord& record) const;  // chatConst::OpId; none: it has no strip
};
