// Names under which other screens ask for the shop of one kind of goods.
#include "app/common/text/i18n.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonView/vipBuyView.h"
#include "app/game/viewClass.h"
#include "engine/object/value.h"

class namedShop : public vipBuyView {
protected:
    explicit namedShop(std::string_view name) {
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + std::string(name)));
    }
};

/// What makes him a VIP, or a higher one.
class vipCenterView : public namedShop {
public:
    vipCenterView() : namedShop("vipCenterView") {}
};

/// What war buildings and war research take.
class badgeBourseView : public namedShop {
public:
    badgeBourseView() : namedShop("badgeBourseView") {}
    void open(const engine::Value&) override { initData({gItemType::WAR_BADGE}); }
};

/// An item that an upgrade lacks, and others of its kind.
class propBuyView : public namedShop {
public:
    propBuyView() : namedShop("propBuyView") {}
    void open(const engine::Value& record) override { initData({record.value("itemType", int64_t{gItemType::WAR_BADGE})}); }
};

REGISTER_VIEW(vipCenterView)
REGISTER_VIEW(badgeBourseView)
REGISTER_VIEW(propBuyView)
