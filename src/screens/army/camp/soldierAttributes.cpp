/*
 * Fills three rows of text and bar for one soldier or trap. The table pairs each row with the
 * column to read, its title and the boosted figure; initData picks the trap or the soldier side of
 * it, then writes the plain value, the bonus and the bar.
 */
#include "screens/army/camp/soldierAttributes.h"

#include "base/constants/armyDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/labels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(soldierAttributes)

namespace {
struct AttributeRow {
    std::string_view name, soldiers, traps;
    const char *title, *trapTitle;
    double armyLogic::Strength::*boosted;
};
constexpr AttributeRow attributeRows[] = {
    {"attack", ARMY_ATTR::ATTACK, ARMY_ATTR::ATTACK, "common_text_319", "common_text_319", &armyLogic::Strength::attack},
    {"defend", ARMY_ATTR::DEFENSE, ARMY_ATTR::ATK_DISTANCE, "common_text_320", "common_text_322", &armyLogic::Strength::defence},
    {"blood", ARMY_ATTR::LIFE, ARMY_ATTR::POWER, "common_text_321", "common_text_097", &armyLogic::Strength::life},
};
}  // namespace

// Groups the whole part and appends what numberText writes after those digits: 1187.7 gives
// "1,187" and ".7".
std::string amountText(double amount) {
    const auto whole = int64_t(amount);
    return formatnumberthousands(whole) + numberText(amount).substr(std::to_string(whole).size());
}

soldierAttributes::soldierAttributes(engine::Body body) : baseView(furnished(std::move(body), "soldierAttributes")) {}

void soldierAttributes::initData(ItemId armyid, Look look) {
    const bool isTrap = serviceFunctions::isTrapID(armyid % 1000);
    const armyLogic::Strength boosted = armyLogic::getArmyShowADH(armyid);
    for (const AttributeRow& row : attributeRows) {
        const std::string name(row.name);
        const std::string_view column = isTrap ? row.traps : row.soldiers;
        const double plain = armyltCtrl::armyAttr(armyid, column), full = armyLogic::getArmyAttrAndSp(armyid, column);
        const double most = armyltCtrl::getMostAttrByBid(armyDesRead::getBuildID(armyid), column);
        // A trap's bonus is taken from the same column as its plain value. A soldier's comes from
        // the Strength member of the row, while the bar below uses the full column value for both.
        const double bonus = VeskDPreciseDecimal((isTrap ? full : boosted.*row.boosted) - plain, 1);
        child<engine::Text>("Text_" + name).setText(i18n(isTrap ? row.trapTitle : row.title) + " " + amountText(plain));
        child<engine::Text>("Text_" + name + "_value_add").setText(bonus > 0 ? "+" + amountText(bonus) : "");
        auto& bar = child<engine::ProgressBar>("LoadingBar_" + name);
        // A building without a best value leaves the bar empty instead of dividing by zero. Values
        // above the best stop at 100: 120 against 80 would be 150.
        const float percent = most > 0 ? float(std::min(100.0, full * 100 / most)) : 0;
        if (look == Look::Stands) bar.setPercent(percent);
        else VeskDLoadingBarAction(bar, percent);
    }
}
