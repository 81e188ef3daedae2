#pragma once
#include "ui/touchBaseView.h"

namespace engine {
class VirtualList;
}

/// What the ranks of one section earn each day.
class arenaPriceShowView : public touchBaseView {
public:
    arenaPriceShowView();
    void initData(int battleType, int blockID, int index);
    void open(const engine::Value& record) override;  // {battleType, blockID}

private:
    engine::VirtualList& list_;
    engine::Node& template_ = child("Node_single");
};
