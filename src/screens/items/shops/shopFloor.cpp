/*
 * Fills a shelf's two cells and shows the tip for a good that is held. The cells call back through
 * the shelf that initData() hands them, to open the tip and to close it.
 */
#include "screens/items/shops/shopFloor.h"

#include "screens/items/shops/shopSingleView.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemTips.h"

REGISTER_VIEW(shopFloor)

shopFloor::shopFloor(engine::Body body)
    : baseView(std::move(body)),
      first_(widget<shopSingleView>("CCS_shopSingleView_first")),
      second_(widget<shopSingleView>("CCS_shopSingleView_second")) {}

void shopFloor::initData(const std::vector<ShopGood>& goods, engine::ScrollView& list) {
    // The shelf may be filled again while a tip is open, which would then tell of the earlier
    // good.
    closeItemInfo();
    shopSingleView* cells[] = {&first_, &second_};
    for (size_t i = 0; i < std::size(cells); ++i) {
        cells[i]->node().setVisible(i < goods.size());
        if (i >= goods.size()) continue;
        cells[i]->initData(goods[i]);
        cells[i]->setFloor(*this, list);
    }
}

/// Over the other good.
void shopFloor::openItemInfo(const shopSingleView& held) {
    // Created at the first hold and kept for later ones; closing just detaches it.
    if (!tips_) tips_ = engine::create<commonItemTips>();
    node().add(tips_, 100);
    tips_->initData(held.good().id);
    tips_->node().setPosition({VeskDFPosX(&held == &first_ ? 305.f : 610.f), node().size().h - 15});
}

void shopFloor::closeItemInfo() {
    if (tips_) tips_->node().detach();
}
