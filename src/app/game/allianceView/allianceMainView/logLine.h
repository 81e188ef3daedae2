#pragma once
#include "app/records/alliance.h"
#include "engine/object/types.h"

/// An entry of the alliance's log, in words.
struct LogLine {
    static constexpr engine::Colour green{58, 122, 79}, red{149, 72, 72}, blue{34, 107, 131};
    std::string sentence;
    engine::Colour tone = green;
    std::string_view icon;
};
LogLine logLineOf(const AllianceLog& entry);
/// Whether this notice, or none, is the one that holds, and he may change it.
bool canChangeNotice(std::string_view notice);
