#pragma once
#include <string_view>

/// One of the features of the alliance's menu, as its entry looks and where it leads.
struct AllianceMenuEntry {
    static constexpr int never = -1, always = 0;
    int type = 0;  // ALLIANCE_MAIN_MENU_TYPE
    std::string_view title, icon, screen;
    int recountsOn = never;  // a GREEN_POINT_NOTICE_TYPE
};
const AllianceMenuEntry& allianceMenuEntry(int menuType);

/// Where the player is decides which entries the menu has, and which are grey.
bool isAllianceMenuShown(int menuType);
bool isAllianceMenuBright(int menuType);
bool isAwayAtWar();
