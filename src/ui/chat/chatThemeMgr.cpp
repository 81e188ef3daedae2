/*
 * Stores the chosen look, announces it and then goes through the rows in the store, so that those
 * on screen are redrawn and the others have the right bubble when their turn comes.
 */
#include "ui/chat/chatThemeMgr.h"

#include "base/settings.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"

using namespace gChatChannel;
using namespace gChatSet;

/// One that was never chosen is the day.
int chatThemeMgr::getCurChatTheme() const { return int(VeskDConfigGet(Config::ChatTheme).value_or(gChatTheme::normal)); }

void chatThemeMgr::changeToChatTheme(int theme) {
    // Stored before the message, so that listeners who ask getCurChatTheme get the new look.
    VeskDConfigSet(Config::ChatTheme, theme);
    VeskDSendMessage(MESSAGE_CHAT_THEME_CHANGED{});
    for (const int set : {TOTAL, NOTICE})
        for (const int channel : {KINGDOM, ALLIANCE, TEAM, CAMP}) updateBubbleTheme({channel, set});
    const auto& data = gChatMgrs().getMgr<chatDataMgr>();
    // These channels hold one list for each key, so the store is asked which keys exist.
    for (const int channel : {MAIL, ALLIANCEMSG, CHATROOM, DJ})
        for (const std::string& key : data.getDataSet(channel, TOTAL)) updateBubbleTheme({channel, TOTAL, key});
}

/// Bubbles that have two looks change; of other rows only the texts around them.
void chatThemeMgr::updateBubbleTheme(const ChatPlace& place) {
    auto& data = gChatMgrs().getMgr<chatDataMgr>();
    if (!data.hasData(place)) return;
    for (const ChatRecordRef& row : data.getData(place)) {
        const bool hasTwoLooks = gBubbleIsNoraml(int(row->bubbleId)) || gBubbleIsSystem(int(row->bubbleId));
        if (hasTwoLooks) {
            // The bubble goes back to its original first; otherwise the look of the last theme
            // would be the starting point for the next.
            row->bubbleId = row->oriBubbleId;
            row->bubbleId = row->showBubbleId = chatFunctions::getShowBubbleId(row, false);
        }
        if (row->itemNode) hasTwoLooks ? row->itemNode->reInit(true) : row->itemNode->onThemeUpdate();
    }
    VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{{place}});
}
