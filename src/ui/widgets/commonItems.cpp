#include "app/game/commonUIWidget/commonItems.h"

#include "app/game/viewClass.h"
#include "app/text/format.h"
#include "state/texts/itemDesRead.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(commonItems)

commonItems::commonItems(engine::Body body) : baseView(furnished(std::move(body), "commonItems")) {}

void commonItems::initData(const CellItem& item) {
    tile_.setFrame(publicRead::getBg(item.itemID));
    picture_.setFrame(publicRead::getIcon(item.itemID));
    if (figure_) figure_->setText(itemDesRead::getNumByID(item.itemID));
    num->setText(VeskDConvertNumberWithUnit(double(item.itemCount.value_or(0))));
    hiddleNum(!item.itemCount);
}

void commonItems::hiddleNum(bool hide) {
    num->setVisible(!hide);
    if (plate_) plate_->setVisible(!hide);
}
