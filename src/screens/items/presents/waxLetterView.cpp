#include "screens/items/presents/waxLetterView.h"

#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"
#include "screens/items/presents/waxLetterSingleView.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/presents.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(waxLetterView)

namespace {
constexpr int columns = 4;
constexpr float letterSide = 124, shown = 0.8f;

/// Sparks run round it.
engine::Ref<engine::Node> pickFrame() {
    constexpr float side = 104, inset = 12, middle = side / 2;
    const auto frame = engine::create<engine::Image>();
    frame->name = "frame_pick";
    frame->setFrame("frame_sheer_yellow_04.png");
    frame->setSize({side, side});
    frame->setAnchor({0, 1});
    frame->setScale(1.2f);
    constexpr std::string_view spark = "et_zengsong_button_02.plist";
    engine::Node& sparks = frame->add(VeskDCreateEffectNode({{.plist = spark, .pos = {-middle + inset, 0}},
                                                             {.plist = spark, .pos = {middle - inset, 0}},
                                                             {.plist = spark, .pos = {0, middle - inset}, .rotate = 90},
                                                             {.plist = spark, .pos = {0, -middle + inset}, .rotate = 90},
                                                             {.plist = "et_zengsong_button_06.plist"}}));
    sparks.setPosition({middle - 1, middle - 1});
    sparks.setScale(1.2f);
    frame->setVisible(false);
    engine::setOverlaps(*frame);
    return frame;
}
}  // namespace

waxLetterView::waxLetterView()
    : touchBaseView("waxLetterView"),
      maxCount_(VeskDGetCtrl<backpackCtrl>().getItemCount(presents::waxLetter)),
      slider_(widget<commonSlider>("CCS_commonSlider_slider")),
      highlight_(pickFrame()),
      tip_(engine::create<commonItemTips>()) {
    setUsable(use_, false);
    use_.onClick([this] { btnClickCallBack(); });
    slider_.initData({.openEditBox = true});

    list_.setColumns(columns);
    list_.setSource({.count = [this] { return int(items_.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{letterSide, letterSide};
                         },
                     .make = [this](int) { return makeCell(); },
                     .fill =
                         [this](engine::Node& place, int index) {
                             place.children().front()->attached<waxLetterSingleView>()->setData(
                                 {.itemData = items_[size_t(index)], .itemPos = index});
                         }});
    list_.content().add(highlight_, 2);
    list_.content().add(tip_, 3);
    tip_->node().setScale(shown);
    tip_->node().setVisible(false);
}

void waxLetterView::open(const engine::Value& record) {
    Counts others;
    for (const engine::Value& each : record["others"].items()) others[each.value("id", ItemId{0})] = each.value("count", int64_t{0});
    initData(record.value("index", 1), record.value("totalCount", int64_t{0}), others);
}

void waxLetterView::initData(int index, int64_t totalCount, const Counts& itemNumInfo) {
    index_ = index;
    maxCount_ -= totalCount;
    updateData(itemNumInfo);
    list_.refresh(engine::ScrollView::Hold::Start);
}

/// First what may be given, the newest of it in front, as far as it doesn't lie in another place yet.
void waxLetterView::updateData(const Counts& itemNumInfo) {
    std::vector<std::optional<BagItem>> others;
    items_.clear();
    const Backpack bag = VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS);
    for (BagItem item : bag.getList()) {
        if (!backpackltCtrl::canGive(item.id)) {
            others.push_back(item);
            continue;
        }
        const auto taken = itemNumInfo.find(item.id);
        if (taken != itemNumInfo.end()) item.count -= taken->second;
        if (item.count > 0) items_.push_back(item);
    }
    std::ranges::reverse(items_);
    items_.insert(items_.end(), others.begin(), others.end());
    while (items_.size() % columns) items_.push_back({});
}

engine::Ref<engine::Node> waxLetterView::makeCell() {
    const auto place = engine::create<engine::Node>();
    place->setSize({letterSide, letterSide});
    const auto cell = engine::create<waxLetterSingleView>();
    cell->setScroll(list_);
    cell->setItemDelegate([this](waxLetterSingleView& tapped) { singleItemClick(tapped); });
    cell->setItemPressOnBack([this](waxLetterSingleView* held) { singleItemPress(held); });
    cell->node().setScale(shown);
    place->add(cell);
    return place;
}

void waxLetterView::singleItemClick(const waxLetterSingleView& cell) {
    const auto& item = cell.tableItem.itemData;
    if (!item) return;
    if (!backpackltCtrl::canGive(item->id)) return refuse(item->id);
    if (maxCount_ < 1)
        return VeskDShowMsgTip(i18n("common_text_1806", {{"item", itemDesRead::getName(presents::waxLetter)}}),
                               itemDesRead::getIcon(presents::waxLetter));
    if (curItemData_ && curItemData_->id == item->id) return;
    curItemData_ = item;
    showPick(cell.tableItem.itemPos);
    setUsable(use_, true);
    slider_.initData({.maxValue = double(std::min({item->count, maxCount_, int64_t(presents::MAX_NUM)})),
                      .minValue = 1,
                      .curValue = 1,
                      .openEditBox = true});
}

/// Never, or not before his castle is higher.
void waxLetterView::refuse(ItemId id) const {
    const std::string icon = itemDesRead::getIcon(id);
    if (backpackltCtrl::getPresentedType(id) != 1) return VeskDShowMsgTip(i18n("notice_0105"), icon);
    VeskDShowMsgTip(i18n("present_text_01", {{"lv", buildLogic::getBuildLvStr(backpackltCtrl::getPresentLv(id))}}), icon);
}

void waxLetterView::showPick(int place) {
    const engine::Node* cell = list_.cell(place);
    highlight_->setVisible(cell != nullptr);
    if (cell) highlight_->setPosition(cell->position() + engine::Vec2{0, letterSide});
}

/// Beside the cell, on the side that has room.
void waxLetterView::singleItemPress(const waxLetterSingleView* cell) {
    tip_->node().setVisible(false);
    if (!cell || !cell->tableItem.itemData || !tip_->initData(cell->tableItem.itemData->id)) return;
    constexpr float gap = 5;
    const float width = tip_->getBgSize().w * shown;
    const engine::Vec2 corner = cell->node().parent()->position() + engine::Vec2{0, letterSide};
    const float right = corner.x > letterSide ? corner.x - gap : corner.x + letterSide + gap + width;
    const float lowest = tip_->getBgSize().h * shown - list_.offset().y;  // so that none of it is cut off
    tip_->node().setPosition({right - (VeskDFIsRA() ? 0 : width), std::max(corner.y, lowest)});
    tip_->node().setVisible(true);
}

void waxLetterView::btnClickCallBack() {
    VeskDPlaySound();
    const int64_t count = slider_.getSliderCurValue();
    if (curItemData_ && count > 0) VeskDSendMessage(MESSAGE_MAIL_UI_GIVE_PRESENT_ITEM_SELECTED{index_, curItemData_->id, count});
    closePanel();
}
