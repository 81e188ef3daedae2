#pragma once
#include "base/records/chatRecord.h"

/// What stands in an earlier row beside a share's words, and whether a tap on it leads somewhere. One whose record lacks what it is about
/// has neither.
struct SharedThing {
    std::string label;
    std::optional<engine::Colour> colour;  // else that of links
    const char* icon = nullptr;
    bool leads = false;

    static SharedThing in(const ChatRecord& record);
    /// Opens it, mostly as any row's link does.
    static void open(const ChatRecord& record);
};
