/*
 * Stacks rows of dresses under headings in one vertical list, with a floor for each entry of
 * dressKinds. The constructor builds the floors once; after that showTab fills them from the
 * shop's offers or the player's wardrobe, and refresh passes later changes on. When a floor
 * reports its dress, chosen opens that floor's description, closes the others and has arrange
 * place them all again, since an open floor is taller. The list and its floors take turns at
 * scrolling through MESSAGE_ITEM_CASTLE_SCROLL_CHANGE.
 */
#include "screens/wardrobe/castleChangeFloorHost.h"

#include "base/records/items.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "screens/wardrobe/castleChangeFloor.h"
#include "screens/wardrobe/dressKinds.h"
#include "state/items/shopCtrl.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(castleChangeFloorHost)

castleChangeFloorHost::castleChangeFloorHost()
    : basePanel("castleChangeFloorHost"), list_(child<engine::ScrollView>("Top_Size_ScrollView_floors")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("ring_op_OpCityDecorate"));
    auto& cart = child<engine::Button>("Button_cart");
    cart.setTitle(i18n("common_text_2750"));
    onPress(cart, [] { VeskDOpenPanel("castleChangeCartPopView"); });

    for (const DressKind& each : dressKinds) {
        auto heading = engine::create<engine::Text>();
        heading->setStyle(engine::textStyle("section"));
        heading->setText(i18n(each.title));
        const auto floor = engine::create<castleChangeFloor>();
        floor->setHandle([this](castleChangeFloor& floor) { chosen(floor); });
        list_.content().add<engine::Node>(heading);
        list_.content().add(floor);
        floors_.push_back({heading, floor, each.kind});
    }
    // A floor that moves keeps the list still, and the list lets the floors move when it rests.
    list_.onEnded([] { VeskDSendMessage(MESSAGE_ITEM_CASTLE_SCROLL_CHANGE{.floorUnLock = true}); });
    // showTab walks floors_, so the tabs are set up once the loop has filled it.
    widget<commonTabBtn>("Top_CCS_commonTabBtn_tabs")
        .initView({.tabsetArray = {{.title = i18n("common_text_270"), .tag = 1, .handle = [this](int, auto&) { showTab(true); }},
                                   {.title = i18n("common_text_3456"), .tag = 2, .handle = [this](int, auto&) { showTab(false); }}}});
}

void castleChangeFloorHost::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_SCROLL_CHANGE>(this, [this](auto& turn) {
        // A message with neither flag, such as the floorUnLock sent from here, leaves the list as
        // it is. With both set, the lock wins.
        if (turn.mainLock || turn.mainUnLock) list_.setScrollable(!turn.mainLock);
    });
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_DRESS_CHANGE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refresh(); });
}

/// The city's castle wears its own look again.
void castleChangeFloorHost::onExitPanel() {
    VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.isEnd = true});
    basePanel::onExitPanel();
}

void castleChangeFloorHost::fitToScreen() { arrange(); }

DressesByKind castleChangeFloorHost::dresses() const {
    if (!isShop_) return VeskDGetCtrl<dressCtrl>().getDressWardrobeData();
    DressesByKind offers = VeskDGetCtrl<shopCtrl>().getDressShopList();
    for (auto& [kind, list] : offers) std::erase_if(list, [](const DressRecord& dress) { return !dress.inShop; });
    return offers;
}

void castleChangeFloorHost::showTab(bool isShop) {
    isShop_ = isShop;
    for (Floor& floor : floors_) {
        floor.view->setInfo(false);
        floor.view->recycleAll();
    }
    DressesByKind all = dresses();
    for (Floor& floor : floors_) {
        constexpr int fillsTheRow = 2;  // others stand on both sides of it
        std::vector<DressRecord>& list = all[floor.kind];
        // Worked out before the list is moved away. Seven dresses give 2, three give 1, and one or
        // none gives 0.
        const int first = std::min(fillsTheRow, int(list.size()) / 2);
        floor.view->initData(std::move(list), first);
    }
    arrange();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void castleChangeFloorHost::refresh() {
    DressesByKind all = dresses();
    // Each list is moved out of the result, so a kind may occur only once in dressKinds: a second
    // floor of that kind would get an empty list.
    for (Floor& floor : floors_) floor.view->updateData(std::move(all[floor.kind]));
}

void castleChangeFloorHost::chosen(castleChangeFloor& floor) {
    for (Floor& each : floors_) each.view->setInfo(each.view.get() == &floor);
    arrange();
}

void castleChangeFloorHost::arrange() {
    constexpr float headingHeight = 40;
    float height = 0;
    for (const Floor& floor : floors_) height += headingHeight + floor.view->height();
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Top);
    // Positions count upwards, so the floors are laid from the top edge down. For two floors, the
    // first one open, the height is 405 + 230 = 635; if the list keeps that size, the first
    // heading lies at 615 and its floor at 230, the second at 210 and 0.
    float y = list_.contentSize().h;
    for (Floor& floor : floors_) {
        floor.heading->setPosition({list_.size().w / 2, y - headingHeight / 2});
        y -= headingHeight + floor.view->height();
        floor.view->node().setPosition({0, y});
    }
}
