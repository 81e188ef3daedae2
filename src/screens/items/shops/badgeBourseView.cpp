#include "app/constdef/wholeDefineItem.h"
#include "app/game/commonView/namedShop.h"
#include "app/game/viewClass.h"

/// What war buildings and war research take.
class badgeBourseView : public namedShop {
public:
    badgeBourseView() : namedShop("badgeBourseView") {}
    void open(const engine::Value&) override { initData({gItemType::WAR_BADGE}); }
};

REGISTER_VIEW(badgeBourseView)
