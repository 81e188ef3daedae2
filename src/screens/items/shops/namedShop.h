#pragma once
#include "base/text/i18n.h"
#include "screens/items/shops/vipBuyView.h"
#include "ui/widgets/commonPopBox.h"

/// The shop of one kind of goods, under a name by which other screens ask for it.
class namedShop : public vipBuyView {
protected:
    explicit namedShop(std::string_view name) {
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + std::string(name)));
    }
};
