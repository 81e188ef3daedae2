#include "screens/alliance/activeness/allianceActiveGiftView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceActiveGiftView)
REGISTER_VIEW(allianceActiveGiftSingle)

allianceActiveGiftView::allianceActiveGiftView() : touchBaseView("allianceActiveGiftView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2658"));
}

void allianceActiveGiftView::open(const engine::Value&) { initData(allianceActiveltCtrl::getActiveBoxesInfo(1).boxes.back().reward); }

void allianceActiveGiftView::initData(const std::vector<ItemStack>& reward, bool isReceived) {
    child<engine::Text>("Text_tip").setText(i18n(isReceived ? "graft_text_received" : "graft_text_02"));
    std::vector<allianceActiveGiftSingle::Row> rows;
    for (const ItemStack& gift : reward) rows.push_back({gift, int(rows.size()) + 1});
    constexpr float rowHeight = 60;
    engine::Node& list = child("ScrollView_list");
    fitList(list, rowHeight * float(rows.size()));
    list.attach<commonAutoScrollList>().updateScrollView<allianceActiveGiftSingle>({520, rowHeight}, std::move(rows));
}

allianceActiveGiftSingle::allianceActiveGiftSingle(engine::Body body) : baseView(std::move(body)) {}

void allianceActiveGiftSingle::initData(const Row& row) {
    child("Image_sheer").setVisible(row.index % 2 == 0);
    child<engine::Text>("Text_name").setText(publicRead::getName(row.gift.id));
    child<engine::Text>("Text_num").setText(timesText(row.gift.count));
    auto& tile = widget<commonItemAward>("CCS_commonItemAward_item");
    tile.setBaseScale(0.5f);
    tile.initData(row.gift.id, row.gift.count);
    tile.hideNum();
    engine::part(tile.node(), "Text_figure").setVisible(false);  // too small to read here, and in the name
}
