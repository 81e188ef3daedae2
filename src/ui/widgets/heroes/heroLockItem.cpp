#include "ui/widgets/heroes/heroLockItem.h"

#include "base/constants/heroDef.h"
#include "state/heroes/heroCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(heroLockItem)

heroLockItem::heroLockItem(engine::Body body) : baseView(furnished(std::move(body), "heroLockItem")) {
    add_.onClick([this] { tapped_(); });
    remove_.onClick([this] { removed_(heroID_); });
    initData(gHeroItemLockStyle::none);
}

void heroLockItem::initData(int style, int64_t heroID) {
    const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(heroID);
    const bool isTaken = style == gHeroItemLockStyle::have && hero;
    heroID_ = isTaken ? heroID : 0;
    if (isTaken) tile_.showHero({.heroID = hero->id, .level = hero->level, .quality = hero->quality});
    else tile_.showEmpty();
    remove_.setVisible(isTaken);
    lock_.setVisible(style == gHeroItemLockStyle::lock);
    add_.setEnabled(style != gHeroItemLockStyle::lock);
}
