#pragma once
#include "base/records/chat.h"

// Who may speak where. What is refused the player is told.

/// The conversation or channel that the chat shows.
ChatChannelInfo currentConversation();
/// He is muted, and may not speak there.
bool isMutedIn(int chatChannel);
/// He was put out of that room.
bool isKickedFrom(const ChatChannelInfo& where);
/// Neither muted nor silenced by his alliance, not put out of the room, and in a castle that is large enough.
bool maySpeakIn(const ChatChannelInfo& where);

/// Obeys words that are a command to the client. Nobody else reads them, so whoever is muted may write them too. False: they are none.
bool handleCMD(std::string_view message);
