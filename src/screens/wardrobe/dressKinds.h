/*
 * Lists the kinds of dresses with the text key of their title and their icon, so that screens can
 * build their menus from one table.
 */
#pragma once
#include <string_view>

/// A kind of dresses that the wardrobe lists.
struct DressKind {
    // Castle starts at 1 and the others count on, so AvatarFrame is 5; inserting a kind would
    // shift those after it.
    enum : int { Castle = 1, Nameplate, March, Bubble, AvatarFrame };  // gDressType as a number
    int kind;
    std::string_view title, icon;
};
inline constexpr DressKind dressKinds[] = {{DressKind::Castle, "commom_page_01", "icon_cbzb_castle.png"},
                                           {DressKind::Nameplate, "commom_page_02", "icon_cbzb_nameplate.png"},
                                           {DressKind::March, "commom_page_05", "icon_cbzb_march.png"},
                                           {DressKind::Bubble, "commom_page_03", "icon_cbzb_chat.png"},
                                           {DressKind::AvatarFrame, "commom_page_04", "icon_cbzb_avatarframe.png"}};
