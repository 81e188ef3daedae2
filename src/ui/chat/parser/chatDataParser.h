#pragma once
#include <optional>

#include "base/constants/chatLineDef.h"
#include "base/records/chatRecord.h"
#include "base/text/coordinates.h"

/// Makes a chat's rows of what the server delivers. It keeps nothing: a row says what was so when it was made.
namespace chatDataParser {
/// `chatTypeUI`: gChatTypeUI; `target`: the alliance or team whose board it is. Null for what makes no row.
ChatRecordRef wrapChatData(int chatTypeUI, const engine::Value& data, int64_t target = 0);
/// The row that begins the day of that message.
ChatRecordRef wrapDateData(const ChatRecord& neighbour);
/// The row that draws it (gChatNodeType).
int getNodeType(const ChatRecord& record);

// --- Rich text (chatRichText.cpp)

/// What the player reads of `text`: its first place on the map is a link, a system message has its head and tail, a line of the live room
/// its speaker.
engine::Markup wrapHtmlRichText(const ChatRecord& record, engine::Markup text);
engine::Markup wrapTexCoord(const engine::Markup& text);
/// A sign among the words: by default that of system messages.
engine::Markup wrapSystemRich_icon(std::string_view icon = "#icon_chat_sys.png", std::string_view name = gChatReplaceName::iconSys,
                                   engine::Size size = {53, 31}, float offsetY = 0);
/// The place behind such a link.
std::optional<TextCoordinate> parseCoordinate(std::string_view link);

// --- Conversations, translations

/// What stands over a conversation: the partner or the room's name.
std::string getChatMailTitle(const ChatRecord& cover);
/// The line that names the language from which it was translated; empty when nobody knows.
std::string getTranlsateInfo(const ChatTranslation& translation);
}  // namespace chatDataParser
