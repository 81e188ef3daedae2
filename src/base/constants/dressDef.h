/*
 * Holds the constants that tell dresses apart: type, version, lifetime and subtype. Types and
 * versions are texts while lifetimes and subtypes are numbers, so a value of one group cannot
 * stand in for one of the other.
 */
#pragma once
#include "base/constants/edition.h"

// clang-format off

// Dresses: what changes the looks of castle, chat and marches.

/// The dress controller and dresses themselves know these as texts.
namespace gDressType {
// Plain character pointers: == between two of them compares addresses, so one side has to be a
// std::string or std::string_view.
inline constexpr TextValue
    CASTLE = "1",             CASTLE_NAMEPLATE = "2",  MARCH = "3",              CHAT_TEXT_FRAME = "4",
    CHAT_AVATAR_FRAME = "5",  MARCH_ARMY = "6",        CHAT_AVATAR_CROWN = "7",  MARCH_SUIT = "8";
}
namespace gDressVersion { inline constexpr TextValue NEWEST = "1", PERFORM_BUFF = "1"; }
namespace gDressLifeType { inline constexpr int FOREVER = 1, TIMING = 2; }
namespace gDressSubType {
// The numbers have gaps, 14 is followed by 27 for instance, so they cannot be walked through by
// counting.
inline constexpr int
    NONE = 0,                        CASTLE_RAMADAN_LOW = 1,         CASTLE_RAMADAN_HIGH = 2,           CASTLE_HONOR = 3,
    CASTLE_HALLOWEEN_LOW = 4,        CASTLE_HALLOWEEN_HIGH = 5,      CASTLE_CHRISTMAS_LOW = 6,          CASTLE_CHRISTMAS_HIGH = 7,
    CASTLE_CLASSIC = 8,              CHAT_TEXT_FRAME_HALLOWEEN = 9,  CASTLE_HALLOWEEN_OUTSIDE = 10,     CASTLE_NAMEPLATE_FLOWER = 11,
    CHAT_TEXT_FRAME_CHRISTMAS = 12,  MARCH_CHRISTMAS = 13,           CHAT_AVATAR_FRAME_CHRISTMAS = 14,  CASTLE_RAMADAN_CLASSIC = 27,
    MARCH_CLASSIC = 28,              CHAT_TEXT_FRAME_CLASSIC = 29,   CHAT_AVATAR_FRAME_CLASSIC = 30,    MARCH_EFFECT_MEDAL_TROOP = 41,
    MARCH_EFFECT_KING_TROOP = 42,    MARCH_EFFECT_JACK = 83,         MARCH_EFFECT_LOVE = 107,           MARCH_EFFECT_SNOW = 108,
    MARCH_EFFECT_COLOUR = 109,       MARCH_EFFECT_HEGEMON = 134,     MARCH_EFFECT_SNOW_BALL = 175,      MARCH_EFFECT_LION = 201,
    MARCH_EFFECT_CHARGE = 268,       MARCH_EFFECT_SNIPER = 344,      MARCH_EFFECT_TRICK = 370;
// Read at run time through edition(): MARCH_EFFECT_PANTHER is 140 in Yul and 144 in Wib. Unlike
// the ints above, these cannot be case labels.
inline constexpr EditionValue MARCH_EFFECT_PANTHER{.yul = 140, .wib = 144}, MARCH_EFFECT_INCOMPARABLE{.yul = 263, .wib = 266};
}
// clang-format on
