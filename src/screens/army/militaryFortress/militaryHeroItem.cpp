/*
 * Draws one hero's card and reports a tap on it. initData looks the hero up, lets setNoneHero
 * switch between portrait and question mark, and fills in pictures, level and status. A tap runs
 * pick, which hands the hero's ID to the handler in extra_ and then marks the card.
 */
#include "screens/army/militaryFortress/militaryHeroItem.h"

#include "base/constants/heroDef.h"
#include "base/text/i18n.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(militaryHeroItem)

militaryHeroItem::militaryHeroItem(engine::Body body) : basePanel(furnished(std::move(body), "militaryHeroItem")) {
    add_.onClick([this] { pick(); });
    setNoneHero(true);
}

// With true it also forgets the hero and disables the tap. With false it just swaps the pictures
// and leaves the rest to initData.
void militaryHeroItem::setNoneHero(bool isNone) {
    child("icon_jctz_wh").setVisible(isNone);
    for (const char* name : {"Sprite_head", "Sprite_class", "Sprite_headBg", "Sprite_quality", "Sprite_state"})
        child(name).setVisible(!isNone);
    if (!isNone) return;
    heroID_ = 0;
    chosenMark_.setVisible(false);
    statusPlate_.setVisible(false);
    status_.setVisible(false);
    add_.setEnabled(false);
}

void militaryHeroItem::initData(int64_t heroID, const Extra& extra) {
    const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(heroID);
    // An ID without a hero, such as 0, ends here with an empty card that keeps its former scale.
    setNoneHero(!hero);
    if (!hero) return;
    heroID_ = heroID;
    extra_ = extra;
    isGarrisoned_ = VeskDGetCtrl<militaryFortressCtrl>().isHeroInGarrison(heroID);
    node().setScale(extra.scale);
    // pick calls the handler without testing it, so the button must stay disabled when there is
    // none.
    add_.setEnabled(bool(extra.addHandler));

    child<engine::Image>("Sprite_head").setFrame(heroltCtrl::getHeroInfo(heroID)->herIcon);
    child<engine::Image>("Sprite_class").setFrame(heroltCtrl::getHeroClassTypeInfo(heroID).icon);
    child<engine::Image>("Sprite_headBg").setFrame(heroltCtrl::getBg(hero->quality));
    child<engine::Text>("Text_lv").setText(std::to_string(hero->level));
    auto& badge = child<engine::Image>("Sprite_quality");
    const bool isWide = heroltCtrl::getRarity(heroID) >= gHeroRarity::PURPLE;
    badge.setFrame(heroltCtrl::getCardRareImg(heroID));
    badge.setPosition({VeskDFPosX(isWide ? 125.f : 134.f, node().size().w), badge.position().y});

    const std::string_view busy = heroTile::stateText(hero->state);
    const bool showsStatus = extra.canShowStatus && (isGarrisoned_ || !busy.empty());
    statusPlate_.setVisible(showsStatus);
    status_.setVisible(showsStatus);
    // What keeps him busy goes before the garrison: the garrison's text appears only if his state
    // has none.
    status_.setText(i18n(busy.empty() ? "fortress_text_10" : busy));
    chosenMark_.setVisible(isChosen_ = false);
    tint(!busy.empty());
}

void militaryHeroItem::setChoosed(bool chosen) {
    chosenMark_.setVisible(isChosen_ = chosen);
    tint(chosen || (isGarrisoned_ && extra_.canShowStatus));
}

void militaryHeroItem::tint(bool isGrey) {
    child("Node_Gray").setColour(isGrey ? engine::Colour{123, 123, 123} : engine::Colour{255, 255, 255});
}

void militaryHeroItem::pick() {
    VeskDPlaySound();
    // Looked up again, because his state may have changed since the card was drawn. Tapping a
    // chosen card does nothing; it does not undo the choice.
    const auto hero = VeskDGetCtrl<heroCtrl>().getHeroInfoByID(heroID_);
    if (isChosen_ || !hero) return;
    if (const std::string_view busy = heroTile::stateText(hero->state); !busy.empty())
        return VeskDShowMsgTip(i18n("fortress_text_24", {{"var", i18n(busy)}}));
    // The card is marked last, so that nothing the handler unmarks can undo it.
    extra_.addHandler(heroID_);
    setChoosed(true);
}
