/*
 * Shows the bag as a grid of cells under five category tabs, with the details of a tapped item
 * opened in a gap between the rows. Choosing a tab, using an item or a changed count leads to
 * updateData, which closes the selection, loads the category anew and refreshes the list. The
 * index of the selection refers to the loaded items, so it does not survive a reload. One border
 * and one detail panel serve the whole grid and move to the selected cell.
 */
#include "app/game/bagView/bagItemsView.h"

#include "app/common/helpers/scenes.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/nodeSets.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/bagView/itemSingleInfo.h"
#include "app/game/bagView/itemSingleView.h"
#include "app/game/viewClass.h"
#include "app/records/guide.h"
#include "app/records/scenes.h"
#include "engine/list/virtualList.h"
#include "state/items/backpackCtrl.h"

REGISTER_VIEW(bagItemsView)

namespace {
constexpr int columns = 4, leastPlaces = 40;
constexpr float cellSide = 155, infoHeight = 230, topMargin = 15, aboveList = 195;
constexpr ItemId noviceGift = 700101;
constexpr std::string_view loading = "updateData";
constexpr int categories[] = {gItemClassifyType::ALL, gItemClassifyType::RESOURCE, gItemClassifyType::WAR, gItemClassifyType::BUFF,
                              gItemClassifyType::OTHER};

backpackCtrl& bag() { return VeskDGetCtrl<backpackCtrl>(); }
}  // namespace

bagItemsView::bagItemsView(engine::Body body)
    : baseView(std::move(body)),
      tabs_(node(),
            {{"Button_right0", "common_text_635"},
             {"Button_right1", "common_text_123"},
             {"Button_right2", "common_text_310"},
             {"Button_right3", "common_text_311"},
             {"Button_right4", "common_text_312"}},
            [this](int index) { chooseTab(index, true); }),
      info_(widget<itemSingleInfo>("CCS_itemSingleInfo_info")),
      border_(engine::create<engine::Image>()) {
    border_->name = "lineLight";
    auto& border = static_cast<engine::Image&>(*border_);
    border.setFrame("frame_item_checked");
    border.setSize({150, 150});
    border.setAnchor({0.5f, 0.5f});
    border.setPosition({69, 69});  // the middle of a cell's button
    // The panel joins the list only while an item is selected, when select hands it over as the
    // content of the gap.
    info_.node().detach();
    list_.setColumns(columns);
    list_.setPadding(topMargin, 0);
    list_.setSource({
        .count = [this] { return std::max(leastPlaces, (int(items_.size()) + columns - 1) / columns * columns); },
        .measure =
            [](int) {
                return engine::Size{cellSide, cellSide};
            },
        .make =
            [this](int) {
                const auto cell = engine::create<itemSingleView>();
                cell->setScroll(list_);
                cell->setItemDelegate([this](itemSingleView& tapped) { tap(tapped.node().tag); });
                return engine::Ref<engine::Node>(&cell->node());
            },
        .fill = [this](engine::Node& cell, int index) { fill(cell, index); },
    });
    // The first load does not go through chooseTab, which notes the visited categories otherwise.
    visited_.insert(gItemClassifyType::ALL);
    updateData();
}

void bagItemsView::fitToScreen() {
    list_.setSize({list_.size().w, getPanelOffsetHeight() - aboveList});
    list_.setPosition({list_.position().x, -40 - list_.size().h});
}

void bagItemsView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_UES_FROM_BAG_BACK>(this, [this](auto&) { itemUsed(); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        // A reload now would cut off the effect of the used item; itemUsed has already planned one
        // for when it is over.
        if (!playsEffect_) VeskDDelayCallOnce(id(), loading, [this] { updateData(); });
    });
}

void bagItemsView::onExitOther() {
    // Marks are cleared on leaving, so they stay visible during the visit, and only for categories
    // that were opened. The total is sent afterwards so that it no longer counts them.
    for (const int category : visited_) bag().resetNewItemInfoByType(category);
    VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ITEMS, .count = bag().getNewItemTotal()});
}

void bagItemsView::updateData() {
    playsEffect_ = false;
    // The selection is closed while its index still fits the old items.
    closeSelection();
    items_ = bag().getBackpack(gBackpackDef::PROPS).getClassifyList(categories[tabs_.chosen()]);
    refreshMarks();
    list_.refresh(engine::ScrollView::Hold::Offset);
}

void bagItemsView::refreshMarks() {
    new_ = bag().getNewItemInfoByType(categories[tabs_.chosen()]);
    for (int i = 0; i < int(std::size(categories)); ++i) tabs_.setNew(i, !bag().getNewItemInfoByType(categories[i]).empty());
}

void bagItemsView::fill(engine::Node& node, int index) {
    auto& cell = *node.attached<itemSingleView>();
    const BagItem* item = itemAt(index);
    cell.initData({.itemData = item ? std::optional(*item) : std::nullopt, .itemPos = index % columns});
    const BagItem* before = itemAt(index - 1);  // of several copies only the first is marked
    cell.setNewVisible(item && new_.contains(item->id) && (!before || before->id != item->id));
    // Cells are used again for other indexes, so one that carries the border but no longer holds
    // the selected item has to give it up.
    if (index == selected_ && item) cell.btnItem.add(border_, -1);
    else if (border_->parent() == &cell.btnItem) border_->detach();
}

itemSingleView* bagItemsView::cellOf(int index) const {
    const engine::Node* cell = list_.cell(index);
    return cell ? cell->attached<itemSingleView>() : nullptr;
}

void bagItemsView::tap(int index) {
    const BagItem* item = itemAt(index);
    // While a selection is open, a tap on whichever cell only closes it; the next tap opens
    // another.
    const bool closes = selected_ >= 0;
    if (!closes) lastSelected_ = item ? item->id : 0;
    if (item && lastSelected_) {
        bag().clickNewItem(item->id);
        refreshMarks();
    }
    closes ? closeSelection() : select(index);
}

void bagItemsView::select(int index) {
    selected_ = index;
    const BagItem* item = itemAt(index);
    if (!item) return;
    info_.initData(*item, index % columns);
    list_.setGap(index, infoHeight, &info_.node());
    list_.changed(index);
    // This is the panel's lower edge in the list's content, where y falls downwards. If it lies
    // below the visible part, the list scrolls just far enough: a foot of -930 with an offset of
    // 800 moves the offset to 930.
    const float foot = info_.node().position().y - info_.node().anchor().y * info_.node().size().h;
    if (foot < -list_.offset().y) list_.setOffset({0, -foot});
}

void bagItemsView::closeSelection() {
    const int before = std::exchange(selected_, -1);
    if (before < 0) return;
    if (itemSingleView* cell = cellOf(before)) cell->addItemUseEffect(true);
    border_->detach();
    list_.setGap(0, 0, nullptr);
}

void bagItemsView::itemUsed() {
    itemSingleView* cell = selected_ >= 0 ? cellOf(selected_) : nullptr;
    // If the used item's cell is not there, no effect can play and the reload follows almost at
    // once instead of after a second.
    playsEffect_ = cell != nullptr;
    if (cell) cell->addItemUseEffect();
    VeskDDelayCallOnce(
        id(), loading, [this] { updateData(); }, cell ? 1 : 0.001f);
}

void bagItemsView::chooseTab(int index, bool slides) {
    tabs_.choose(index);
    visited_.insert(categories[index]);
    updateData();
    // The reload keeps the old offset, so the list is sent to the top here; a slide still under
    // way would pull against that.
    list_.content().stopActions();
    if (slides && !VeskDIsGameGuide()) VeskDActJumpToTop(list_);
    else list_.scrollTo(engine::ScrollView::Edge::Top);
}

void bagItemsView::jumpToTab(std::string_view btnName) {
    static const std::map<std::string_view, int> tabs = {{"btnDiscount", 0}, {"btnRes", 1}, {"btnWar", 2}, {"btnBuf", 3}, {"btnOther", 4}};
    if (const auto tab = tabs.find(btnName); tab != tabs.end()) chooseTab(tab->second, true);
}

int bagItemsView::find(ItemId id) const {
    const auto found = std::ranges::find(items_, id, &BagItem::id);
    return found == items_.end() ? -1 : int(found - items_.begin());
}

bool bagItemsView::jumpToItem(ItemId id, bool isClick) {
    // The tab is changed without a slide, which would carry the list away from the item shown
    // next. The reload also closes an open selection, so that the tap below opens the item and
    // does not merely close the other one.
    chooseTab(0, false);
    const int index = find(id);
    if (index < 0) return false;
    list_.showItem(index);
    if (isClick) tap(index);
    return true;
}

engine::Node* bagItemsView::gameGuide_getTarget(std::string_view itemName, const engine::Value& parameters) {
    if (!node().visible()) return nullptr;
    // The button exists for the guide only while the detail panel is in the list.
    if (itemName == "Button_use") return info_.node().inScene() ? info_.node().find(itemName) : nullptr;
    if (itemName != "noviceGift") return nullptr;
    constexpr int otherTab = 4;
    if (tabs_.chosen() != otherTab) chooseTab(otherTab, false);  // the guide asks in every frame
    const int index = find(parameters.value("itemID", noviceGift));
    // Without the item the step could never be done, so it is reported as ended.
    if (index < 0) {
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{parameters.value("endStep", 0)});
        return nullptr;
    }
    list_.showItem(index);
    // The cell is looked up after scrolling, as an item out of view may have none; null then lets
    // the guide ask again in the next frame.
    itemSingleView* cell = cellOf(index);
    return cell ? &cell->btnItem : nullptr;
}
