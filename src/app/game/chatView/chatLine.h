#pragma once
#include "app/records/chatRecord.h"

/// Messages in one line, as the ticker and the list of conversations show them.
namespace chatLine {
/// Before his words: who comes from another kingdom is named with it.
std::string speaker(const std::string& name, int64_t kid = 0);
/// In the language in which its row shows it; emoticons and clips by a word.
std::string words(const ChatRecord& record);
}  // namespace chatLine
