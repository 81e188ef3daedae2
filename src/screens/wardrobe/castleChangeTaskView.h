#pragma once
#include "base/records/wardrobe.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// The stages of the castle collection, each with its reward.
class castleChangeTaskView : public touchBaseView {
public:
    castleChangeTaskView();
    void onMessageListener() override;

private:
    void initData();
    void fill(engine::Node& row, const CollectionTask& task);

    commonAutoScrollList& list_;
    engine::Node& single_ = child("Node_Single");
};
