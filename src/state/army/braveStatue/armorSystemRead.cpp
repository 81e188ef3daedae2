/*
 * Static tables of warframes and exchange lines are served here, together with the question of
 * what the player has unlocked. Lookups by id give a pointer into the tables. Only the unlocking
 * depends on the player: it reads the city and the technologies of Realm::seen() anew at every
 * call.
 */
#include "state/army/braveStatue/armorSystemRead.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "engine/store/table.h"
#include "state/army/armyltCtrl.h"
#include "state/city/city.h"
#include "state/commonCheck.h"
#include "state/research/technologies.h"

using namespace armorSystemRead;

static const engine::Table<Warframe> warframes("warframes");
static const engine::Table<Exchange> exchanges("warframeExchange");

void Exchange::read(const engine::Cells& cells) {
    // Both columns are read as lists, though a line needs exactly one entry in each and a price
    // above 0. Anything else is reported as a fault and the two fields stay at their defaults.
    std::vector<ItemStack> received, paid;
    cells(NAMED(shopItemID, limitNum)), cells("shopItem", received), cells("exchangeItem", paid);
    if (received.size() == 1 && paid.size() == 1 && paid[0].count > 0) shopItem = received[0], exchangeItem = paid[0];
    else cells.fault("an exchange gives one thing for one other");
}

const std::vector<Warframe>& armorSystemRead::soldiersArmor() { return warframes.rows(); }
const Warframe* armorSystemRead::warframe(int64_t armorId) { return warframes.find(armorId); }
std::string armorSystemRead::getHerIcon(int64_t armorId) { return "icon_warframe_" + std::to_string(armorId) + ".png"; }
std::string armorSystemRead::getBigIcon(int64_t armorId) { return "image_warframe_" + std::to_string(armorId) + ".png"; }

std::optional<int64_t> armorSystemRead::getArmorIdByArmyId(ItemId army, bool exactly) {
    const int type = armyltCtrl::getSoldierType(army);
    // The first match in table order wins. With exactly, the last three digits are compared, so
    // 10002412 fits a wearer 412; otherwise the class is enough.
    for (const Warframe& each : soldiersArmor())
        if (exactly ? each.wearer % 1000 == army % 1000 : each.armyType == type) return each.armorId;
    return {};
}

bool armorSystemRead::isUnlocked(int64_t armorId) {
    const Warframe* found = warframe(armorId);
    const BuildCell* castle = Realm::seen().player<City>().highest(BUILDID::CASTLE);
    // The stars asked for are those of the highest castle. Whether a statue stands is not looked
    // at here; forge looks for it itself.
    return found && castle && castle->starLv >= CASTLE_STARLV56_LIMITED && commonCheck::isOn("BRAVESTATUS") &&
           commonCheck::isOn("WARFRAME") && Realm::seen().player<Technologies>().level(found->technologyID) > 0;
}

std::vector<int64_t> armorSystemRead::getUnlockArmorIDList() {
    std::vector<int64_t> unlocked;
    for (const Warframe& each : soldiersArmor())
        if (isUnlocked(each.armorId)) unlocked.push_back(each.armorId);
    return unlocked;
}

const std::vector<Exchange>& armorSystemRead::getArmoExchange() { return exchanges.rows(); }
const Exchange* armorSystemRead::exchange(int64_t shopItemID) { return exchanges.find(shopItemID); }
