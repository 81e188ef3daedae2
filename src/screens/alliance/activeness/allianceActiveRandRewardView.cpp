#include "screens/alliance/activeness/allianceActiveRandRewardView.h"

#include "base/text/i18n.h"
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceActiveRankRewardSingle)
REGISTER_VIEW(allianceActiveRandRewardView)

namespace shares = allianceActiveltCtrl::shares;

allianceActiveRandRewardView::allianceActiveRandRewardView() : touchBaseView("allianceActiveRandRewardView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_title_09"));
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab");
    tabs.setContentSize({534, 56});
    tabs.setNewStyle();
    const auto chosen = [this](int tag, const std::string&) { clickTab(tag); };
    tabs.initView(
        {.tabsetArray = {{i18n("alliance_title_10"), shares::member, chosen}, {i18n("alliance_title_11"), shares::leader, chosen}}});
}

void allianceActiveRandRewardView::clickTab(int tag) {
    child<engine::Text>("Text_tip").setText(i18n(tag == shares::member ? "alliance_text_42" : "alliance_text_40"));
    auto& list = child("ScrollView_item").attach<commonAutoScrollList>();
    constexpr engine::Size row{536, 80};
    std::vector<RankAward> awards = allianceActiveltCtrl::getRankRewardInfo(tag);
    fitList(list.node(), row.h * float(awards.size()));
    list.updateScrollView<commonRankAwardSingle>(row, std::move(awards));
}
