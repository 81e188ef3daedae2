#pragma once
#include <cstdint>
#include <vector>

#include "engine/store/columns.h"

/// A row of res/tables/talents.csv; its name is the text talent_name_ID. Nobody chooses them: talentsOf() says what a lord has.
struct Talent {
    int64_t id = 0;
    int opens = 1;  // the lord's level that brings its first; each further one brings another
    int maxLevel = 1;
    int64_t effect = 0, value = 0;  // gBuffEffect; per mille for each level

    int levelAt(int lordLevel) const;
    COLUMNS(id, opens, maxLevel, effect, value)
};
const std::vector<Talent>& talents();
