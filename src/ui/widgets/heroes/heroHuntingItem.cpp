#include "ui/widgets/heroes/heroHuntingItem.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/heroes/heroCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(heroHuntingItem)

heroHuntingItem::heroHuntingItem(engine::Body body)
    : baseView(furnished(std::move(body), "heroHuntingItem")), tile_(widget<heroTile>("CCS_heroTile_hero")) {}

void heroHuntingItem::initData(int64_t heroID) {
    const auto& heroes = VeskDGetCtrl<heroCtrl>();
    const auto hero = heroes.getHeroInfoByID(heroID);
    tile_.showHero({.heroID = heroID, .level = hero ? hero->level : 1, .quality = hero ? hero->quality : 0});
    child<engine::Text>("Text_rate").setText(rateText(heroID));
}

std::string heroHuntingItem::rateText(int64_t heroID) {
    const double share = VeskDGetCtrl<heroCtrl>().getHeroHuntingRate(heroID) - 1;
    return i18n("alliance_hunt_hero_rate", {{"num", numberText(VeskDRounding(100 * share, 1))}});
}
