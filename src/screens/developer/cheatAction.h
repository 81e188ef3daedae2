#pragma once
#include <string_view>

#include "engine/object/fn.h"

class cheatView;

/// What a button of the console's grid does, registered under the name that the table of buttons gives it:
///     const CheatAction hunt("btnAllianceHunt", [](cheatView& console, std::string_view panel) { ... });
class CheatAction {
public:
    using Run = engine::Fn<cheatView&, std::string_view>;
    CheatAction(std::string_view handle, Run run);
    /// Null while nobody has written it.
    static const Run* named(std::string_view handle);
};
