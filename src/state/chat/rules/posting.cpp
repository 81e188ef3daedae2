#include "state/chat/rules/posting.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/chatroomDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/wholeDefine.h"
#include "state/chat/chatKinds.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/rooms.h"
#include "state/kingdom/alliances.h"
#include "state/player/contactCtrl.h"

using engine::Value;
using namespace gChatChannel;

namespace {
/// What the client draws as a system message: more than words.
bool isSystemMessage(const ChatLine& line) {
    using namespace gChatTypeDef;
    const Value& content = line.content;
    if (line.isNotice() || !content["chatSysMsgType"].isNothing() || !content["kingdomMsgType"].isNothing()) return true;
    if (content["textType"] == Value(gChatTextType::text_id)) return true;
    static constexpr int words[] = {chat_content_text, chat_content_expression, chat_content_audio, chat_content_red_packet};
    return std::ranges::find(words, line.contentType) == std::end(words) && line.contentType != chat_content_devil_valley_battle;
}

int chatTypeOf(int chatChannel) {
    using namespace gChatTypeDef;
    if (chatChannel == ALLIANCE) return chat_alliance_message;
    if (chatChannel == TEAM) return chat_team_message;
    return chatChannel == CAMP ? chat_camp_type : chat_kingDom_message;
}

int64_t talkOf(const ChatPost& post) {
    if (post.chatChannel == MAIL) return talkBetween(post.from, post.group);
    return talkIn(post.chatChannel, post.group ? post.group : homeKingdom);
}

bool isEscort(int chatChannel) { return chatChannel == ESCORTKINGDOM || chatChannel == ESCORTALLIANCE; }

/// Whether the player is among those who hear that channel and group.
bool playerHears(const Realm& realm, const ChatPost& post) {
    const Uid player = realm.uid();
    switch (post.chatChannel) {
        case ALLIANCE:
        case ESCORTALLIANCE:
            return post.group && allianceIdOf(realm, player) == post.group;
        case CHATROOM:
            return realm.read<ChatRoom>(post.group).has(player);
        case MAIL:
            return post.from == player || post.group == player;
        default:
            return player;
    }
}

void tell(Realm& realm, const ChatPost& post, int64_t id, const ChatLine& line) {
    const bool isOwn = line.speaker.uid == realm.uid();
    const int64_t target = post.chatChannel == MAIL && !isOwn ? post.from : post.group;
    if (isEscort(post.chatChannel)) return realm.post(MESSAGE_SERVER_ESCORT_LOG_NEW_MSG{{escortNews(line)}, post.chatChannel});
    if (post.chatChannel == ALLIANCEMSG) return realm.post(MESSAGE_ALLIANCE_NEW_ALLIANCE_MSG{boardMessage(id, line, post.group)});

    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = post.chatChannel;
    news.target = target;
    if (post.chatChannel == MAIL || post.chatChannel == CHATROOM) {
        news.key = conversationKey(post.chatChannel, target);
        news.data = {post.chatChannel == MAIL ? mailMessage(realm, id, line, target) : roomMessage(realm, id, line, target)};
        news.isNeedScroll = isOwn;
        realm.post(MESSAGE_CHAT_SERVER_NEW_COVER_MESSAGE{news.chatChannel, news.key, news.data, countsOf(realm, news.chatChannel, target)});
        return realm.post(std::move(news));
    }
    if (post.chatChannel == TEAMMSG) {
        news.key = std::to_string(post.group);
        news.data = {teamMessage(id, line, post.group)};
        return realm.post(std::move(news));
    }
    news.data = {chatMessage(realm, id, line)};
    news.isNeedScroll = isOwn && !isSystemMessage(line);  // news of his rally or chest let him read on
    for (const int set : {gChatSet::TOTAL, gChatSet::NOTICE, gChatSet::RED_PACKET, gChatSet::DROP_BOX}) {
        const auto& ids = realm.read<Talk>(line.talk).ofSet(set);
        if (ids.empty() || ids.back() != id) continue;
        news.chatSet = set;
        realm.post(news);
    }
}

Value dresses(const ChatSpeaker& speaker) {
    return {{"bubbleId", speaker.bubbleId}, {"headWearId", speaker.headWearId}, {"avatarFrameId", speaker.avatarFrameId}};
}
void addTitles(Value& record, const ChatSpeaker& speaker) {
    record.set("isKing", speaker.isKing);
    record.set("isLegendKing", speaker.isLegendKing);
    record.set("isLegendForSepKing", speaker.isLegendForSepKing);
    record.set("isHegemon", speaker.isHegemon);
    const Value worn = dresses(speaker);
    for (const auto& [name, id] : worn.fields())
        if (id != Value(0)) record.set(name, id);
}
std::string wordsOf(const Value& content) { return content.text() ? *content.text() : content.value("text", ""); }
}  // namespace

int64_t postToChat(Realm& realm, ChatPost post) {
    if (!post.group && (post.chatChannel == TEAM || post.chatChannel == CAMP)) post.group = homeKingdom;
    const int64_t id = keepLine(realm, {.talk = talkOf(post),
                                        .chatType = post.chatType ? post.chatType : chatTypeOf(post.chatChannel),
                                        .contentType = post.contentType,
                                        .content = std::move(post.content),
                                        .date = post.date ? post.date : realm.now(),
                                        .speaker = speakerOf(realm, post.from),
                                        .forCastle = post.forCastle});
    const ChatLine line = std::as_const(realm).read<ChatLine>(id);
    if (!post.isQuiet && playerHears(realm, post) && !isHiddenFromPlayer(realm, line)) tell(realm, post, id, line);
    return id;
}

bool hasArrived(const Realm& realm, int64_t talk, Uid lord, const ChatWords& words) {
    constexpr int64_t longAgo = 10 * span::minute;
    if (!words.chatIndex) return false;
    // The number alone may be that of a message from before he logged in anew.
    ChatWords firstTry = words, secondTry = words;
    firstTry.isAgain = false, secondTry.isAgain = true;
    const Value first = contentOf(firstTry), second = contentOf(secondTry);
    for (const ChatLine& line : newestIn(realm, talk)) {
        if (realm.now() - line.date >= longAgo) break;
        if (line.speaker.uid == lord && (line.content == second || (words.isAgain && line.content == first))) return true;
    }
    return false;
}

Value contentOf(const ChatWords& words) {
    Value content;
    if (words.kind == gChatTypeDef::chat_content_audio) {
        content = {{"audioLen", words.audioLen}, {"audioId", words.audioId}};
    } else if (words.kind == gChatTypeDef::chat_content_devil_valley_battle) {
        content = {{"message", words.text}};
    } else {
        content = {{"textType", gChatTextType::text_plain}, {"text", words.text}};
        if (!words.packetId.empty()) content.set("packetId", words.packetId);
    }
    if (words.chatIndex) content.set("chatIndex", words.chatIndex);
    if (words.isAgain) content.set("isAgain", 1);
    return content;
}

bool hasWrittenTo(const Realm& realm, Uid lord, Uid partner) {
    return std::ranges::count(newestIn(realm, talkBetween(lord, partner)), lord, [](const ChatLine& line) { return line.speaker.uid; }) > 0;
}

bool isHiddenFromPlayer(const Realm& realm, const ChatLine& line) {
    const Uid speaker = line.speaker.uid, player = realm.uid();
    if (castleLevelOf(realm, player) < line.forCastle) return true;
    if (!speaker || speaker == player) return false;
    if (realm.read<ChatShields>(player).has(speaker)) return true;
    const bool isPrivate = line.talk == talkBetween(speaker, player);
    return isPrivate && realm.read<Lord>(player).strangersShielded && !areAllies(realm, speaker, player) &&
           !VeskDGetCtrl<contactCtrl>().isFriend(speaker) && !hasWrittenTo(realm, player, speaker);
}

bool hearAgain(Realm& realm, Uid lord) {
    if (!std::erase(realm.player<ChatShields>().uids, lord)) return false;
    realm.post(MESSAGE_CHAT_UNSHIELD_USER{cardOf(realm, lord).nickName});
    realm.post(MESSAGE_CHAT_HEARS_MORE{});
    return true;
}

void noLongerStranger(Realm& realm) {
    if (realm.read<Lord>(realm.uid()).strangersShielded) realm.post(MESSAGE_CHAT_HEARS_MORE{.isPrivateOnly = true});
}
static const MembershipListener alliesAreNoStrangers([](Realm& realm, const MembershipListener::Change& change) {
    if (change.lord == realm.uid() && change.joined) noLongerStranger(realm);
});

LinePage pageOf(const Realm& realm, const std::vector<int64_t>& lines, int64_t startId, int pageSize, int direction) {
    const bool older = direction != gDirection::BACKWARDS;
    const auto start = startId ? std::ranges::lower_bound(lines, startId) : lines.end();
    const auto isShown = [&](int64_t id) { return !isHiddenFromPlayer(realm, realm.read<ChatLine>(id)); };
    LinePage page;
    if (older) {
        auto each = start;
        while (each != lines.begin() && std::ssize(page.ids) < pageSize)
            if (isShown(*--each)) page.ids.push_back(*each);
        page.more = each != lines.begin();
    } else {
        auto each = start;
        for (; each != lines.end() && std::ssize(page.ids) < pageSize; ++each)
            if (isShown(*each)) page.ids.insert(page.ids.begin(), *each);
        page.more = each != lines.end();
    }
    return page;
}

ErrCode hearClip(Realm& realm, Uid lord, int64_t id) {
    if (!realm.has<ChatLine>(id)) return chatErrors::lineGone;
    if (!realm.read<ChatLine>(id).isHeardBy(lord)) realm.of<ChatLine>(id).heardBy.push_back(lord);
    return gErrDef::Err_None;
}

// --- As each channel delivers it

Value chatMessage(const Realm& realm, int64_t id, const ChatLine& line) {
    const ChatSpeaker& speaker = line.speaker;
    Value message = {{"msgID", id},       {"chatType", line.chatType}, {"contentType", line.contentType},         {"content", line.content},
                     {"date", line.date}, {"from", speaker.uid},       {"sysType", isSystemMessage(line) ? 1 : 0}};
    if (const int64_t packet = packetIn(line)) message.set("content", withPacket(realm, line.content, packet));
    if (!speaker.uid) {
        message.set("npcId", 1);
        return message;
    }
    message.set("nickName", speaker.nickName);
    message.set("imageId", speaker.imageId);
    message.set("avatar", speaker.avatar);
    message.set("kid", speaker.kid);
    message.set("castleLv", speaker.castleLevel);
    message.set("isGM", speaker.isGM);
    if (speaker.isVip) message.set("vip", speaker.vipLevel);
    if (speaker.aid) {
        message.set("allianceName", speaker.allianceAbbr);
        message.set("allianceId", speaker.aid);
        message.set("alv", speaker.rank);
    }
    addTitles(message, speaker);
    if (line.contentType == gChatTypeDef::chat_content_audio)
        message.set("status", line.isHeardBy(realm.uid()) ? gMsgStatus::READ : gMsgStatus::UNREAD);
    return message;
}

Value mailMessage(const Realm& realm, int64_t id, const ChatLine& line, Uid partner) {
    const auto kind = [&] {
        if (line.contentType == gChatTypeDef::chat_content_expression) return gChatMailContentType::content_emo;
        if (line.contentType == gChatTypeDef::chat_content_audio) return gChatMailContentType::content_audio;
        return line.contentType == gChatTypeDef::chat_content_fightReport ? gMailNPCContentType::Content_Share_Mail
                                                                          : gChatMailContentType::content_text;
    };
    // The other side of the conversation as it is now, whoever writes: its name stands over it.
    const ChatSpeaker other = isLord(realm, partner) ? speakerOf(realm, partner) : line.speaker;
    Value player = {{"iconID", other.imageId}, {"avatar", other.avatar}, {"nickName", other.nickName}, {"allianceAbbr", other.allianceAbbr},
                    {"aid", other.aid},        {"sourceKID", other.kid}, {"isGM", other.isGM}};
    if (other.isVip) player.set("vipLv", other.vipLevel);
    Value data = line.content;
    if (line.contentType == gChatTypeDef::chat_content_fightReport) data = {{"values", line.content}};
    data.set("contentType", kind());
    data.set("content", line.contentType == gChatTypeDef::chat_content_audio ? std::to_string(line.content.value("audioLen", 0)) + "''"
                                                                             : wordsOf(line.content));
    data.set("playerInfo", player);
    addTitles(data, line.speaker);
    return {{"mid", id},         {"mailType", gMailType::CHAT}, {"sender", line.speaker.uid},
            {"target", partner}, {"time", line.date},           {"isVMsgView", line.isHeardBy(realm.uid()) ? gStatus::YES : gStatus::NO},
            {"data", data}};
}

Value roomMessage(const Realm& realm, int64_t id, const ChatLine& line, int64_t crid) {
    const auto* reading = findConversation(realm, CHATROOM, crid);
    Value about = {{"crid", crid}, {"crName", nameOfRoom(realm, crid)}, {"unReadCount", unreadIn(realm, CHATROOM, crid)}};
    if (reading && reading->pinned) about.set("setTopTime", *reading->pinned);
    Value message = {{"msgid", id}, {"t", line.date}, {"chatroom", about}};
    if (line.isNotice()) {
        message.set("msgType", gChatRoomMsgType::SYSTEM);
        message.set("data", line.content);
        return message;
    }
    const ChatSpeaker& speaker = line.speaker;
    const auto kind = [&] {
        using namespace gChatRoomChatType;
        if (line.contentType == gChatTypeDef::chat_content_expression) return EMOJI;
        if (line.contentType == gChatTypeDef::chat_content_audio) return VOICE;
        return line.text().empty() ? CUSTOM : TEXT;
    }();
    const bool isWords = kind == gChatRoomChatType::TEXT || kind == gChatRoomChatType::EMOJI;
    Value user = {{"uid", speaker.uid},           {"imageId", speaker.imageId}, {"avatar", speaker.avatar},
                  {"nickName", speaker.nickName}, {"isKing", speaker.isKing},   {"alliance", speaker.allianceAbbr},
                  {"isGM", speaker.isGM}};
    if (speaker.aid) user.set("allianceId", speaker.aid);
    if (speaker.isVip) user.set("isVip", true), user.set("vipLv", speaker.vipLevel);
    Value data = {
        {"chatType", kind}, {"content", isWords ? Value(wordsOf(line.content)) : line.content}, {"chatIndex", line.content["chatIndex"]}};
    if (line.contentType == gChatTypeDef::chat_content_fightReport) data.set("content", Value{{"mailData", line.content}});
    if (!line.content["packetId"].isNothing()) data.set("packetId", line.content["packetId"]);
    addTitles(data, speaker);
    message.set("msgType", gChatRoomMsgType::CHAT);
    message.set("status", line.isHeardBy(realm.uid()) ? gMsgStatus::READ : gMsgStatus::UNREAD);
    message.set("user", user);
    message.set("data", data);
    return message;
}

Value boardMessage(int64_t id, const ChatLine& line, int64_t aid) {
    const ChatSpeaker& speaker = line.speaker;
    const bool isEmoticon = line.contentType == gChatTypeDef::chat_content_expression;
    return {{"msgID", id},
            {"board", aid},
            {"uid", speaker.uid},
            {"nickName", speaker.nickName},
            {"iconID", speaker.imageId},
            {"avatar", speaker.avatar},
            {"aid", speaker.aid},
            {"aname", speaker.allianceAbbr},
            {"flag", speaker.allianceFlag},
            {"member", speaker.aid == aid},
            {"isGM", speaker.isGM},
            {"time", line.date},
            {"content", Value{{"contentType", isEmoticon ? gAllianceChatMsgType::emoticon : gAllianceChatMsgType::text},
                              {"content", wordsOf(line.content)}}}};
}

Value teamMessage(int64_t id, const ChatLine& line, int64_t teamId) {
    const ChatSpeaker& speaker = line.speaker;
    const bool isEmoticon = line.contentType == gChatTypeDef::chat_content_expression;
    Value info = {{"uid", speaker.uid},           {"nickName", speaker.nickName},    {"iconID", speaker.imageId},
                  {"avatar", speaker.avatar},     {"alliance", speaker.aid},         {"allianceAbbr", speaker.allianceAbbr},
                  {"flag", speaker.allianceFlag}, {"member", speaker.aid == teamId}, {"kid", speaker.kid},
                  {"isGM", speaker.isGM}};
    addTitles(info, speaker);
    Value content = {{"formatType", isEmoticon ? gChatMsgContentFormatType::EMOTICON : gChatMsgContentFormatType::PLAIN_TEXT},
                     {"content", wordsOf(line.content)}};
    if (!line.content["packetId"].isNothing()) content.set("packetId", line.content["packetId"]);
    return {{"msgID", id}, {"time", line.date}, {"content", content}, {"sender", Value{{"userInfo", info}}}};
}

Value escortNews(const ChatLine& line) {
    const bool isKingdom = line.talk == talkIn(ESCORTKINGDOM, homeKingdom);
    return {
        {"channel", isKingdom ? gEscortIntelChannel::KINGDOM : gEscortIntelChannel::ALLIANCE}, {"t", line.date}, {"data", line.content}};
}
