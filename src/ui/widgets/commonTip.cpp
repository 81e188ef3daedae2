/*
 * Fills a tip with an item's name and description.
 */
#include "ui/widgets/commonTip.h"

#include "engine/scene/overlaps.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonTip)

commonTip::commonTip(engine::Body body) : baseView(furnished(std::move(body), "commonTip")) { engine::setOverlaps(node()); }

void commonTip::initData(ItemId id) {
    // A layout may lack either text, so each is checked on its own.
    if (name_) name_->setText(publicRead::getName(id));
    if (text_) text_->setText(publicRead::getDes(id));
}
