#pragma once
#include "base/records/platform.h"
#include "ui/touchBaseView.h"

class GridScrollView;

/// Who helped with the chest, and when.
class faceTreasureHistory : public touchBaseView {
public:
    faceTreasureHistory();
    void open(const engine::Value& record) override;
    void initData(std::vector<FriendChest::Help> list);

private:
    std::vector<FriendChest::Help> helps_;
    engine::Node& pattern_ = child("Image_item");
    GridScrollView& list_;
};
