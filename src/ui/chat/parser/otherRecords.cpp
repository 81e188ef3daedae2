/*
 * Makes rows for alliance boards, team messages, the live room and escort news. The first three
 * fill a record from the server's fields and pass it to finish with its words, while an escort row
 * gets its content directly and skips that step. What differs most is how the side is settled: by
 * alliance on a board, by sender in a team, and the same for everybody in the live room.
 */
#include "base/constants/escortDef.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/djCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/textParser.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/parser/recordSteps.h"
#include "ui/chat/parser/serverWords.h"

using engine::Value;

// Rows of message boards, of the live room, and of the news of escorts.

// --- Boards

ChatRecordRef chatDataParser::wrapAllianceMsgData(const Value& post, int64_t target) {
    const auto made = newRecord(gChatTypeUI::allianceMsg);
    ChatRecord& record = *made;
    const Value& content = post["content"];
    record.chatId = numberIn(post, "msgID");
    // Written directly and not through setSender, since a post's side follows from its writer's
    // alliance.
    record.playerId = numberIn(post, "uid");
    record.nickName = VeskCheckUtf8String(post.value("nickName", ""));
    record.imageId = numberIn(post, "iconID");
    record.avatarUrl = post.value("avatar", "");
    record.alliance = post.value("aname", "");
    record.allianceId = numberIn(post, "aid");
    record.allianceFlag = numberIn(post, "flag");
    record.member = post.value("member", false);
    record.isGM = post.value("isGM", false);
    record.targetAllianceId = target;
    record.serverMsg = post;
    // Needs allianceId filled in above. On the board of alliance 40, a writer from 40 gets true
    // and one from 41 gets false.
    setSide(record, record.allianceId == target);  // members stand on one side, visitors on the other
    setTime(record, numberIn(post, "time"));
    const std::string words = textParser::parseValue(content["content"]);
    // For an emoticon the parsed text is its id, so the same string goes to setEmoticon and to
    // finish.
    if (content.value("contentType", 0) == gAllianceChatMsgType::emoticon) setEmoticon(record, words, content.value("packetId", ""));
    return finish(made, words);
}

// The sender's details lie two levels down, in userInfo, and his titles and dresses are read from
// there as well.
ChatRecordRef chatDataParser::wrapTeamMsg(const Value& message, int64_t target) {
    const auto made = newRecord(gChatTypeUI::teamMsg);
    ChatRecord& record = *made;
    const Value &content = message["content"], &sender = message["sender"]["userInfo"];
    record.chatId = numberIn(message, "msgID");
    setSender(record, numberIn(sender, "uid"));
    record.nickName = VeskCheckUtf8String(sender.value("nickName", ""));
    record.imageId = numberIn(sender, "iconID");
    record.avatarUrl = sender.value("avatar", "");
    record.alliance = sender.value("allianceAbbr", "");
    record.allianceId = numberIn(sender, "alliance");
    record.allianceFlag = numberIn(sender, "flag");
    record.member = sender.value("member", false);
    record.isGM = sender.value("isGM", false);
    record.kid = numberIn(sender, "kid");
    record.targetAllianceId = target;
    record.serverMsg = message;
    setTitles(record, sender);
    setDresses(record, sender);
    setTime(record, numberIn(message, "time"));
    const std::string words = textParser::parseValue(content["content"]);
    if (content.value("formatType", 0) == gChatMsgContentFormatType::EMOTICON) setEmoticon(record, words, content.value("packetId", ""));
    return finish(made, words);
}

// --- The live room

static std::string giftWords(const ChatRecord& record) {
    // Item and count become one phrase first, which is then set into the sentence for whoever is
    // looking.
    const std::string gift = i18n("common_text_1460", {{"name", itemDesRead::getName(record.itemID)}, {"count", record.count}});
    const std::string sender = record.kid ? serviceFunctions::getKingdomFormatName(record.name, record.kid) : record.name;
    const auto& room = VeskDGetCtrl<djCtrl>();
    // The order matters: the sender sees his own sentence even if he is also the DJ. After him
    // comes the DJ, and everybody else reads a sentence that names both.
    if (record.isSelf) return i18n("Anchor_text_54", {{"gift", gift}});
    if (room.isBroadcastDJ()) return i18n("Anchor_text_62", {{"name", sender}, {"gift", gift}});
    return i18n("Anchor_text_63", {{"name", sender}, {"dj", room.getDJName()}, {"item", gift}});
}

ChatRecordRef chatDataParser::wrapDJMsg(const Value& line) {
    const auto made = newRecord(gChatTypeUI::djMsg);
    ChatRecord& record = *made;
    record.dataType = gChatDataType::dataType_dj;
    record.chatId = record.chatIndex = numberIn(line, "chatIndex");
    record.messageType = int(numberIn(line, "messageType"));
    record.castlelv = int(numberIn(line, "castlelv"));
    record.serverMsg = line;
    setSender(record, numberIn(line, "uid"));
    // Must follow setSender, so that this choice stands whatever that step decided.
    setSide(record, false);  // all lines of the room stand on one side
    record.nickName = VeskCheckUtf8String(line.value("nickName", ""));
    record.alliance = line.value("allianceAbbr", "");
    record.kid = numberIn(line, "kid");
    // nameInChat works from the record, so nickname, alliance and kid are filled before it.
    // giftWords then uses the result as the sender's name.
    record.name = chatFunctions::nameInChat(record);
    // A count marks a gift. A line without one is plain text and ends here, the only path that
    // passes on a translation.
    if (line["count"].isNothing()) return finish(made, textParser::parseValue(line["text"]), line["translation"]);
    record.count = numberIn(line, "count");
    record.itemID = numberIn(line, "itemID");
    record.shopItemID = numberIn(line, "shopItemID");
    return finish(made, giftWords(record));
}

// --- Escorts

static std::string parseEscortMsg(const Value& message, bool& isRobbed) {
    using namespace gEscortIntelType;
    // Returns the sentence and reports through isRobbed whether the player's alliance was the
    // victim. Only the robbery case writes isRobbed; the others leave it as it was.
    const Value &data = message["data"], &acting = data["opPlayer"];
    const auto nameOf = [](const Value& party) {
        return VeskCheckUtf8String(formatPlayerName(party.value("alliance", ""), party.value("nickName", "")));
    };
    switch (data.value("intelType", 0)) {
        case ESCORT_WITH_MAX_LEVEL_CART:
            return i18n("mail_text_237", {{"name", nameOf(acting)}});
        case OPEN_ALLIANCE_GAIN_PLUS:
            return i18n("mail_text_240", {{"name", nameOf(acting)},
                                          {"time", VeskDConverTimeStr(numberIn(message, "t"))},
                                          {"addValue", numberText(data.value("alliancePlus", 0.0) * 100)}});
        case ESCORT_ROB: {
            const auto& targets = data["targetPlayers"].items();
            // A robbery without a described victim can't be told, so it ends as "undefined", like
            // an unknown intelType.
            if (targets.empty() || targets.front().fields().empty()) break;
            const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
            // Without an alliance of his own the player has no side. The check on own keeps a
            // party whose allianceId is 0 from matching.
            const auto isOurs = [&](const Value& party) { return own && numberIn(party, "allianceId") == own; };
            // Judged by the first target alone. For own alliance 5, attacker 8 and victim 5 give
            // true; attacker 5 and victim 8 give false, and so do two parties both from 5.
            isRobbed = !isOurs(acting) && isOurs(targets.front());
            return i18n(isRobbed ? "mail_text_238" : "mail_text_239", {{"nameAtk", nameOf(acting)}, {"nameDef", nameOf(targets.front())}});
        }
    }
    return "undefined";
}

ChatRecordRef chatDataParser::wrapEscortMsg(const Value& message) {
    // Any channel other than ALLIANCE, or none, makes a kingdom row.
    const bool isAlliance = message.value("channel", 0) == gEscortIntelChannel::ALLIANCE;
    const auto made = newRecord(isAlliance ? gChatTypeUI::escortAlliance : gChatTypeUI::escortKingdom);
    made->serverMsg = message;
    made->content = parseEscortMsg(message, made->isRobbed);
    return made;
}
