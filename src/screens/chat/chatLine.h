#pragma once
#include "base/records/chatRecord.h"
#include "engine/text/text.h"

/// Messages in one line, as the ticker and the list of conversations show them.
namespace chatLine {
/// Before his words: who comes from another kingdom is named with it. Of a long name as much as leaves them half of the line.
std::string speaker(const std::string& name, int64_t kid, float line, const engine::TextStyle& style);
/// Without the blanks around it.
std::string inOneLine(std::string_view text);
/// In the language in which its row shows it; emoticons and clips by a word. MESSAGE_CHAT_TRANSLATION_CHANGED says when it reads otherwise.
std::string words(const ChatRecordRef& record);
/// What a player has written reads in its own direction, not in the language's.
void turnAsWritten(engine::Text& line, const ChatRecord& record);
}  // namespace chatLine
