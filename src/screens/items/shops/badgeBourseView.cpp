#include "base/constants/wholeDefineItem.h"
#include "screens/items/shops/namedShop.h"
#include "ui/viewClass.h"

/// What war buildings and war research take.
class badgeBourseView : public namedShop {
public:
    badgeBourseView() : namedShop("badgeBourseView") {}
    void open(const engine::Value&) override { initData({gItemType::WAR_BADGE}); }
};

REGISTER_VIEW(badgeBourseView)
