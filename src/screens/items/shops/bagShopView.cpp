#include "screens/items/shops/bagShopView.h"

#include "base/records/activities.h"
#include "base/text/i18n.h"
#include "screens/items/shops/sale.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(bagShopView)

namespace {
constexpr float shelfHeight = 168, aboveShelves = 345, below = 60;
/// One for each tab, in their order.
struct List {
    std::string_view tab, name;  // as others call the tab, and as its new mark is kept
    std::vector<ShopGood> shopCtrl::Goods::*goods;
};
constexpr List lists[] = {{"btnRes", "resource_item_list", &shopCtrl::Goods::resource},
                          {"btnWar", "battle_item_list", &shopCtrl::Goods::battle},
                          {"btnBuf", "buff_item_list", &shopCtrl::Goods::gain},
                          {"btnOther", "other_item_list", &shopCtrl::Goods::other}};
}  // namespace

bagShopView::bagShopView(engine::Body body)
    : baseView(std::move(body)),
      tabs_(node(),
            {{"Button_right1", "common_text_123"},
             {"Button_right2", "common_text_310"},
             {"Button_right3", "common_text_311"},
             {"Button_right4", "common_text_312"}},
            [this](int index) { chooseTab(index); }),
      shelves_(child<engine::VirtualList>("ScrollView_shop"), shelfHeight, below),
      saleTime_(VeskDCreateTimerLabel(child<engine::Text>("Text_discountTime"))) {
    child<engine::Text>("Text_discount").setText(i18n("common_text_3172"));
    sale_.onClick([this] {
        VeskDPlaySound();
        if (!allianceDesRead::isPlayerMigrated()) VeskDOpenPanel("discountShopView");
    });
    saleTime_.setTimeUpdateListener([this](double) {
        if (!openSale().on) showSale();  // he has left the kingdom
    });
    saleTime_.setTimeEndListener([this] { showSale(); });
    const engine::Vec2 middle{sale_.size().w / 2, sale_.size().h / 2};
    const auto shine = VeskDCreateEffectNode({{.plist = "et_chongzhian_01.plist", .scale = {1.65f, 1.65f}},
                                              {.plist = "et_chongzhian_02.plist", .pos = {50 - middle.x, 0}, .scale = {0.5f, 0.5f}},
                                              {.plist = "et_chongzhian_02.plist", .pos = {middle.x - 50, 0}, .scale = {0.5f, 0.5f}}});
    shine->setPosition(middle);
    sale_.add(shine, 2);
    reload();
}

void bagShopView::fitToScreen() { shelves_.hang(-190, getPanelOffsetHeight() - aboveShelves); }

void bagShopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MALL_ERR, MESSAGE_ITEM_LIMITITEM_TIMEOUT_BACK>(this, [this](auto&) { reload(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { showSale(); });
}

void bagShopView::reload() {
    goods_ = VeskDGetCtrl<shopCtrl>().getShopItemList();
    refreshMarks();
    showList();
    showSale();
}

void bagShopView::refreshMarks() {
    auto& shop = VeskDGetCtrl<shopCtrl>();
    for (int i = 0; i < int(std::size(lists)); ++i) tabs_.setNew(i, shop.getShopNewTag(lists[i].name));
    shop.updateShopNewTagTime(lists[tabs_.chosen()].name);
}

void bagShopView::chooseTab(int index, ItemId shown) {
    tabs_.choose(index);
    refreshMarks();
    showList(shown);
}

void bagShopView::showList(ItemId shown) {
    shelves_.show(goods_.*lists[tabs_.chosen()].goods);
    if (!shown || !shelves_.jumpTo(shown)) VeskDActJumpToTop(shelves_.list());
}

void bagShopView::showSale() {
    const auto sale = openSale();
    sale_.setVisible(sale.on);
    if (sale.on) saleTime_.beginTime(double(sale.remaining));
    else saleTime_.removeTime();
}

bool bagShopView::jumpToItem(ItemId id) {
    for (int i = 0; i < int(std::size(lists)); ++i) {
        if (std::ranges::find(goods_.*lists[i].goods, id, &ShopGood::itemId) == (goods_.*lists[i].goods).end()) continue;
        chooseTab(i, id);
        return true;
    }
    return false;
}

void bagShopView::jumpToTab(std::string_view btnName) {
    for (int i = 0; i < int(std::size(lists)); ++i)
        if (lists[i].tab == btnName) return chooseTab(i);
}

void bagShopView::jumpToNewTab() {
    for (int i = 0; i < int(std::size(lists)); ++i)
        if (VeskDGetCtrl<shopCtrl>().getShopNewTag(lists[i].name)) return chooseTab(i);
}
