/*
 * Turns chat records into pieces for a single line: the speaker's name, the message's words and
 * the style they are drawn in. For the words it asks for a translation, picks the translated or
 * the original text, then trims it and joins its lines with commas. Nothing is kept between calls,
 * so a translation that comes later shows only when the caller asks for the words again.
 */
#include "screens/chat/chatLine.h"

#include "base/constants/chatLineDef.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "base/text/util_utf8.h"
#include "state/player/gametop.h"
#include "state/player/settingCtrl.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"

std::string chatLine::speaker(const std::string& name, int64_t kid, float line, const engine::TextStyle& style) {
    // A kid of 0 counts as no stranger and leaves the name plain.
    const bool isStranger = kid && kid != gametop::getKingdomID();
    const std::string whole = isStranger ? serviceFunctions::getKingdomFormatName(name, kid) : name;
    const char* mark = VeskDFIsRA() ? "\u061c" : "\u200e";  // the colon ends it also in the other script
    return mark + VeskDConvertOmissionText(line / 2, whole, style) + ":";
}

// Falls back to the original while the translation is switched off, absent, empty or not there in
// the reader's language.
static std::string translated(const ChatRecord& record) {
    if (!record.isShowTranslate || !record.translation) return record.content;
    const auto found = record.translation->tText.find(VeskDGetCtrl<settingCtrl>().getTranslateLanguage());
    return found == record.translation->tText.end() || found->second.text.empty() ? record.content : found->second.text;
}

/// Of the script in which those words end.
static const char* commaAfter(std::string_view words) {
    // A text ending in U+0628, the bytes D8 A8, has D8 at this place.
    const bool isArabic = words.size() > 1 && (words[words.size() - 2] & 0xFC) == 0xD8;  // as each of its letters begins in UTF-8
    return isArabic ? "، " : ", ";
}

std::string chatLine::inOneLine(std::string_view text) {
    constexpr const char* white = " \t\r\n";
    const size_t begin = text.find_first_not_of(white);
    if (begin == text.npos) return {};
    std::string line;
    // The ends are trimmed already, so no comma stands first or last. "a\n\nb" gives "a, b", since
    // the second break finds a comma there.
    for (const char each : text.substr(begin, text.find_last_not_of(white) + 1 - begin))
        if (each != '\n') line += each;
        else if (!line.ends_with(", ") && !line.ends_with("، ")) line += commaAfter(line);
    return RemoveStringSpecial(std::move(line));
}

std::string chatLine::words(const ChatRecordRef& record) {
    if (record->dataType == gChatDataType::dataType_emotion) return i18n("common_text_2869");
    if (record->dataType == gChatDataType::dataType_audio) return i18n("common_text_2054");
    gChatMgrs().getMgr<chatTranslateMgr>().translateForReader({record});
    return inOneLine(translated(*record));
}

void chatLine::turnAsWritten(engine::Text& line, const ChatRecord& record) {
    engine::TextStyle style = line.style();
    style.byPlayer = !record.isSysMsg;
    line.setStyle(style);
}
