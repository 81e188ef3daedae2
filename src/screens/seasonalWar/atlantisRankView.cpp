#include "screens/seasonalWar/atlantisRankView.h"

#include "base/text/i18n.h"
#include "screens/seasonalWar/atlantisRankNodes.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(atlantisRankView)

atlantisRankView::atlantisRankView()
    : basePanel("atlantisRankView"),
      lists_{&widget<atlantisKindomRankNode>("CCS_atlantisKindomRankNode"),
             &widget<atlantisPersonalRankNode>("CCS_atlantisPersonalRankNode"),
             &widget<atlantisTitleRankNode>("CCS_atlantisTitleRankNode")} {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_node");
    title.setTitle(i18n("common_text_851"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("atlantiswar_text_0266"), {.align = VeskDFLabelR(), .title = i18n("atlantiswar_text_0265")});
    });
    commonTabBtn::Tabs tabs{.defaultClick = 1};
    for (const char* name : {"common_text_479", "pyramid_btn_35", "lord_title_01"})
        tabs.tabsetArray.push_back({.title = i18n(name),
                                    .tag = int(tabs.tabsetArray.size()) + 1,
                                    .handle = [this](int tag, const std::string&) { selectTab(tag); },
                                    .fontSize = 24});
    widget<commonTabBtn>("Top_CCS_commonTabBtn").initView(tabs);
}

/// Whoever comes back to a list gets its next page.
void atlantisRankView::selectTab(int tag) {
    for (size_t i = 0; i < lists_.size(); ++i) lists_[i]->node().setVisible(int(i) + 1 == tag);
    lists_[size_t(tag) - 1]->requestMore();
}
