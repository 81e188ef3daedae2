#include "state/kingdom/talents.h"

#include "engine/store/table.h"

int Talent::levelAt(int lordLevel) const { return std::clamp(lordLevel - opens + 1, 0, maxLevel); }

void Talent::read(const engine::Cells& cells) {
    cells("id", id), cells("opens", opens), cells("maxLevel", maxLevel), cells("effect", effect), cells("value", value);
}

const std::vector<Talent>& talents() {
    static const engine::Table<Talent> table("talents");
    return table.rows();
}
