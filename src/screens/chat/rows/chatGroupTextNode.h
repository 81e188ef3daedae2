#pragma once
#include "screens/chat/rows/chatGroupBaseNode.h"

/// A row of words: what players write, notices and shares. A tap on a link follows it, one elsewhere opens the menu.
class chatGroupTextNode : public chatGroupBaseNode {
public:
    chatGroupTextNode();
    static engine::Size measureSize(const ChatRecordRef& data);

private:
    void onClickHandler() override;
    bool onRichClickHandler(const engine::TextHit& element);
    void giveFragment();

    bool isClickOnRichText_ = false;  // a link took the touch that the bubble hears next
};
