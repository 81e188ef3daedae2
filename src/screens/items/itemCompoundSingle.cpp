/*
 * Shows what something is made of as a row of cells with held and needed counts, and works out how
 * often the materials suffice. MaterialRow::show builds a cell per stack, and its getMergeCount
 * keeps the smallest answer of the cells. Asking also rewrites their count texts, so a caller that
 * renews the number renews the display with it.
 */
#include "screens/items/itemCompoundSingle.h"

#include "base/constants/wholeDefineItem.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/itemTips.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"

REGISTER_VIEW(itemCompoundSingle)

itemCompoundSingle::itemCompoundSingle(engine::Body body) : baseView(std::move(body)), item_(widget<commonItems>("CCS_commonItems_item")) {
    engine::onHold(
        frame_, 0.2f, [this](engine::Touch&) { VeskDShowCommonTips(frame_, needed_.id); }, [] { VeskDCloseCommonTips(); });
    engine::setTouch(frame_, engine::Touch::Pass);
}

void itemCompoundSingle::initData(const ItemStack& needed) {
    needed_ = needed;
    item_.initData({needed.id});
    getMergeCount();
}

int64_t itemCompoundSingle::held() const {
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(needed_.id);
    const bool isFragment = backpackltCtrl::getResultType(needed_.id) == gItemEffectDef::MERGE_FRAGMENG;
    // Fragments count in full. For the rest getUseMax caps the count where it gives a value: 8
    // owned with a cap of 5 count as 5.
    return isFragment ? owned : std::min(owned, backpackltCtrl::getUseMax(needed_.id).value_or(owned));
}

int64_t itemCompoundSingle::getMergeCount() {
    const int64_t held = this->held();
    count_.setText(i18n("common_text_155", {{"member", held}, {"total", needed_.count}}));
    count_.setColour(held < needed_.count ? COLOR3::RED : COLOR3::WHITE);
    // Whole times count: 7 held for 3 needed give 2. The floor of 1 avoids a division by zero.
    return held / std::max<int64_t>(1, needed_.count);
}

void MaterialRow::show(const std::vector<ItemStack>& materials) {
    constexpr float apart = 123;
    list_.content().removeChildren();
    singles_.clear();
    // Two materials take 246, so in a list 600 wide the row starts at 177. A row wider than the
    // list starts at 0 and widens the content.
    const float width = apart * float(materials.size()), start = std::max(0.f, (list_.size().w - width) / 2);
    list_.setContentSize({std::max(width, list_.size().w), list_.size().h});
    for (const ItemStack& material : materials) {
        auto single = engine::create<itemCompoundSingle>();
        single->initData(material);
        list_.content().add(single);
        single->node().setAnchor({0.5f, 0.5f});
        // The cell is appended further down, so singles_.size() is still its own index. In the
        // example above, cell 0 hands over 600 - 177 - 61.5 = 361.5.
        single->node().setPosition(
            {VeskDFPosX(list_.contentSize().w - start - apart * (float(singles_.size()) + 0.5f), list_.contentSize().w),
             list_.size().h / 2});
        singles_.push_back(single);
    }
}

int64_t MaterialRow::getMergeCount() {
    // The largest value lets the first cell set the minimum; without cells it would promise
    // endless merges, hence 0.
    int64_t least = singles_.empty() ? 0 : std::numeric_limits<int64_t>::max();
    for (const auto& single : singles_) least = std::min(least, single->getMergeCount());
    return least;
}
