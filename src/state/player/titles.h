#pragma once
#include "state/kingdom/lords.h"

/// What wars have made of a lord, and whether he works for the game.
struct LordTitles {
    static constexpr std::string_view name = "lordTitles";
    bool isKing = false, isLegendKing = false, isKingStar = false, isHegemon = false, isGM = false;
    KEPT(isKing, isLegendKing, isKingStar, isHegemon, isGM)
};
bool isKing(const Realm& realm, Uid lord);
