/*
 * Lays out one soldier or trap: head, attributes and, for soldiers, four further values. initData
 * reads the values with the player's bonuses and colours them against a second soldier if one is
 * given. It also keeps the id that setOwn later needs for its text, so it has to run first.
 */
#include "screens/army/camp/soldierCard.h"

#include "base/constants/armyDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/army/camp/soldierAttributes.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(soldierCard)

std::string heldInCityText(ItemId armyid, int64_t count) {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    // Equal counts mean that nobody is away, and the plain wording is enough. The count shown is
    // the caller's; these two merely choose the text.
    const bool isAll = army.getArmyCount(armyid, ARMY_OPTYPE::NORMAL_ARMY) == army.getArmyCount(armyid, ARMY_OPTYPE::ALL_ARMY);
    return i18n(isAll ? "common_text_531" : "common_text_inCity", {{"num", count}});
}

void soldierCard::initData(ItemId armyid, soldierAttributes::Look look, ItemId other) {
    armyid_ = armyid;
    const bool isTrap = serviceFunctions::isTrapID(armyid);
    const auto valueOf = [](ItemId id, std::string_view column) { return armyLogic::getArmyAttrAndSp(id, column); };
    power_.setText(i18n("common_text_555", {{"count", amountText(valueOf(armyid, ARMY_ATTR::POWER))}}));
    portrait_.setFrame(armyDesRead::getPortrait(armyid));
    // Traps and soldiers take their level pictures from different lookups.
    level_.setFrame(isTrap ? armyDesRead::getTrapLvImg(armyid) : armyDesRead::getLvImg(armyid));
    const int war = armyDesRead::getWarLv(armyid);
    war_.setVisible(war > 0);
    warLevel_.setText(std::to_string(war));
    name_.setText(armyDesRead::getName(armyid));
    attributes_.initData(armyid, look);

    struct Value {
        std::string_view name, column;
        const char* title;
    };
    static constexpr Value values[] = {{"Text_speed", ARMY_ATTR::SPEED, "common_text_323"},
                                       {"Text_weight", ARMY_ATTR::FREE_WEIGHT, "common_text_324"},
                                       {"Text_range", ARMY_ATTR::ATK_DISTANCE, "common_text_322"},
                                       {"Text_food", ARMY_ATTR::COSTFOOD, "common_text_325"}};
    // A trap hides the whole group. Its texts are filled all the same, which does no harm while
    // they are hidden.
    values_.setVisible(!isTrap);
    for (const auto& [name, column, title] : values) {
        // Without another soldier the value is compared with itself, so nothing counts as better
        // and the texts stay cream.
        const double own = valueOf(armyid, column), others = other ? valueOf(other, column) : own;
        // Upkeep is the one value where less is better: 2 against 3 is green. Equal values are
        // not.
        const bool better = column == ARMY_ATTR::COSTFOOD ? own < others : own > others;
        auto& text = engine::part<engine::Text>(values_, name);
        text.setText(i18n(title) + " " + amountText(own));
        text.setColour(better ? colours::good : colours::cream);
    }
}

void soldierCard::setOwn(int64_t count) { own_.setText(heldInCityText(armyid_, count)); }
void soldierCard::setGrey(bool grey) { portrait_.setGrey(grey); }
