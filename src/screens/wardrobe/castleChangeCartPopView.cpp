/*
 * Shows the cart as a pop-up around a castleChangeCartList, which looks after the entries and
 * prices. This panel adds a box that ticks or clears the rows together, the player's gold and a
 * button to the recharge panel. After a refill the list calls back, and the box is ticked again to
 * match it.
 */
#include "screens/wardrobe/castleChangeCartPopView.h"

#include "base/constants/rechargeDef.h"
#include "base/records/player.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/wardrobe/castleChangeCartList.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(castleChangeCartPopView)

castleChangeCartPopView::castleChangeCartPopView()
    : touchBaseView("castleChangeCartPopView"), list_(child("ScrollView_castle").attach<castleChangeCartList>()) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2750"));
    child<engine::Text>("label_checkall").setText(i18n("common_text_404"));
    child<engine::Text>("text_gold_tip").setText(i18n("palace_text_19"));
    all_.onChange([this](bool ticked) {
        VeskDPlaySound();
        list_.chooseAll(ticked);
    });
    onPress(child<engine::Button>("btn_gold"), [] {
        VeskDOpenPanel("rechargeView");
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD07);
    });
    constexpr engine::Size row{540, 120};
    // init fills the list at once, so this callback first runs inside the constructor. Three rows
    // ask fitList for a height of 360.
    list_.init(row, widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_buy"), [this, row](int rows) {
        all_.setChecked(true);
        fitList(list_.node(), row.h * float(rows));
    });
    showGold();
}

void castleChangeCartPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { showGold(); });
}

void castleChangeCartPopView::showGold() {
    gold_.setText(formatnumberthousands(VeskDGetGold()));
    // Lined up again after the text is set, because the width of the number changes with the
    // amount.
    engine::Node* line[] = {&child("text_gold_tip"), &child("icon_gold"), &gold_, &child("icon_add")};
    VeskDAlignNodeArrayOnCenterX(270, line, VeskDFIsRA(), 5);
}
