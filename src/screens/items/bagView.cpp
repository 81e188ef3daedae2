#include "screens/items/bagView.h"

#include "base/constants/guideDef.h"
#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/items/bagItemsView.h"
#include "screens/items/shops/bagShopView.h"
#include "screens/items/shops/sale.h"
#include "state/guide/guideCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/festive/propCtrl.h"
#include "state/items/shopCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"

REGISTER_VIEW(bagView)

template <class Page>
Page& bagView::addPage() {
    Page& page = top_.add(engine::create<Page>(), -1);
    page.node().setPosition({0, 805});
    return page;
}

bagView::bagView() : basePanel("bagView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_bag").setTitle(i18n("common_text_307"));
    widget<commonGoldTop>("CCS_commonGoldTop_gold");
    bindBtnClose();
    items_ = &addPage<bagItemsView>();
    initShowBtn(true);
    showFire();
    showNew();
}

void bagView::open(const engine::Value& record) {
    const std::string tab = record.value("tab", "");
    const ItemId item = record.value("itemID", ItemId{0});
    const bool shop = record.value("shop", false);
    initShowBtn(!shop);
    if (!tab.empty()) shop ? storeJumpToTab(tab) : bagJumpToTab(tab);
    if (item) shop ? shopViewJump(item) : bagViewJump(item, true);
}

void bagView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { showFire(); });
    VeskDAddMessage<MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK>(this, [this](auto&) { showNew(); });
}

void bagView::onEnterPanel() {
    checkGuide();
    VeskDGetCtrl<propCtrl>().getPumpkinCandy();
}

void bagView::initShowBtn(bool showBag) {
    if (!showBag && !shop_) shop_ = &addPage<bagShopView>();
    items_->node().setVisible(showBag);
    if (shop_) shop_->node().setVisible(!showBag);
    tabs_.choose(showBag ? Items : Shop);
    if (showBag) checkGuide();
    else shop_->jumpToNewTab();
}

void bagView::checkGuide() {
    constexpr ItemId firstToUse = 700101;
    if (!node().inScene() || !items_->node().visible() || VeskDGetCtrl<backpackCtrl>().getItemCount(firstToUse) <= 0) return;
    auto& guide = VeskDGetCtrl<guideCtrl>();
    if (guide.isFirstFightOver()) guide.updateGuideModule(gGuideModule::USE_ITEM_GUIDE);  // the adviser has introduced herself
}

void bagView::showFire() {
    if (!openSale().on) {
        if (fire_) fire_->remove();
        fire_ = nullptr;
    } else if (fire_) {
        VeskDResetEffectNode(*fire_);
    } else {
        fire_ = VeskDCreateEffectNode({{.plist = "et_chongzhian_01.plist", .scale = {2.2f, 1.65f}}});
        fire_->setPosition({shopButton_.size().w / 2, shopButton_.size().h / 2});
        shopButton_.add(fire_, 2);
    }
}

void bagView::showNew() { engine::part(shopButton_, "icon_new").setVisible(VeskDGetCtrl<shopCtrl>().getShopNewTag("all")); }

bool bagView::bagViewJump(ItemId id, bool isClick) { return items_->node().visible() && items_->jumpToItem(id, isClick); }
bool bagView::shopViewJump(ItemId id) { return shop_ && shop_->node().visible() && shop_->jumpToItem(id); }
void bagView::bagJumpToTab(std::string_view btnName) { items_->jumpToTab(btnName); }
void bagView::storeJumpToTab(std::string_view btnName) {
    if (shop_) shop_->jumpToTab(btnName);
}

engine::Node* bagView::gameGuide_getTarget(std::string_view itemName, const engine::Value& parameters) {
    return itemName == "Button_shop" ? &shopButton_ : items_->gameGuide_getTarget(itemName, parameters);
}
