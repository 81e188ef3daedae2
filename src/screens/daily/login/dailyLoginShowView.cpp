#include "base/text/i18n.h"
#include "screens/daily/login/dailyRewardItem.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/listRows.h"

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
