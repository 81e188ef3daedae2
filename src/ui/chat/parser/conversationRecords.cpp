/*
 * Turns two kinds of server data into ChatRecord rows: the mails that carry private conversations,
 * and the messages of chat rooms. Both paths make a row, fill in who speaks, take his titles and
 * dresses, work out the words, and hand everything to finish. Identity comes first, because
 * choosing between the player and his partner, and naming the sharer of a report, need the sender.
 * Working out the words can also change the row's dataType, isSysMsg and customData, so finish has
 * to come last. getChatMailTitle later reads a row's customData or serverMsg to name the
 * conversation.
 */
#include "base/constants/chatroomDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/textRules.h"
#include "state/alliance/allianceMgr.h"
#include "state/descriptions/textParser.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/chat/parser/chatTexts.h"
#include "ui/chat/parser/recordSteps.h"

using engine::Value;

// Rows of private conversations and of rooms.

// --- Private ones, which travel as mails

namespace {
/// The player's own messages show him as he is now: `playerInfo` is the other side of the conversation.
void describeSelf(ChatRecord& record) {
    const auto& lords = VeskDGetCtrl<lordInfoCtrl>();
    const OwnLord lord = lords.getLordInfo();
    const Vip vip = lords.getVipDetails();
    record.nickName = lord.nickName;
    record.imageId = lord.imageId;
    record.avatarUrl = lord.avatar;
    record.alliance = lord.abbr;
    record.allianceId = VeskDGetCtrl<allianceMgr>().getOwnAid();
    record.kid = lords.getMapSourceKid();
    record.isVip = vip.isActivated;
    record.vipLv = vip.level;
    record.isGM = chatFunctions::getIsSelfGM();
}
void describePartner(ChatRecord& record, const Value& partner) {
    record.nickName = VeskCheckUtf8String(partner.value("nickName", ""));
    record.imageId = numberIn(partner, "iconID");
    record.avatarUrl = partner.value("avatar", "");
    record.alliance = partner.value("allianceAbbr", "");
    record.allianceId = numberIn(partner, "aid");
    record.kid = numberIn(partner, "sourceKID");
    record.isGM = partner.value("isGM", false);
    // The mark follows from whether a level was sent at all, not from how high it is.
    record.isVip = !partner["vipLv"].isNothing();
    record.vipLv = int(numberIn(partner, "vipLv"));
}
}  // namespace

// Fills the row in layers: ids and raw data, the sender, then the words. The content type picks a
// first meaning, and a share named by chatSysMsgType may replace it afterwards.
ChatRecordRef chatDataParser::wrapMailData(const Value& mail) {
    const auto made = newRecord(gChatTypeUI::mail);
    ChatRecord& record = *made;
    const Value &data = mail["data"], &partner = data["playerInfo"];
    record.chatId = record.mid = numberIn(mail, "mid");
    record.target = mail.value("target", Uid{0});
    record.chatIndex = numberIn(data, "chatIndex");
    record.isSendToAll = numberIn(data, "isSendToAll") == 1;
    record.serverMsg = mail;
    record.customData = data;
    setTime(record, numberIn(mail, "time"));
    // Has to run before isSelf is read on the next line. For the player's own mail, playerInfo
    // describes the partner, so taking names from it would label the message with the wrong
    // person.
    setSender(record, mail.value("sender", Uid{0}));
    if (record.isSelf) describeSelf(record);
    else describePartner(record, partner);
    setTitles(record, data);
    setDresses(record, data);

    // These words stand for every content type that the switch doesn't name, and also for
    // emoticons and voice clips, whose cases only add to the record. A shared report or place
    // replaces them.
    engine::Markup words = textParser::parseValue(data["content"]);
    switch (data.value("contentType", 0)) {
        case gChatMailContentType::content_emo:
            setEmoticon(record, data.value("content", ""), data.value("packetId", ""));
            break;
        case gChatMailContentType::content_audio:
            // A mail without isVMsgView reads as 0 here; a clip counts as heard only when the
            // value equals gStatus::YES.
            setVoiceClip(record, data, mail.value("isVMsgView", 0) == gStatus::YES ? gMsgStatus::READ : gMsgStatus::UNREAD);
            break;
        case gMailNPCContentType::Content_Share_Mail:
            record.dataType = gChatDataType::dataType_fightReport;
            record.isSysMsg = true;
            // The report's values take the place of the whole data, so the partner is put back
            // under playerInfo, where getChatMailTitle looks for him.
            record.customData = data["values"];
            record.customData.set("playerInfo", partner);
            words = parseChatFightReport(data["values"], record.playerId);
            break;
    }
    // Checked after the switch, so a place or a captured hero overrides the dataType and words
    // chosen there. A place stays an ordinary message, while a captured hero is marked as a system
    // one.
    const auto share = data["chatSysMsgType"].whole();
    if (share == gChatSysMsgType::pos_share || share == gChatSysMsgType::hero_prison_share) {
        const bool isPlace = share == gChatSysMsgType::pos_share;
        record.dataType = isPlace ? gChatDataType::dataType_pos_share : gChatDataType::dataType_hero_prison_share;
        record.isSysMsg = !isPlace;
        words = parseChatContentText(data);
    }
    return finish(made, std::move(words), data["translation"]);
}

// A room is titled by its own name, and a private conversation by its partner. Either way an empty
// result becomes a fixed word, so the title is never blank.
std::string chatDataParser::getChatMailTitle(const ChatRecord& cover) {
    if (cover.chatChannel == gChatChannel::CHATROOM) {
        const std::string room = VeskCheckUtf8String(cover.serverMsg["chatroom"].value("crName", ""));
        return room.empty() ? "unDefined" : room;
    }
    const Value& partner = cover.customData["playerInfo"];
    const int64_t kingdom = numberIn(partner, "sourceKID");
    const bool isForeign = kingdom != VeskDGetCtrl<lordInfoCtrl>().getMapSourceKid();
    // The kingdom is passed only when it differs from the player's. If he is in 12, a partner from
    // 15 is formatted with 15 and a partner from 12 with 0.
    const std::string title = textParser::formatPlayerName(partner.value("allianceAbbr", ""),
                                                           VeskCheckUtf8String(partner.value("nickName", "")), isForeign ? kingdom : 0);
    return title.empty() ? "unDefined" : title;
}

// --- Rooms

namespace {
/// What happened to the room.
std::string parseChatRoomSysOp(const Value& message) {
    using namespace gChatRoomSystemType;
    const Value& data = message["data"];
    // The player sees a common word in place of his own name, whether he acted or was acted upon.
    const auto nameOf = [](const Value& player) {
        return chatFunctions::getIsPlayerSelf(player.value("uid", Uid{0})) ? i18n("common_text_2043")
                                                                           : VeskCheckUtf8String(player.value("nickName", ""));
    };
    // The separator goes in front of a name only once the list has text: three targets give "A, B,
    // C", and no targets leave it empty.
    std::string targets;
    for (const Value& target : data["targetPlayers"].items())
        targets += (targets.empty() ? "" : i18n("realm_text_comma") + " ") + isolated(nameOf(target));
    // Every sentence is offered the same three values, so the cases below differ only in their
    // key. It captures targets by reference and must be called after the list is complete.
    const auto say = [&](const char* key) {
        return i18n(
            key, {{"owner", nameOf(data["opPlayer"])}, {"targets", targets}, {"newName", VeskCheckUtf8String(data.value("newName", ""))}});
    };
    switch (data.value("systemType", 0)) {
        case CREATE:
            return say("common_text_3525");
        case ADD_MEMBER:
            return say("common_text_2039");
        case DEL_MEMBER:
            return say("common_text_2041");
        case QUIT_MEMBER:
            return say("common_text_2048");
        case MODIFY_NAME:
            return say("common_text_2042");
        default:
            // An operation not listed gives empty words, but wrapChatRoomData still makes its row.
            return {};
    }
}

/// A report, a captured hero, or else a place.
engine::Markup customWords(ChatRecord& record, const Value& message) {
    const Value &data = message["data"], &content = data["content"];
    // Either sign is enough: a mail inside the content, or the share kind beside it in data. The
    // hero check below looks for its kind inside the content instead.
    if (!content["mailData"].isNothing() || data["chatSysMsgType"] == Value(gChatSysMsgType::share_mail)) {
        record.dataType = gChatDataType::dataType_fightReport;
        record.isSysMsg = true;
        record.customData = content["mailData"];
        // customData held the whole message until now. The report replaces it, so the room is
        // added again.
        record.customData.set("chatroom", message["chatroom"]);
        return chatDataParser::parseChatFightReport(content["mailData"], record.playerId);
    }
    if (content["chatSysMsgType"] == Value(gChatSysMsgType::hero_prison_share)) {
        record.dataType = gChatDataType::dataType_hero_prison_share;
        record.isSysMsg = true;
        return chatDataParser::parseChatContentText(content);
    }
    record.dataType = gChatDataType::dataType_pos_share;
    // The position may lie under values or be the content itself.
    return chatDataParser::playerchatRoomSharePosData(content["values"].isNothing() ? content : content["values"]);
}

engine::Markup memberWords(ChatRecord& record, const Value& message) {
    const Value &data = message["data"], &content = data["content"];
    // The content is either an object with fields or plain text. An object carries its own
    // chatIndex, and for voice the clip too; otherwise both are read from data.
    const bool isRecord = !content.fields().empty();
    record.chatIndex = numberIn(isRecord ? content : data, "chatIndex");
    switch (data.value("chatType", 0)) {
        case gChatRoomChatType::EMOJI:
            chatDataParser::setEmoticon(record, textParser::parseValue(content), data.value("packetId", ""));
            // Read after setEmoticon has filled it, as audioLen below is read after setVoiceClip.
            // A clip with audioLen 7 gives 7''.
            return record.emoticonId;
        case gChatRoomChatType::VOICE:
            record.customData = isRecord ? content : data;
            chatDataParser::setVoiceClip(record, record.customData, message.value("status", gMsgStatus::UNREAD));
            return std::to_string(record.audioLen) + "''";
        case gChatRoomChatType::CUSTOM:
            return customWords(record, message);
        default:
            return textParser::parseValue(content);
    }
}
}  // namespace

ChatRecordRef chatDataParser::wrapChatRoomData(const Value& message) {
    const int kind = message.value("msgType", 0);
    // Other kinds give a null row, so callers must check the result before using it.
    if (kind != gChatRoomMsgType::CHAT && kind != gChatRoomMsgType::SYSTEM) return {};
    const auto made = newRecord(gChatTypeUI::chatRoom);
    ChatRecord& record = *made;
    record.chatId = numberIn(message, "msgid");
    record.target = message["chatroom"].value("crid", int64_t{0});
    record.serverMsg = record.customData = message;
    setTime(record, numberIn(message, "t"));
    // System rows end here, without sender, titles, dresses or translation; their words name the
    // people concerned.
    if (kind == gChatRoomMsgType::SYSTEM) {
        record.dataType = gChatDataType::dataType_chatroom_sys_op;
        return finish(made, parseChatRoomSysOp(message));
    }
    const Value &user = message["user"], &data = message["data"];
    setSender(record, user.value("uid", Uid{0}));
    record.nickName = VeskCheckUtf8String(user.value("nickName", ""));
    record.imageId = numberIn(user, "imageId");
    record.avatarUrl = user.value("avatar", "");
    record.alliance = user.value("alliance", "");
    record.allianceId = numberIn(user, "allianceId");
    record.isVip = !user["isVip"].isNothing();
    record.vipLv = int(numberIn(user, "vipLv"));
    record.isGM = user.value("isGM", false);
    setTitles(record, data);
    // Set after setTitles, so that the value in user stands whatever that step wrote.
    record.isKing = user.value("isKing", false);
    setDresses(record, data);
    // Runs after setDresses, because a king gets his special bubble only in place of the normal
    // one. A bubble that he chose himself is kept.
    if (record.isKing && record.oriBubbleId == gBubbleId::BUBBLE_ID_NORMAL) record.oriBubbleId = gBubbleId::BUBBLE_ID_KING;
    engine::Markup words = memberWords(record, message);
    return finish(made, std::move(words), data["translation"]);
}
