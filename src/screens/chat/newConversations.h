#pragma once

// How a player begins to talk to others: the buttons under his conversations.

/// His friends, once his castle is large enough.
void openFriendsToChat();
/// Allies, of whom one gives a private chat, several a room. Who has no alliance is led to one.
void chooseRoomMembers();
