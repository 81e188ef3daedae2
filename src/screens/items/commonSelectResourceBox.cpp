#include "screens/items/commonSelectResourceBox.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"
#include "ui/itemUse.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(commonSelectResourceBox)

commonSelectResourceBox::commonSelectResourceBox() : touchBaseView("commonSelectResourceBox") {
    useButton_.setTitle(i18n("common_text_314"));
    useButton_.onClick([this] { use(); });
}

/// The bag hands over the item as "id", other callers as "itemID".
void commonSelectResourceBox::open(const engine::Value& record) { initData(record.value("itemID", record.value("id", ItemId{722901}))); }

void commonSelectResourceBox::initData(ItemId itemID) {
    itemID_ = itemID;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(publicRead::getName(itemID));
    grid_.removeChildren();
    cells_.clear();
    const auto& contents = backpackltCtrl::getRandomGiftShowItems(itemID);
    const bool isMuch = contents.size() > 8;
    const int columns = isMuch ? 5 : 4;
    const float scale = isMuch ? 0.8f : 1.f;
    const engine::Vec2 cell = engine::Vec2(122, 118) * scale;
    for (int i = 0; i < std::ssize(contents); ++i) {
        const int line = i / columns, inLine = std::min(columns, int(contents.size()) - line * columns);
        auto& award = *cells_.emplace_back(engine::create<commonItemAward>());
        award.initData(contents[size_t(i)].id, contents[size_t(i)].count);
        award.setHandle([this, i](ItemId) { choose(i + 1); });
        award.node().setAnchor({0.5f, 0.5f});
        award.node().setScale(scale);
        award.node().setGrey(!itemLogic::getUselessReason(contents[size_t(i)].id).empty(), true);
        award.node().setPosition({cell.x * (float(i % columns) - float(inLine - 1) / 2), -cell.y * float(line)});
        grid_.add(cells_.back());
    }
    mark_.setScale(scale);
    const float needed = std::max(room_, cell.y * std::ceil(float(contents.size()) / float(columns)));
    stretchAt(grid_.position().y - 1, needed - std::exchange(room_, needed));
    choose(0);
}

void commonSelectResourceBox::choose(int place) {
    chosen_ = place;
    mark_.setVisible(place > 0);
    name_.setText(i18n("bag_text_chooseOne"));
    setUsable(useButton_, false);
    const int64_t held = VeskDGetCtrl<backpackCtrl>().getItemCount(itemID_);
    if (!place) return slider_.initData({.maxValue = double(held), .minValue = 1, .curValue = 1});
    const Reward& item = backpackltCtrl::getRandomGiftShowItems(itemID_)[size_t(place - 1)];
    mark_.setPosition(grid_.position() + cells_[size_t(place - 1)]->node().position());
    name_.setText(publicRead::getName(item.id));
    const int64_t most = std::min(held, itemLogic::getUsefulCount({item.id, item.count}));
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(std::min(slider_.getSliderCurValue(), most))});
    const std::string whyNot = itemLogic::getUselessReason(item.id);
    itemLogic::offer(useButton_, name_, whyNot, colours::cardMissing);
    engine::part(mark_, "Image_tick").setVisible(whyNot.empty());
}

void commonSelectResourceBox::use() {
    VeskDPlaySound();
    if (const int64_t count = slider_.getSliderCurValue(); count > 0)
        VeskDGetCtrl<backpackCtrl>().reqUseItem(itemID_, count, {.idx = chosen_});
    closePanel();
}
