/*
 * Turns server messages into chat rows and makes the rows that show a date. wrapServerData copies
 * the fields with defaults for missing ones, then derives the channel, the shown name and the
 * text. The kind of node for a row is chosen apart from that, in getNodeType.
 */
#include "app/game/chatView/chatParser/chatDataParser.h"

#include <fmt/format.h>

#include "app/common/core/calendar.h"
#include "app/common/text/format.h"
#include "app/game/chatView/chatMgr/chatFunctions.h"

using engine::Value;

static ChatRecordRef wrapServerData(int chatTypeUI, const Value& data) {
    auto record = std::make_shared<ChatRecord>();
    const Value& content = data["content"];
    record->chatId = data.value("msgID", int64_t{0});
    record->chatIndex = content.value("chatIndex", int64_t{0});
    record->chatType = chatTypeUI;
    record->chatChannel = gChatTypeUI2ChatChannel(chatTypeUI);
    record->playerId = data.value("from", Uid{0});
    record->isSelf = chatFunctions::getIsPlayerSelf(record->playerId);
    record->nickName = data.value("nickName", "");
    record->alliance = data.value("allianceName", "");
    record->name = chatTypeUI == gChatTypeUI::alliance ? record->nickName : formatPlayerName(record->alliance, record->nickName);
    record->imageId = data.value("imageId", int64_t{0});
    record->date = data.value("date", int64_t{0});
    // The content comes either as plain text or as an object with a text field; such an object may
    // also carry the chatIndex read above.
    record->content = content.text() ? *content.text() : content.value("text", "");
    record->serverMsg = data;
    // Comes last because it is handed the filled record together with its content.
    record->htmlText = record->text = chatDataParser::wrapHtmlRichText(*record, record->content);
    return record;
}

ChatRecordRef chatDataParser::wrapChatData(int chatTypeUI, const Value& data, int64_t) { return wrapServerData(chatTypeUI, data); }

ChatRecordRef chatDataParser::wrapDateData(const ChatRecord& neighbour) {
    auto row = std::make_shared<ChatRecord>();
    // The date row shares its neighbour's id, so chatId alone doesn't tell the two apart.
    row->chatId = neighbour.chatId;
    row->chatType = neighbour.chatType;
    row->dataType = gChatDataType::dataType_date;
    row->nodeType = gChatNodeType::date;
    row->align = 0;
    const LocalDate day = VeskDTimeToDate(neighbour.date);
    row->content = fmt::format("{:04}-{:02}-{:02}", day.year, day.month, day.day);
    return row;
}

engine::Markup chatDataParser::wrapHtmlRichText(const ChatRecord&, const std::string& text) { return text; }
int chatDataParser::getNodeType(const ChatRecord& record) {
    // A data type with a node type of its own wins; 0 means it has none, and the row is system or
    // plain text.
    const int own = gChatDataType2NodeType(record.dataType);
    return own ? own : record.isSysMsg ? gChatNodeType::group_sys_text : gChatNodeType::group_text;
}
std::string chatDataParser::getTranlsateInfo(const ChatTranslation&) { return {}; }
