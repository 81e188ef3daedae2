#include "screens/items/bagItemsView.h"

#include "base/constants/gameDefines.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/city.h"
#include "base/records/guide.h"
#include "base/records/scenes.h"
#include "engine/list/virtualList.h"
#include "screens/items/itemSingleInfo.h"
#include "screens/items/itemSingleView.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(bagItemsView)

namespace {
constexpr float aboveList = 195;
constexpr ItemId noviceGift = 700101;
constexpr std::string_view loading = "updateData";
constexpr int categories[] = {gItemClassifyType::ALL, gItemClassifyType::RESOURCE, gItemClassifyType::WAR, gItemClassifyType::BUFF,
                              gItemClassifyType::OTHER};

backpackCtrl& bag() { return VeskDGetCtrl<backpackCtrl>(); }

int64_t leftOf(const BagItem& used) {
    const auto copyOf = [](const BagItem& item) {
        return std::tie(item.id, item.isLimitedItem, item.isInUseLimitedItem, item.pandoraIndex);
    };
    const auto items = bag().getBackpack(gBackpackDef::PROPS).getClassifyList(gItemClassifyType::ALL);
    const auto left = std::ranges::find(items, copyOf(used), copyOf);
    return left == items.end() ? 0 : left->count;
}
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
      grid_(list_, info_,
            {.count = [this] { return int(items_.size()); },
             .fill = [this](itemSingleView& cell, int index) { fill(cell, index); },
             .describe = [this](int index) { info_.initData(*itemAt(index), index % itemGrid::columns); },
             .tapped = [this](int index) { return tapped(index); }}) {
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
        if (!playsEffect_) VeskDDelayCallOnce(id(), loading, [this] { updateData(); });
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS>(this, [this](auto& gained) { listWhatComes(gained.items); });
}

/// What came out of several boxes is more than one can read as it flies. The grid still counts those that were just opened.
void bagItemsView::listWhatComes(const std::vector<ItemStack>& gained) {
    const BagItem* opened = itemAt(grid_.selected());
    const bool areSeveral = opened && opened->count - leftOf(*opened) > 1;
    if (!areSeveral || gained.size() < 2 || VeskDCurrentTopPanelNameFromManager() != "bagView") return;
    VeskDOpenGiftView(gained);
}

void bagItemsView::onExitOther() {
    for (const int category : visited_) bag().resetNewItemInfoByType(category);
    VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ITEMS, .count = bag().getNewItemTotal()});
}

void bagItemsView::updateData() {
    playsEffect_ = false;
    grid_.closeSelection();
    items_ = bag().getBackpack(gBackpackDef::PROPS).getClassifyList(categories[tabs_.chosen()]);
    refreshMarks();
    grid_.refresh();
}

void bagItemsView::refreshMarks() {
    for (int i = 0; i < int(std::size(categories)); ++i) tabs_.setNew(i, bag().hasNewItem(categories[i]));
}

void bagItemsView::fill(itemSingleView& cell, int index) {
    const BagItem* item = itemAt(index);
    cell.initData({.itemData = item ? std::optional(*item) : std::nullopt, .itemPos = index % itemGrid::columns});
    const BagItem* before = itemAt(index - 1);  // of several copies only the first is marked
    cell.setNewVisible(item && bag().getNewItemInfo(item->id) && (!before || before->id != item->id));
}

int bagItemsView::tapped(int index) {
    const BagItem* item = itemAt(index);
    if (playsEffect_) {  // he goes on while the last one that he used still sparkles
        const ItemId meant = item ? item->id : 0;
        updateData();
        item = itemAt(index = find(meant));
    }
    if (grid_.selected() < 0) lastSelected_ = item ? item->id : 0;
    if (!item || !lastSelected_) return index;
    bag().clickNewItem(item->id);
    refreshMarks();
    const ItemId seen = item->id;  // in all its copies
    for (int i = find(seen); itemAt(i) && itemAt(i)->id == seen; ++i)
        if (itemSingleView* cell = grid_.cellOf(i)) cell->setNewVisible(false);
    return index;
}

/// Its place sparkles for a moment before the others move up. What is left of it stands there at once.
void bagItemsView::itemUsed() {
    const int index = grid_.selected();
    itemSingleView* cell = itemAt(index) ? grid_.cellOf(index) : nullptr;  // not an empty place
    playsEffect_ = cell != nullptr;
    if (cell) {
        BagItem& used = items_[size_t(index)];
        used.count = leftOf(used);
        fill(*cell, index);
        info_.initData(used, index % itemGrid::columns);
        cell->addItemUseEffect();
    }
    const auto update = [this, sparkles = playsEffect_] {
        if (sparkles == playsEffect_) updateData();
    };
    VeskDDelayCallOnce(id(), loading, update, cell ? 1 : 0.001f);
}

void bagItemsView::chooseTab(int index, bool slides) {
    tabs_.choose(index);
    visited_.insert(categories[index]);
    updateData();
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
    chooseTab(0, false);
    const int index = find(id);
    if (index < 0) return false;
    list_.showItem(index);
    if (isClick) grid_.tap(index);
    return true;
}

engine::Node* bagItemsView::gameGuide_getTarget(std::string_view itemName, const engine::Value& parameters) {
    if (!node().visible()) return nullptr;
    if (itemName == "Button_use") {
        const int index = find(noviceGift);
        if (grid_.selected() < 0 && index >= 0) grid_.tap(index);  // goods that have come meanwhile have closed it
        return info_.node().inScene() ? info_.node().find(itemName) : nullptr;
    }
    if (itemName != "noviceGift") return nullptr;
    constexpr int otherTab = 4;
    if (tabs_.chosen() != otherTab) chooseTab(otherTab, false);  // the guide asks in every frame
    const int index = find(parameters.value("itemID", noviceGift));
    if (index < 0) {
        VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{parameters.value("endStep", 0)});
        return nullptr;
    }
    list_.showItem(index);
    itemSingleView* cell = grid_.cellOf(index);
    return cell ? &cell->btnItem : nullptr;
}
