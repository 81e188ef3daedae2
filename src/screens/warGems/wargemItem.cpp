#include "screens/warGems/wargemItem.h"

#include "base/constants/warGemDef.h"
#include "base/records/heroes.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "screens/warGems/wargemItemInfo.h"
#include "screens/warGems/wargemItemSingle.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemItem)

static constexpr int columns = 4;

static engine::Ref<engine::Node> chosenBorder() {
    const auto border = engine::create<engine::Image>();
    border->setFrame("gem_chosen");
    border->setSize({142, 142});
    border->setPosition({69, 69});  // the middle of a cell's button
    return border;
}

wargemItem::wargemItem(engine::Body body)
    : baseView(furnished(std::move(body), "wargemItem")),
      highlight_(chosenBorder()),
      info_(widget<wargemItemInfo>("CCS_wargemItemInfo_info")) {
    constexpr float side = 155;
    info_.node().detach();
    onPress(filter_, [this] { filterTapped(); });
    list_.setColumns(columns);
    list_.setSource({
        .count = [this] { return bagCapacity; },
        .measure =
            [](int) {
                return engine::Size{side, side};
            },
        .make =
            [this](int) {
                const auto cell = engine::create<wargemItemSingle>();
                cell->setItemDelegate([this](wargemItemSingle& tapped) { singleItemClick(int(tapped.node().tag)); });
                return engine::Ref<engine::Node>(&cell->node());
            },
        .fill = [this](engine::Node& cell, int index) { fill(*cell.attached<wargemItemSingle>(), index); },
    });
}

void wargemItem::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_DATA, MESSAGE_UI_WARGEM_DATA_BAG>(this, [this](auto&) { updateData(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_FILER_SETTING>(this, [this](auto&) { updateDataSetting(); });
}

void wargemItem::initData(int gemType, std::optional<GemHoleRecord> hole) {
    gemType_ = gemType;
    hole_ = std::move(hole);
    bottom_.setVisible(!hole_);
    showFilter();
    updateData();
}

/// To choose from, it is as large as the pop-up made it.
void wargemItem::fitToScreen() {
    if (node().size().h > 0) {
        list_.setSize(node().size());
        return list_.setPosition({list_.anchor().x * list_.size().w, 0});
    }
    constexpr float header = 160, bar = 80;
    const float height = getPanelOffsetHeight() - header;
    list_.setSize({list_.size().w, height - bar});
    list_.setPosition({list_.position().x, bar - height});
    bottom_.setPosition({bottom_.position().x, -height});
}

// --- What it lists

std::vector<ItemStack> wargemItem::shownOf(const std::vector<ItemStack>& all) const {
    std::vector<ItemStack> shown;
    std::ranges::copy_if(all, std::back_inserter(shown), [&](const ItemStack& pile) {
        const bool isStone = warGemltCtrl::isEnchantedItem(pile.id);
        if (gemType_ != gWarGemColor::WHITE) return !isStone && wargemResRead::getGemType(pile.id) == gemType_;
        return gemCtrl().isHasFiler() ? gemCtrl().isGemFiler(pile.id) : !isStone || !hole_;
    });
    return shown;
}

void wargemItem::updateData() {
    VeskDCloseLoading(&node());
    const auto all = gemCtrl().getGemBagList(hole_ ? hole_->curIndex : gemCtrl().getActPanelId());
    bagCapacity = (std::max(WAR_GEM_BAG_CELL_MAX_SHOW, int(all.size())) + columns - 1) / columns * columns;
    shown_ = shownOf(all);
    const bool wasChosen = curItem >= 0;
    closedItemInfo();
    list_.refresh();
    const auto found = std::ranges::find(shown_, curItemID, &ItemStack::id);
    if (wasChosen && found != shown_.end()) openItemInfo(int(found - shown_.begin()));  // it follows its gem
}

void wargemItem::updateDataSetting() {
    updateData();
    showFilter();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void wargemItem::showFilter() {
    const bool isSet = gemCtrl().isHasFiler();
    filter_.setFrames(isSet ? buttonFrames::refuse : buttonFrames::doIt);
    filter_.setTitle(i18n(isSet ? "gem_btn_02" : "gem_btn_01"));
}

void wargemItem::filterTapped() {
    if (!gemCtrl().isHasFiler()) {
        VeskDOpenPanel("wargemSettingView");
        return;
    }
    gemCtrl().resetGemFilerType();
    updateDataSetting();
}

void wargemItem::fill(wargemItemSingle& cell, int index) {
    const bool isFilled = index < int(shown_.size());
    const ItemStack pile = isFilled ? shown_[size_t(index)] : ItemStack{};
    cell.initData(isFilled ? wargemItemSingle::Cell{pile, gemCtrl().canGemComposite(pile.id), gemCtrl().isGemNew(pile.id)}
                           : wargemItemSingle::Cell{});
    if (index == curItem) cell.btnItem.add(highlight_, 1);
    else if (highlight_->parent() == &cell.btnItem) highlight_->detach();
}

wargemItemSingle* wargemItem::cellOf(int index) const {
    const engine::Node* cell = list_.cell(index);
    return cell ? cell->attached<wargemItemSingle>() : nullptr;
}

// --- The chosen pile

void wargemItem::singleItemClick(int index) {
    const int before = curItem;
    closedItemInfo();
    if (index == before || index >= int(shown_.size())) return;
    curItemID = shown_[size_t(index)].id;
    openItemInfo(index);
}

void wargemItem::openItemInfo(int index) {
    constexpr float height = 215;
    curItem = index;
    info_.initData({.id = shown_[size_t(index)].id, .column = index % columns, .isComposite = !hole_, .hole = hole_});
    list_.setGap(index, height, &info_.node());
    list_.changed(index);
    const float foot = info_.node().position().y - info_.node().anchor().y * info_.node().size().h;
    if (foot < -list_.offset().y) list_.setOffset({0, -foot});
}

void wargemItem::closedItemInfo() {
    if (std::exchange(curItem, -1) < 0) return;
    highlight_->detach();
    list_.setGap(0, 0, nullptr);
}

void wargemItem::addItemUseEffect() {
    wargemItemSingle* cell = curItem >= 0 ? cellOf(curItem) : nullptr;
    if (!cell) return updateData();
    cell->addItemUseEffect();
    VeskDDelayCallOnce(
        id(), "updateData", [this] { updateData(); }, 0.5f);
}

engine::Node* wargemItem::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "gemSingle") return node().find(itemName);
    if (shown_.empty()) {
        gemParts::endGuide();
        return nullptr;
    }
    if (curItem < 0) singleItemClick(0);  // the guide asks in every frame
    return &info_.btnUse;
}
