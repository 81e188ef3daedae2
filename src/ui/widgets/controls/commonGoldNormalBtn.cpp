#include "ui/widgets/controls/commonGoldNormalBtn.h"

#include "base/text/i18n.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/labels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonGoldNormalBtn)

static constexpr commonGoldBtn::Form form{.layout = "commonGoldNormalBtn",
                                          .button = "Button_normal",
                                          .skin = "normal",
                                          .rowBelowTop = 22,
                                          .badge = {95, 25},
                                          .icon = "icon_small_gold.png",
                                          .price = commonGoldNormalBtn::priceColour};
commonGoldNormalBtn::commonGoldNormalBtn(engine::Body body) : commonGoldBtn(std::move(body), form) {}

void commonGoldNormalBtn::showOwn(const Param& param) {
    const int64_t have = VeskDGetCtrl<backpackCtrl>().getItemCount(param.id);
    isEnough_ = have >= param.gold;
    if (param.checkColor) showPayable(gold_, isEnough_, valueColour_);
    icon_.setFrame(itemDesRead::getIcon(param.id));
    setGoldText(param.gold);
    if (param.have) showAmount(i18n("common_text_155", {{"member", have}, {"total", param.gold}}));
}
