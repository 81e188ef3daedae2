#pragma once
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/posting.h"

// Rooms and private conversations: who is in them, and what the player has still to read there.

struct ChatRoom {
    static constexpr std::string_view name = "chatRoom";
    static constexpr int mostMembers = 50, longestName = 20;

    std::string crName;
    bool isNamed = true;  // by a player; else after its members
    int64_t namedSince = 0;
    Uid owner = 0;
    std::vector<Uid> members, expelled;
    KEPT(crName, isNamed, namedSince, owner, members, expelled)
    bool has(Uid lord) const { return std::ranges::count(members, lord) > 0; }
};

/// With whom he has ever talked; the rooms that he is in, or was until somebody put him out.
std::vector<Uid> partnersOf(const Realm& realm, Uid lord);
std::vector<int64_t> roomsOf(const Realm& realm, Uid lord);

/// As the player knows it: one that nobody has named has the names of the others.
std::string nameOfRoom(const Realm& realm, int64_t crid);

/// By partner, or room.
std::string conversationKey(int chatChannel, int64_t target);
ChatReading::Conversation& conversationOf(Realm& realm, int chatChannel, int64_t target);
const ChatReading::Conversation* findConversation(const Realm& realm, int chatChannel, int64_t target);
/// The lines of it that the player sees, the oldest first.
std::vector<int64_t> visibleLines(const Realm& realm, int chatChannel, int64_t target);
int64_t latestLine(const Realm& realm, int chatChannel, int64_t target);  // of them; 0: he sees none
/// How many of them others have written since he last looked, as far as a badge counts.
int unreadIn(const Realm& realm, int chatChannel, int64_t target);
ChatCounts countsOf(const Realm& realm, int chatChannel, int64_t target);

// What players and simulated lords do in rooms. Each check comes before each change.

ErrCode speakInRoom(Realm& realm, Uid lord, int64_t crid, const ChatWords& words);
/// Gives the new room's id through `crid`.
ErrCode createRoom(Realm& realm, Uid owner, std::vector<Uid> members, const std::string& name, int64_t* crid = nullptr);
ErrCode addToRoom(Realm& realm, Uid lord, int64_t crid, const std::vector<Uid>& members);
ErrCode expelFromRoom(Realm& realm, Uid lord, int64_t crid, Uid member);
ErrCode leaveRoom(Realm& realm, Uid lord, int64_t crid);
ErrCode renameRoom(Realm& realm, Uid lord, int64_t crid, const std::string& name);
/// They have a conversation from now on.
void acquaint(Realm& realm, Uid lord, Uid partner);
/// He keeps strangers out: the conversations in which he reads nothing any more leave his list.
void putStrangersAway(Realm& realm);
ErrCode writeTo(Realm& realm, Uid lord, Uid partner, const ChatWords& words, bool isSendToAll = false);
/// The same to a whole alliance; the caller has checked it. It opens no conversation in the writer's own list until somebody answers.
void writeToAll(Realm& realm, Uid lord, std::vector<Uid> partners, const std::string& text);
