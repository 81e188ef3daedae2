/*
 * Fills the plain test panel with a scrolling list of store offers. Opening it leads to
 * initRechargeTypeData, which gathers pointers to the rows of the configuration and hands them to
 * a list, together with one callback that creates a row and one that fills it. A derived panel
 * that overrides open doesn't get this list unless it asks for it.
 */
#include "screens/developer/testPanels/commonTestView.h"

#include <fmt/format.h>

#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/purchases/rechargeTables.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(commonTestView)

commonTestView::commonTestView(engine::Body body) : developerPanel(std::move(body)) {}

void commonTestView::useChatGround() {
    background_.setTiled(false);
    background_.setFrame("frame_chat_12.png");
}

void commonTestView::open(const engine::Value&) { initRechargeTypeData(); }

/// Lists each offer with its number, its kind of purchase and its price.
void commonTestView::initRechargeTypeData() {
    constexpr engine::Size rowSize{600, 64};
    title_.setTitle("礼包充值样式");
    std::vector<const PaymentBullet*> offers;
    // The offers are not copied, so the configuration's rows must outlive the list's use of them.
    for (const PaymentBullet& offer : recharge_client_config().rows()) offers.push_back(&offer);
    const auto list = engine::create<commonAutoScrollList>();
    list->node().setSize({rowSize.w, node().size().h - 110});
    list->node().setAnchor({0.5f, 1});
    // Centred on 320, the list of 600 spans x from 20 to 620.
    list->node().setPosition({320, -96});
    top_.add(list);
    list->setSingleCreate([] { return VeskDCreateCSBNode("commonTestOffer"); });
    list->updateScrollView(rowSize, std::move(offers), [](engine::Node& row, const PaymentBullet* offer) {
        // Null for a product the store table lacks; its price then reads "?".
        const StoreProduct* product = recharge_products().find(offer->pid);
        engine::part<engine::Text>(row, "Text_rid").setText(std::to_string(offer->rid));
        engine::part<engine::Text>(row, "Text_type").setText(fmt::format("样式 {}", offer->isActive));
        engine::part<engine::Text>(row, "Text_price").setText(product ? fmt::format("US ${:.2f}", product->dollars()) : "?");
    });
}
