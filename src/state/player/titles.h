#pragma once
#include "state/kingdom/lords.h"

/// What wars have made of a lord, beside the king of his kingdom, who is one by his office; and whether he works for the game.
struct LordTitles {
    static constexpr std::string_view name = "lordTitles";
    bool isLegendKing = false, isKingStar = false, isHegemon = false, isGM = false;
    KEPT(isLegendKing, isKingStar, isHegemon, isGM)
};
bool isKing(const Realm& realm, Uid lord);
