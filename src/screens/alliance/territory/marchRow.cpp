/*
 * Lays out a list row that is a bare head while folded and grows by bands and an optional button
 * when it gets a march. heightOf gives the height for both states and unfold builds on the same
 * sum, so a list that measures with it must pass the same Look.
 */
#include "screens/alliance/territory/marchRow.h"

#include "engine/input/touch.h"
#include "ui/sound.h"
#include "ui/widgets/lists/FoldingList.h"

marchRow::marchRow(engine::Body body, const char* layout, const char* plate, const char* button)
    : baseView(furnished(std::move(body), layout)), plate_(child<engine::Image>(plate)), button_(child<engine::Button>(button)) {
    engine::setTouch(head_, engine::Touch::Pass);
    engine::setTouch(details_, engine::Touch::Pass);
}

void marchRow::onHeadTapped(engine::Fn<> tapped, bool isSilent) {
    engine::onTap(head_, [tapped = std::move(tapped), isSilent](engine::Touch&) {
        if (!isSilent) VeskDPlaySound();
        tapped();
    });
}

float marchRow::heightOf(const March* unfolded, const Look& look) {
    return look.head + (unfolded ? look.above + look.bands.heightOf(*unfolded) + look.below + look.button : 0);
}

void marchRow::unfold(const March* march, const Look& look) {
    // With the default look and bands 200 high, top is 120 + 15 + 200 + 15 = 350 and height 230;
    // folded they are 120 and 0.
    const float top = heightOf(march, look), height = top - look.head;
    node().setSize({node().size().w, top});
    for (engine::Node* hanging : std::initializer_list<engine::Node*>{&head_, &details_, &plate_}) {
        const float y = hanging == &head_ ? top : hanging == &details_ ? height : height + Look::underHead;
        hanging->setPosition({hanging->position().x, y});
    }
    details_.setSize({details_.size().w, height});
    plate_.setSize({plate_.size().w, height + Look::underHead});
    button_.setVisible(march && look.button > 0);
    showFoldArrow(child("Sprite_arr"), march);
    // The bands of the march shown before go first, or the new ones would hang over them.
    details_.removeChildren();
    if (march) look.bands.hang(details_, *march, height - look.above);
}
