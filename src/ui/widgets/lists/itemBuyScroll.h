#pragma once
#include "base/records/ids.h"
#include "engine/list/virtualList.h"
#include "ui/baseView.h"

class commonAutoScrollList;

/// Makes a screen's list one of items that help there: those he owns to use, the others to buy. Items that nobody can get aren't shown.
class itemBuyScroll : public baseView {
public:
    /// A bar, and what was tapped on it.
    struct Control {
        bool buy = false, use = false;
        int64_t needGold = 0;  // for one
        ItemId itemID = 0;
        int64_t itemCount = 0;  // owned
    };
    struct Param {
        std::vector<ItemId> itemList;
        engine::Fn<Control> itemCallBack;
        std::string itemStyle = "commonItemUseBar_01";  // the bars' layout
        engine::Size itemSize{620, 170};
    };
    explicit itemBuyScroll(engine::Body body = engine::Body(engine::create<engine::VirtualList>()));
    void initData(Param param);
    const std::vector<Control>& getSingleToShow() const { return bars_; }

private:
    void fill(engine::Node& bar, const Control& control) const;

    commonAutoScrollList& list_;
    Param param_;
    std::vector<Control> bars_;
};
