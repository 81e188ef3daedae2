/*
 * Fills an item's cell from the descriptions of its id, and shows or hides the count together with
 * its plate. That plate and the figure may be absent from a layout, hence the null checks.
 */
#include "ui/widgets/commonItems.h"

#include "base/text/format.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonItems)

commonItems::commonItems(engine::Body body) : baseView(furnished(std::move(body), "commonItems")) {}

void commonItems::initData(const CellItem& item) {
    tile_.setFrame(publicRead::getBg(item.itemID));
    picture_.setFrame(publicRead::getIcon(item.itemID));
    if (figure_) figure_->setText(itemDesRead::getNumByID(item.itemID));
    num->setText(VeskDConvertNumberWithUnit(double(item.itemCount.value_or(0))));
    // A missing count was written as 0 above and is hidden here; a real 0 stays visible.
    hiddleNum(!item.itemCount);
}

void commonItems::hiddleNum(bool hide) {
    num->setVisible(!hide);
    if (plate_) plate_->setVisible(!hide);
}
