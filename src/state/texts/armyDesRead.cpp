#include "state/texts/armyDesRead.h"

#include "app/common/labels.h"
#include "app/common/troopIds.h"
#include "state/texts/publicRead.h"

static constexpr int highest = 10;  // beyond it troops have war levels

std::string armyDesRead::getName(ItemId id) { return publicRead::getName(id); }
std::string armyDesRead::getDes(ItemId id) { return publicRead::getDes(id); }
std::string armyDesRead::getIcon(ItemId id) { return publicRead::getIcon(id); }

std::string armyDesRead::getLvImg(ItemId id) {
    const auto kind = serviceFunctions::getArmyLvNType(id);
    return VeskDGetLvImg(kind ? std::min(kind->level, highest) : 1);
}
int armyDesRead::getWarLv(ItemId id) {
    const auto kind = serviceFunctions::getArmyLvNType(id);
    return kind ? std::max(0, kind->level - highest) : 0;
}
