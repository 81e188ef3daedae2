#pragma once
#include "screens/items/itemCompoundSingle.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// Merges fragments into the item that they are parts of.
class itemCompoundView : public touchBaseView {
public:
    itemCompoundView();
    void initData(ItemId material);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
    void merge(bool all);

    ItemId material_ = 0, result_ = 0;
    int64_t possible_ = 0;  // with what the player has
    commonPopBox& box_;
    commonItems& picture_;
    MaterialRow materials_;
    engine::Ref<engine::Node> effect_;
    Asking merging_;
};
