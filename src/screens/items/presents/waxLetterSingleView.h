#pragma once
#include "engine/time/clock.h"
#include "screens/items/itemSingleView.h"

/// An item among those that may be a present: a tap picks it, held it tells what it is. What can't be given is grey.
class waxLetterSingleView : public itemSingleView {
public:
    explicit waxLetterSingleView(engine::Body body = "itemSingleView");
    void onMessageListener() override;
    void setData(const Cell& record);
    void setItemDelegate(engine::Fn<waxLetterSingleView&> tapped) { tapped_ = std::move(tapped); }
    /// Gets the cell when it was held, and nothing when the finger leaves.
    void setItemPressOnBack(engine::Fn<waxLetterSingleView*> held) { held_ = std::move(held); }
    void setScroll(engine::ScrollView& list) { list_ = &list; }

private:
    void OnBtnItemClick(const engine::Node& button, engine::Phase phase);
    void disarm();

    bool moved_ = false, editBoxClosed_ = false;  // since the finger came down
    engine::TimerId holding_{};
    engine::WeakRef<engine::ScrollView> list_;
    engine::Fn<waxLetterSingleView&> tapped_;
    engine::Fn<waxLetterSingleView*> held_;
};
