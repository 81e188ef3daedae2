#include "app/game/buildView/dailyLoginView/dailyRewardItem.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/commonAutoScrollList.h"
#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"

/// All days of the cycle.
class dailyLoginShowView : public touchBaseView {
public:
    dailyLoginShowView();
};

REGISTER_VIEW(dailyLoginShowView)

dailyLoginShowView::dailyLoginShowView() : touchBaseView("dailyLoginShowView") {
    constexpr engine::Size cellSize{90, 120};
    constexpr int daysInRow = 5;
    setBackGround(255 / 2.f);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("decrypt_text_03"));
    auto& list = child("ScrollView_days").attach<commonAutoScrollList>();
    list.setSingleCreate([] { return makeCell<dailyRewardItem>(); });
    list.updateScrollView(
        cellSize, dailyLoginRead::getLoginAward(),
        [this](engine::Node& cell, const dailyLoginRead::Day& day) { cell.attach<dailyRewardItem>().initData(day, &node()); },
        {.widthNum = daysInRow});
}
