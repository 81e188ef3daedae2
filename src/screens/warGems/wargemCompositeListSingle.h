#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A level of the gem's family in the merge screen: how many there are, and how many a merge takes.
class wargemCompositeListSingle : public baseView {
public:
    explicit wargemCompositeListSingle(engine::Body body = "wargemCompositeListSingle");
    void initData(ItemId gem, int index, bool lock);
    void updateView(bool lock);
    void setLightShow(bool show) { light_.setVisible(show); }
    void setClickCallBack(engine::Fn<ItemId, int> handle) { handle_ = std::move(handle); }

private:
    void tapped();

    ItemId tid = 0;
    int index = 1;
    bool lock_ = false;
    engine::Fn<ItemId, int> handle_;
    engine::Node &lockNode_ = child("Node_lock"), &item_ = child("Node_item"), &light_ = child("Image_light");
    engine::Text& number_ = child<engine::Text>("Text_num");
};
