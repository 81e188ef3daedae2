#pragma once
#include "base/records/chat.h"
#include "state/realm/realm.h"

// What everybody who speaks has to observe, and speaking itself. Player and simulated lords call the same functions.

/// Seconds that a voice clip lasts.
namespace voiceClip {
inline constexpr int shortest = 1, longest = 59;
}

/// Where even who is muted may speak: in conversations, and on the boards of alliances.
constexpr bool hearsMuted(int chatChannel) {
    using namespace gChatChannel;
    return chatChannel == MAIL || chatChannel == CHATROOM || chatChannel == ALLIANCEMSG;
}
/// Castle level, mute.
ErrCode checkVoice(const Realm& realm, Uid lord, int chatChannel);
/// The same, and length. The words are sent as they are, but for shielded ones.
ErrCode checkWords(const Realm& realm, Uid lord, int chatChannel, const ChatWords& words);
ErrCode checkRoomName(const std::string& name);

/// To his kingdom, his alliance, or the team or camp in which he fights.
ErrCode speak(Realm& realm, Uid lord, int chatChannel, const ChatWords& words);
/// To his kingdom with a horn, or with its price in gold.
ErrCode proclaim(Realm& realm, Uid lord, const std::string& text, bool withItem);
inline constexpr ItemId hornItem = 502001;
int64_t hornPrice();
