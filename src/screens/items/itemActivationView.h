#pragma once
#include "base/records/items.h"
#include "screens/items/itemCompoundSingle.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// Uses an item that takes others with it, as a chest its key, and sells what is missing.
class itemActivationView : public touchBaseView {
public:
    itemActivationView();
    void initData(ItemId item);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
    void activate(engine::Button& pressed);

    ItemId item_ = 0;
    int64_t possible_ = 0;
    std::optional<ShopGood> offer_;  // a material that is missing and sold
    commonPopBox& box_;
    commonItems& picture_;
    MaterialRow materials_;
    engine::Button& one_ = child<engine::Button>("Button_compound");
    engine::Button& all_ = child<engine::Button>("Button_all");
    engine::Ref<engine::Node> effect_;
    Asking opening_;
};
