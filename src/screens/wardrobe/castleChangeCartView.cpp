#include "app/game/buildView/castleView/castleChangeCartView.h"

#include "app/game/buildView/castleView/castleChangeCartList.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/commonUIWidget/commonGoldTop.h"
#include "app/game/commonUIWidget/controls/commonGoldNormalBtn.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"

REGISTER_VIEW(castleChangeCartView)

castleChangeCartView::castleChangeCartView() : basePanel("castleChangeCartView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_cart").setTitle(i18n("common_text_2750"));
    child("Top_Size_ScrollView_castle")
        .attach<castleChangeCartList>()
        .init({640, 140}, widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_buy"), [this] { return own_.getGold(); });
}
