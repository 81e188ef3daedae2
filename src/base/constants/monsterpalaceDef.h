#pragma once
#include "base/constants/gameIDDef.h"

// clang-format off

// The monster palace: a normal challenge, and an elite one for a day each week.

namespace gMonsterpalaceBattletype { inline constexpr int NORMAL_BATTLE = 1, ELITE_BATTLE = 2; }
namespace gMonsterpalaceAtkType { inline constexpr int ATKTYPE_NORMAL = 1, ATKTYPE_CRITICAL = 2; }
inline constexpr int MONSTERPALACE_ELITE_STATUS_OPEN = 1, MONSTERPALACE_ELITE_STATUS_CLOSE = 2;
inline constexpr int MONSTERPALACE_ELITE_BEGIN_WDAY = 2, MONSTERPALACE_ELITE_LAST_TIME = 24;       // day of the week, hours

inline constexpr ItemId MONSTERPALACE_HORNID = 502901;         // spent on attacks
inline constexpr ItemId gMonsterpalaceFeather[] = {804601, 804701, 804801, 805001, 804901};

inline constexpr int
    MONSTERPALACE_NEED_CASTLE_LEV = 6,
    MONSTERPALACE_NORMAL_MAXHP = 10,            MONSTERPALACE_ELITE_MAXHP = 10,
    MONSTERPALACE_NORMAL_COSTHORN = 5,          MONSTERPALACE_ELITE_COSTHORN = 20,              // for one attack
    MONSTERPALACE_USERKILL_NORMALMAX = 200,     MONSTERPALACE_USERKILL_ELITEMAX = 200,
    MONSTERPALACE_NORMAL_SERVER_KILLMAX = 100,  MONSTERPALACE_ELITE_SERVER_KILLMAX = 100,
    MONSTERPALACE_NORMAL_GETANLAHBLESS = 55,    MONSTERPALACE_ELITE_GETANLAHBLESS = 220,        // blessings
    MONSTERPALACE_NORMAL_ANLAH_RATE = 8,        MONSTERPALACE_ELITE_ANLAH_RATE = 8,
    MONSTERPALACE_ANLAHMIN_RAND = 5,            MONSTERPALACE_ANLAHMAX_RAND = 10;
// clang-format on
