#include "screens/alliance/activeness/allianceActiveLevelView.h"
#include "screens/alliance/activeness/levelBar.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonRewardRow.h"

REGISTER_VIEW(allianceActiveLevelView)
REGISTER_VIEW(allianceActiveLevelSingle)

using engine::Text;

allianceActiveLevelView::allianceActiveLevelView() : touchBaseView("allianceActiveLevelView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_text_23"));
    child<Text>("Text_tip").setText(i18n("alliance_text_24"));
    showActiveLevel(child<Text>("Font_level"), child<engine::ProgressBar>("LoadingBar_bar"), child<Text>("Text_percent"));
    child("ScrollView_list")
        .attach<commonAutoScrollList>()
        .updateScrollView<allianceActiveLevelSingle>({520, 120}, allianceActiveltCtrl::getActiveLvInfo());
}

allianceActiveLevelSingle::allianceActiveLevelSingle(engine::Body body) : baseView(std::move(body)) {}

void allianceActiveLevelSingle::initData(const allianceActiveltCtrl::Level& level) {
    child<Text>("Font_level").setText(std::to_string(level.index));
    child<Text>("Text_des").setText(i18n("alliance_text_26", {{"num", level.activeNum.front()}}));
    child("Image_reached").setVisible(level.activeNum.front() <= VeskDGetCtrl<allianceActiveCtrl>().getActivePoint());
    widget<commonRewardRow>("CCS_commonRewardRow_items").initData(level.reward);
}
