#include "screens/items/merchant/merchanteItemBuyPopBox.h"

#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/items/merchant/merchanteSingle.h"
#include "state/descriptions/publicRead.h"
#include "state/items/storesCtrl.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(merchanteItemBuyPopBox)

merchanteItemBuyPopBox::merchanteItemBuyPopBox() : touchBaseView("merchanteItemBuyPopBox") {
    light_.stop();
    child<engine::Button>("Button_buy").onClick([this] { buy(); });
}

void merchanteItemBuyPopBox::open(const engine::Value&) { initData(VeskDGetCtrl<storesCtrl>().getShopItemArray().at(0)); }

void merchanteItemBuyPopBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_STORES_PURCHASE>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (!answer.newData) return;
        animationCollectItems::keepDown(offer_.itemId);
        flyToPlayer();
    });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { colourPrice(); });
}

void merchanteItemBuyPopBox::initData(const StoreOffer& offer) {
    constexpr float gap = 10;
    offer_ = offer;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("merchant_text_title"));
    child<engine::Text>("Text_goods")
        .setText(i18n("common_text_1460", {{"name", publicRead::getName(offer.itemId)}, {"count", offer.itemNum}}));
    child<engine::Text>("Text_des").setText(publicRead::getDes(offer.itemId));
    child<engine::Image>("Image_quality").setFrame(publicRead::getBg(offer.itemId));
    child<engine::Image>("Image_item").setFrame(publicRead::getIcon(offer.itemId));
    child<engine::Image>("Image_currency").setFrame(publicRead::getSmallIcon(offer.pricetype));
    child<engine::Text>("Text_price").setText(formatnumberthousands(offer.price));
    VeskDToCenter(child("Node_price"), gap, VeskDFIsRA());
    colourPrice();
    const auto isOffered = [offer] { return std::ranges::count(VeskDGetCtrl<storesCtrl>().getShopItemArray(), offer) > 0; };
    onlyWhile(isOffered, "notice_0118");
}

void merchanteItemBuyPopBox::colourPrice() {
    showPayable(child<engine::Text>("Text_price"), VeskDEnoughRes(offer_.pricetype, offer_.price).enough, COLOR3::WHITE);
}

void merchanteItemBuyPopBox::playFromAction(engine::Vec2 worldPos) {
    const engine::Vec2 home = goods_.position();
    goods_.setPosition(goods_.parent()->toLocal(worldPos));
    goods_.setScale(0.5f);
    goods_.run(engine::together({engine::moveTo(0.3f, home), engine::scaleTo(0.3f, 1)}));
}

void merchanteItemBuyPopBox::buy() {
    VeskDPlaySound();
    if (!mayBuyOffer(offer_)) return;
    VeskDGetCtrl<storesCtrl>().purchase(offer_);
    VeskDShowLoading(&node());
}

/// In the middle of the screen's width, so high above its lower edge.
engine::Vec2 merchanteItemBuyPopBox::atScreen(float y) const { return goods_.parent()->toLocal({engine::screenSize().w / 2, y}); }

void merchanteItemBuyPopBox::flyToPlayer() {
    using namespace engine;
    const auto shine = [this] {
        VeskDPlaySound("normalcontrol", 3);
        light_.restart();
    };
    subjects_.clear();
    child("Panel_touch").setVisible(false);
    enableTouchCloseSelf = true;
    setCloseHandler([this](touchBaseView&) { leave(); });
    goods_.stopActions();
    goods_.run(
        sequence({together({scaleTo(0.5f, 1.1f), moveTo(0.5f, atScreen(50))}), call(shine), delay(1.5f), call([this] { leave(); })}));
}

void merchanteItemBuyPopBox::leave() {
    using namespace engine;
    if (std::exchange(isLeaving_, true)) return;
    goods_.stopActions();
    goods_.run(sequence({together({moveTo(0.2f, atScreen(-100)), scaleTo(0.2f, 0.1f)}), call([this] { node().remove(); })}));
}
