#include "base/constants/wholeDefineItem.h"
#include "engine/object/value.h"
#include "screens/items/shops/namedShop.h"
#include "state/items/backpackCtrl.h"
#include "ui/viewClass.h"

/// An item that an upgrade lacks, and others of its kind. It closes once there is enough.
class propBuyView : public namedShop {
public:
    propBuyView() : namedShop("propBuyView") {}
    void open(const engine::Value& record) override {
        item_ = record.value("itemID", ItemId{0}), enough_ = record.value("needCount", int64_t{0});
        initData({record.value("itemType", int64_t{gItemType::WAR_BADGE})});
    }

private:
    void bagChanged() override {
        namedShop::bagChanged();
        if (enough_ > 0 && VeskDGetCtrl<backpackCtrl>().getItemCount(item_) >= enough_) closePanel();
    }
    ItemId item_ = 0;
    int64_t enough_ = 0;  // none: he only looks
};

REGISTER_VIEW(propBuyView)
