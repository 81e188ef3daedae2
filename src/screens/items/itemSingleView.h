#pragma once
#include "base/records/items.h"
#include "engine/input/phase.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"
#include "ui/widgets/commonItemTips.h"

class commonItems;
class timerLabel;
namespace engine {
class ScrollView;
}

/// The square picture of one item in a grid. A tap is reported to its owner.
class itemSingleView : public baseView {
public:
    struct Cell {
        std::optional<BagItem> itemData;  // none: an empty place
        int itemPos = 0;                  // column from 0
        bool isWarframe = false;
    };
    explicit itemSingleView(engine::Body body = "itemSingleView");

    void initData(const Cell& cell);
    void initRechargeForRewardData(ItemId id, int64_t count);  // a reward; none when either is 0
    void setNewVisible(bool visible) { new_.setVisible(visible); }
    void setLimitedVisible(bool visible);
    void hidenNumLabel();
    void addItemUseEffect(bool isStop = false);
    void updateWearIcon();

    void setScroll(engine::ScrollView& list) { list_ = &list; }
    void setItemDelegate(engine::Fn<itemSingleView&> tapped) { tapped_ = std::move(tapped); }
    /// Hears every touch in place of all that the cell does itself.
    void setItemClickCallback(engine::Fn<engine::Button&, engine::Phase> heard) { heard_ = std::move(heard); }
    /// Held, it tells what it is, above a node that `sendParentToButton` named; taps mean nothing then.
    void setRechargeUse(bool on) { tells_ = on; }
    void setButtonTag(ItemId id) { told_ = id; }
    void sendParentToButton(engine::Node& parent) { tipParent_ = &parent; }

    Cell tableItem;
    engine::Button& btnItem = child<engine::Button>("Button_item");
    commonItems& item;

private:
    void touch(engine::Touch& touch, engine::Phase phase);
    void showTip(engine::Vec2 at);

    engine::Node& strip_ = child("Image_numBg");
    timerLabel& time_;
    engine::Node& new_ = child("Image_new");
    engine::Node& wear_ = child("Image_wear");
    engine::WeakRef<engine::ScrollView> list_;
    engine::WeakRef<engine::Node> tipParent_;
    engine::Ref<commonItemTips> tip_;
    engine::Ref<engine::Node> effect_;
    engine::Fn<itemSingleView&> tapped_;
    engine::Fn<engine::Button&, engine::Phase> heard_;
    bool tells_ = false, hears_ = false;
    ItemId told_ = 0;
};
