#pragma once
#include <string_view>

/// One of the features of the alliance's menu, as its entry looks and where it leads.
struct AllianceMenuEntry {
    static constexpr int never = -1, always = 0;
    int type = 0;  // ALLIANCE_MAIN_MENU_TYPE
    std::string_view title, icon, screen;
    int recountsOn = never;  // a GREEN_POINT_NOTICE_TYPE
    struct Manners {
        bool needsPeace = false;    // grey while he is away at war
        bool hasPoint = false;      // its badge tells no number
        bool showsLevel = false;    // a star stands before its second line
        bool beginsMarked = false;  // by a point, until he has tapped it once
        std::string_view whyGrey = "common_text_699";
    } manners = {};
};
const AllianceMenuEntry& allianceMenuEntry(int menuType);

/// Where the player is decides which entries the menu has, and which are grey.
bool isAllianceMenuShown(int menuType);
bool isAllianceMenuBright(int menuType);
bool isAwayAtWar();
