#pragma once
#include "base/constants/chatClientDef.h"
#include "base/records/chat.h"
#include "state/chat/chatKinds.h"
#include "state/chat/rules/talks.h"

/// Something that is to stand in a chat. Whatever happens in the realm and is worth telling is told so:
///
///     postToChat(realm, {.content = noticeOf(gSystemNoticeKingdomMsgTypeDef::big_red_gift, {{"name", name}, {"channel", 1}})});
///     postToChat(realm, {.chatChannel = gChatChannel::ALLIANCE, .group = aid, .from = lord,
///                        .content = noticeOf(gChatSysMsgType::hero_share, {{"heroID", hero}})});
struct ChatPost {
    int chatChannel = gChatChannel::KINGDOM;
    int64_t group = 0;  // the alliance, team or room; in private the partner
    Uid from = 0;       // 0: a notice, which nobody sends
    int contentType = gChatTypeDef::chat_content_text;
    engine::Value content;
    int chatType = 0;      // else the channel's own (gChatTypeDef)
    int64_t date = 0;      // else now
    int forCastle = 0;     // whose castle is lower has nothing of it, and doesn't hear it
    bool isQuiet = false;  // the player finds it when he looks
};
/// Keeps it, and tells the player if he is among those who hear it. Gives its id.
int64_t postToChat(Realm& realm, ChatPost post);

/// He has sent words once more, since the answer was slow, and they stand in that talk already: either try may come first.
bool hasArrived(const Realm& realm, int64_t talk, Uid lord, const ChatWords& words);
/// The content of what a player says.
engine::Value contentOf(const ChatWords& words);

bool hasWrittenTo(const Realm& realm, Uid lord, Uid partner);
/// The player doesn't see it: it isn't for him yet; he blocked the speaker; or strangers, and this one writes to him in private. Whomever
/// he has written to himself is none.
bool isHiddenFromPlayer(const Realm& realm, const ChatLine& line);
/// The player has no longer blocked him, and reads what that one has written meanwhile. False if he hadn't.
bool hearAgain(Realm& realm, Uid lord);
/// Somebody is no stranger any more: if he keeps those out, he reads now what that one has written.
void noLongerStranger(Realm& realm);

/// A part of a talk, the newest line first. Without a start the newest ones; else those before it, or with gDirection::BACKWARDS that one
/// and newer ones.
struct LinePage {
    std::vector<int64_t> ids;
    bool more = false;
};
LinePage pageOf(const Realm& realm, const std::vector<int64_t>& lines, int64_t startId, int pageSize, int direction = gDirection::FORWARD);
/// He has played that clip.
ErrCode hearClip(Realm& realm, Uid lord, int64_t id);

// As each channel's messages are delivered.
engine::Value chatMessage(const Realm& realm, int64_t id, const ChatLine& line);  // kingdom, alliance, team, camp
engine::Value mailMessage(const Realm& realm, int64_t id, const ChatLine& line, Uid partner);
engine::Value roomMessage(const Realm& realm, int64_t id, const ChatLine& line, int64_t crid);
engine::Value boardMessage(int64_t id, const ChatLine& line, int64_t aid);
engine::Value escortNews(const ChatLine& line);
engine::Value teamMessage(int64_t id, const ChatLine& line, int64_t teamId);
