/*
 * Shows a castle's level as an icon and a number, with an optional star level beside it. initData
 * hands each to its own setter, and either can be called alone later.
 */
#include "ui/widgets/commonCastleLvStarLv.h"

#include "state/city/buildFacts.h"
#include "state/city/cityltCtrl.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonCastleLvStarLv)

commonCastleLvStarLv::commonCastleLvStarLv(engine::Body body) : baseView(furnished(std::move(body), "commonCastleLvStarLv")) {}

void commonCastleLvStarLv::initData(int castleLv, std::optional<int> starLv) {
    setCastleLv(castleLv);
    setBuildStarLv(starLv);
}

void commonCastleLvStarLv::setCastleLv(int level) {
    // One lookup decides both the icon and the number. A level of 0 or less empties the text,
    // while the icon is still set.
    const ShownLevel shown = VeskDGetBuildWarLv(level);
    icon_.setFrame(shown.isShowWarLv ? "icon_warlevel.png" : "icon_castle.png");
    level_.setText(level > 0 ? std::to_string(shown.textLv) : "");
}

void commonCastleLvStarLv::setBuildStarLv(std::optional<int> starLv) {
    // No star level counts as 0, which hides the whole star node and leaves its picture and number
    // untouched.
    const int level = starLv.value_or(0);
    star_.setVisible(level > 0);
    if (level <= 0) return;
    starPicture_.setFrame(cityltCtrl::getBuildStarImage(level));
    starLevel_.setText(std::to_string(level));
}

void commonCastleLvStarLv::setTextLvColor(engine::Colour colour) {
    level_.setColour(colour);
    starLevel_.setColour(colour);
}
