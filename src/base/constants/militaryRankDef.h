#pragma once

// clang-format off
// Military ranks and the properties that they raise.

namespace gMilitaryRankType {
inline constexpr int
    PRIVATE = 1,              WARRANT_OFFICER = 2,     PILOT_OFFICER = 3,  LIEUTENANT = 4,  CAPTAIN = 5,
    MAJOR = 6,                LIEUTENANT_COLONEL = 7,  COLONEL = 8,        BRIGADIER = 9,   MAJOR_GENERAL = 10,
    LIEUTENANT_GENERAL = 11,  GENERAL = 12,            MARSHAL = 13;
}
namespace gMilitaryRankProperty { inline constexpr int SOLDIER_ATTACK = 1, SOLDIER_DEFENSE = 3, SOLDIER_HP = 43, TRANDFORM_WOUNDED = 44; }
/// The three skills of a rank, with the properties that each raises.
struct MilitaryRankSkill {
    int SOLDIER_ATTACK, SOLDIER_DEFENSE, SOLDIER_HP;
};
inline constexpr MilitaryRankSkill gMilitaryRankSkillProperty[] = {{52, 53, 54}, {46, 47, 48}, {49, 50, 51}};
// clang-format on
