/*
 * Shows the red packets sold for money as a list of rows and passes the chosen one on to
 * sendRedPacketRechargeNext. Rows are added in the order of products_, so one index serves
 * products_, rows_ and selected_. The next button is usable while selected_ holds a value, and
 * next() relies on that when it dereferences it.
 */
#include "screens/chat/redPackets/sendRedPacketRechargeView.h"

#include "base/records/purchases.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/chat/redPackets/mailViewFrame.h"
#include "screens/chat/redPackets/sendRedPacketRechargeNext.h"
#include "ui/panels/press.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(sendRedPacketRechargeView)

static constexpr float rowHeight = 130;

sendRedPacketRechargeView::sendRedPacketRechargeView() : basePanel("sendRedPacketRechargeView") {
    widget<mailViewFrame>("CCS_mailViewFrame_node");
    widget<commonFramTitle>("Top_CCS_commonFramTitle_mail").setTitle(i18n("common_text_3479"));
    // The template leaves the panel before it is cloned, so that it doesn't stand among the rows
    // itself.
    single_.detach();
    for (const PacketProduct& product : products_) addRow(product);
    onPress(next_, [this] { next(); });
    setUsable(next_, false);
    closeWithPacketEvent(*this);
    if (!rows_.empty()) select(0);
}

void sendRedPacketRechargeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_REDPACKETSUCCESS>(this, [this](auto&) { closePanel(); });
}

/// What the packets and the landscape leave free shows one that runs over.
void sendRedPacketRechargeView::fitToScreen() {
    constexpr float least = 160, most = 330;
    const float needed = 80 + rowHeight * float(rows_.size()), height = std::max(list_.size().h, needed);
    const float landscape = std::max(0.f, mailViewFrame::landscapeHeight() - list_.box().y);
    // Three rows need 80 + 390 = 470. With a list 900 high and 100 of it behind the landscape, 330
    // is left and the packet shows at that height; with a list 700 high 130 is left, less than
    // 160, so it is hidden and the rows start higher.
    const float room = std::min(list_.size().h - needed - landscape, most);
    auto& packet = child<engine::Image>("Image_packet");
    packet.setVisible(room >= least);
    // The lower bound keeps the scale positive when the rows leave a negative room.
    packet.setScale(std::max(room, least) / packet.size().h);
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    content_.setPosition({list_.size().w / 2, height - 50 - (packet.visible() ? room : 0)});
}

void sendRedPacketRechargeView::addRow(const PacketProduct& product) {
    const size_t index = rows_.size();
    engine::Node& row = content_.add(single_.clone());
    row.name = "row_" + std::to_string(product.id);
    row.setPosition({0, -rowHeight * float(index) - 80});
    engine::part<engine::Text>(row, "Text_price").setText(paymentManager::judgePrice(product.rid, product.price).text);
    engine::part<engine::Text>(row, "BitmapFontLabel_gold").setText(formatnumberthousands(product.result.front().count));
    engine::part(row, "Image_select").setVisible(false);
    onRowTap(row, [this, index] { select(index); });
    rows_.push_back(&row);
}

/// The chosen one, tapped again, is so no more.
void sendRedPacketRechargeView::select(size_t row) {
    // An empty selected_ equals no row, so the constructor's select(0) switches the first row on.
    selected_ = selected_ == row ? std::nullopt : std::optional(row);
    for (size_t i = 0; i < rows_.size(); ++i) engine::part(*rows_[i], "Image_select").setVisible(selected_ == i);
    setUsable(next_, selected_.has_value());
}

void sendRedPacketRechargeView::next() {
    const auto form = engine::create<sendRedPacketRechargeNext>();
    form->initData(products_[*selected_]);
    form->show();
}
