#include "app/game/commonUIWidget/heroes/heroHuntingItem.h"

#include <cmath>

#include "app/game/commonUIWidget/heroes/heroTile.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "state/heroes/heroCtrl.h"

REGISTER_VIEW(heroHuntingItem)

heroHuntingItem::heroHuntingItem(engine::Body body)
    : baseView(furnished(std::move(body), "heroHuntingItem")), tile_(widget<heroTile>("CCS_heroTile_hero")) {}

void heroHuntingItem::initData(int64_t heroID) {
    const auto& heroes = VeskDGetCtrl<heroCtrl>();
    const auto hero = heroes.getHeroInfoByID(heroID);
    tile_.showHero({.heroID = heroID, .level = hero ? hero->level : 1, .quality = hero ? hero->quality : 0});
    const auto bonus = std::lround(100 * (heroes.getHeroHuntingRate(heroID) - 1));
    child<engine::Text>("Text_rate").setText(i18n("alliance_hunt_hero_rate", {{"num", bonus}}));
}
