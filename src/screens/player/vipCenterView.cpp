#include "screens/items/shops/namedShop.h"
#include "ui/viewClass.h"

/// What makes him a VIP, or a higher one.
class vipCenterView : public namedShop {
public:
    vipCenterView() : namedShop("vipCenterView") {}
};

REGISTER_VIEW(vipCenterView)
