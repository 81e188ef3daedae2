#pragma once
#include "base/records/alliance.h"
#include "engine/object/types.h"

/// An entry of the alliance's log, in words.
struct LogLine {
    static constexpr engine::Colour green{58, 122, 79}, red{149, 72, 72}, blue{34, 107, 131};
    std::string sentence;
    engine::Colour tone = green;
    std::string_view icon;
};
/// `isAboveMenu`: where a tap opens the log, unless asksForNotice().
LogLine logLineOf(const AllianceLog& entry, bool isAboveMenu = false);
/// Whether the line above the menu says that a tap writes the first notice: there is nothing else to read.
bool asksForNotice();
