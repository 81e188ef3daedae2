#pragma once
#include "state/kingdom/lords.h"

/// What wars have made of a lord, beside the king of his kingdom, who is one by his office.
struct LordTitles {
    static constexpr std::string_view name = "lordTitles";
    bool isLegendKing = false, isKingStar = false, isHegemon = false;
    KEPT(isLegendKing, isKingStar, isHegemon)
};
bool isKing(const Realm& realm, Uid lord);
