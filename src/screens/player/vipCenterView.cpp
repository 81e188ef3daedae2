#include "app/game/commonView/namedShop.h"
#include "app/game/viewClass.h"

/// What makes him a VIP, or a higher one.
class vipCenterView : public namedShop {
public:
    vipCenterView() : namedShop("vipCenterView") {}
};

REGISTER_VIEW(vipCenterView)
