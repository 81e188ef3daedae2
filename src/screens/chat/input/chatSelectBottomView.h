#pragma once
#include "ui/baseView.h"

class chatDelegate;
namespace engine {
class ScrollView;
}

/// Ready messages for those who have no time to write. A tap says one; a tap beside them closes the list.
class chatSelectBottomView : public baseView {
public:
    explicit chatSelectBottomView(engine::Body body = "chatSelectBottomView");
    void open(const engine::Value&) override { initData(); }
    void init(chatDelegate& delegate) { chatDelegate_ = &delegate; }
    /// Each time it is shown: from the first one on.
    void initData();
    void onOffsetUI(float duration, float offsetY);

private:
    void makeRows();
    void clickCell(int number);

    chatDelegate* chatDelegate_ = nullptr;
    bool isInit_ = false;
    engine::Node& frame_ = child("scrollBg");
    const engine::Vec2 home_ = frame_.position();
    engine::ScrollView& scroll_;
    engine::Node& template_ = child("singleItem");
};
