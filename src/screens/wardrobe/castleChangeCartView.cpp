/*
 * Shows the cart as a whole screen with a title, a gold bar and a castleChangeCartList, which does
 * the rest. It passes no refill handler, since it has no box for ticking everything that would
 * have to follow.
 */
#include "screens/wardrobe/castleChangeCartView.h"

#include "base/text/i18n.h"
#include "screens/wardrobe/castleChangeCartList.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(castleChangeCartView)

castleChangeCartView::castleChangeCartView() : basePanel("castleChangeCartView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_cart").setTitle(i18n("common_text_2750"));
    widget<commonGoldTop>("CCS_commonGoldTop_gold");
    auto& list = child("Top_Size_ScrollView_castle").attach<castleChangeCartList>();
    list.init({640, 140}, widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_buy"));
}
