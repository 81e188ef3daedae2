/*
 * Shows the price of a bundle on its button. initData keeps the offer and picks the path: prices
 * in money go straight to showPrices, while tokens go through updateItemNum, which applies the
 * discount and compares the price with the bag. A refresh message runs updateItemNum again, so a
 * price in tokens follows a new discount without another initData.
 */
#include "ui/widgets/controls/OAPButton.h"

#include "base/constants/wholeDefineItem.h"
#include "base/records/activities.h"
#include "base/text/format.h"
#include "base/text/richText.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/purchases/rechargeExchangeCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(OAPButton)

OAPButton::OAPButton(engine::Body body) : baseView(furnished(std::move(body), "OAPButton")) {
    token_.setFrame(itemDesRead::getIcon(TOKEN_ITEM));
}

void OAPButton::onMessageListener() {  // an activity may bring a discount
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { updateItemNum(); });
}

void OAPButton::initData(const Offer& info) {
    offer_ = info;
    itemNeedNum_ = paymentManager::rid2TokenPirce(info.rid);
    const bool inTokens = info.payType == tokens;
    token_.setVisible(inTokens);
    button_.setFrames(inTokens ? "btn_green_small_01.png" : "btn_yellow_small_01.png");
    if (inTokens) updateItemNum();
    else showPrices(info.nowPrice, info.oriPrice, !info.hideDicountLine);
}

void OAPButton::updateItemNum() {
    // The refresh message also reaches buttons priced in money, whose prices came ready-made with
    // the offer.
    if (offer_.payType != tokens) return;
    itemOwnNum_ = VeskDGetCtrl<backpackCtrl>().getItemCount(TOKEN_ITEM);
    // This is the percentage still to be paid: 100 means the full price, and anything above counts
    // as 100.
    const int64_t discount = std::min<int64_t>(100, VeskDGetCtrl<rechargeExchangeCtrl>().getDiscount());
    // Rounds up in whole numbers: 85 percent of 50 tokens is (4250 + 99) / 100 = 43, where plain
    // division would give 42.
    const int64_t price = (discount * itemNeedNum_ + 99) / 100;
    const engine::Colour usual = engine::Colour::hex(0xf1c35b), tooFew = engine::Colour::hex(0xe02b2b);
    const engine::Markup now =
        i18n_html("common_text_155",
                  {{"member", VeskDConvertNumberWithUnit(double(itemOwnNum_)), {.colour = itemOwnNum_ < price ? tooFew : usual}},
                   {"total", VeskDConvertNumberWithUnit(double(price))}},
                  {.colour = usual});
    // An empty full price tells showPrices that there is no discount.
    showPrices(now, discount < 100 ? VeskDConvertNumberWithUnit(double(itemNeedNum_)) : "", true);
}

/// The present price makes room for the one before it.
void OAPButton::showPrices(const engine::Markup& now, std::string_view full, bool line) {
    constexpr float lowered = 12;
    const bool discounted = !full.empty();
    nowPrice_.setMarkup(now);
    fullPrice_.setText(full);
    fullPrice_.setVisible(discounted);
    line_.setVisible(discounted && line);
    // Measured after setText, so the line spans the new price and 8 more.
    line_.setSize({fullPrice_.size().w + 8, line_.size().h});
    // On a button 80 high the row sits at 40, or at 28 when the full price needs the space above
    // it.
    row_.setPosition({row_.position().x, button_.size().h / 2 - (discounted ? lowered : 0)});
    // Centred after both prices are set, since their widths decide where the row begins.
    VeskDToCenter(row_, 5, VeskDFIsRA());
}

void OAPButton::setGray(bool isEnable) { setUsable(button_, isEnable); }

void OAPButton::setHandle(engine::Fn<> tapped) {
    button_.onClick([tapped = std::move(tapped)] {
        VeskDPlaySound();
        tapped();
    });
}
