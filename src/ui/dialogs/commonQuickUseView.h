#pragma once
#include "base/records/ids.h"
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

class commonItems;
class commonSlider;

/// Uses as many of one item as are needed now, or buys what is missing. One that is only needed, not used, closes it once there is enough.
class commonQuickUseView : public touchBaseView {
public:
    commonQuickUseView();
    void initData(ItemId itemID, int64_t needed);
    void open(const engine::Value& record) override;  // "itemID", "count"
    void onMessageListener() override;
    /// Whether there is anything to be done about that item.
    static bool offers(ItemId itemID);

private:
    void refresh();
    void use();
    void buy();
    ItemId item_ = 0;
    int64_t needed_ = 1;
    int64_t enough_ = 0;  // of them in the bag
    Asking using_;
    commonItems& picture_ = widget<commonItems>("CCS_commonItems_item");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& count_ = child<engine::Text>("Text_count");
    engine::Button& use_ = child<engine::Button>("Button_use");
    engine::Button& buy_ = child<engine::Button>("Button_buy");
};
