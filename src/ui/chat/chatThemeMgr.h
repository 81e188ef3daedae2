#pragma once
#include "base/records/chatRecord.h"
#include "base/settings.h"
#include "ui/chat/chatBaseMgr.h"

namespace Config {
inline constexpr Setting<int64_t> ChatTheme{"ChatTheme~integer"};
}  // namespace Config

/// The chat's day or night look, one for everybody who plays on this device.
class chatThemeMgr : public chatBaseMgr {
public:
    chatThemeMgr() : chatBaseMgr("chatThemeMgr") {}
    int getCurChatTheme() const;  // gChatTheme
    /// MESSAGE_CHAT_THEME_CHANGED; then all rows follow.
    void changeToChatTheme(int theme);

private:
    void updateBubbleTheme(const ChatPlace& place);
};
