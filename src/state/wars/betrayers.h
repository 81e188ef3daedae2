#pragma once
#include "state/player/lord.h"

/// Lords who bear the betrayer's mark: they fought for the other kingdom in a conquest war.
struct Betrayers : LordList {
    static constexpr std::string_view name = "betrayers";
};
