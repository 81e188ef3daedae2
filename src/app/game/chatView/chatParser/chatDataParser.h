#pragma once
#include "app/records/chatRecord.h"

/// Makes a chat's rows of what the server delivers.
namespace chatDataParser {
/// `chatTypeUI`: gChatTypeUI; `target`: the alliance or team whose board it is. Null for what makes no row.
ChatRecordRef wrapChatData(int chatTypeUI, const engine::Value& data, int64_t target = 0);
/// The row that begins the day of that message.
ChatRecordRef wrapDateData(const ChatRecord& neighbour);

/// What the player reads of `text`: its places are links, a system message has its head and tail.
engine::Markup wrapHtmlRichText(const ChatRecord& record, const std::string& text);
int getNodeType(const ChatRecord& record);
/// The line that names the language from which it was translated; empty when nobody knows.
std::string getTranlsateInfo(const ChatTranslation& translation);
}  // namespace chatDataParser
