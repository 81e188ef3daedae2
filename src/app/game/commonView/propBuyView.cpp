#include "app/constdef/wholeDefineItem.h"
#include "app/game/commonView/namedShop.h"
#include "app/game/viewClass.h"
#include "engine/object/value.h"

/// An item that an upgrade lacks, and others of its kind.
class propBuyView : public namedShop {
public:
    propBuyView() : namedShop("propBuyView") {}
    void open(const engine::Value& record) override { initData({record.value("itemType", int64_t{gItemType::WAR_BADGE})}); }
};

REGISTER_VIEW(propBuyView)
