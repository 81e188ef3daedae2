#include "screens/league/pinnacle/alliancePBLPrizeView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(alliancePBLPrizeView)

using engine::Text;

alliancePBLPrizeView::alliancePBLPrizeView()
    : touchBaseView("alliancePBLPrizeView"),
      list_(child<engine::VirtualList>("ScrollView_list")),
      rows_(*this, list_, child("Node_clone"), child("Node_heading")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2078"));
    child<Text>("Text_points").setText(i18n("pyramid_text_115"));
    child<Text>("Text_prizes").setText(i18n("common_text_2078"));
    initTab();
}

void alliancePBLPrizeView::initTab() {
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab");
    tabs.setContentSize({546, 56});
    tabs.setNewStyle();
    const auto choose = [this](int tag, const std::string&) { OnBtnChangeClick(tag); };
    tabs.initView({.tabsetArray = {{.title = i18n("pyramid_btn_23"), .handle = choose},
                                   {.title = i18n("pyramid_btn_24"), .handle = choose},
                                   {.title = i18n("pyramid_btn_25"), .handle = choose}}});
}

void alliancePBLPrizeView::OnBtnChangeClick(int tag) {
    constexpr const char* words[] = {"common_text_2211", "pyramid_text_34", "pyramid_text_35"};
    child<Text>("Text_des").setText(i18n(words[tag - 1]));
    child("Node_headings").setVisible(tag == 1);
    list_.setSize({550, tag == 1 ? 555.f : 600.f});
    rows_.clear();
    if (tag == 1) rows_.add(allianceWarltCtrl::getAlliancewarPBLPointsRewards(), true);
    else rows_.addBattles(tag == 2 ? gSeasonType::REGULAR_SEASON : gSeasonType::PINNACLE_SEASON);
    rows_.show();
}
