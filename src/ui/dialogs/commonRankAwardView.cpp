#include "ui/dialogs/commonRankAwardView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonRankAwardSingle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(commonRankAwardView)

commonRankAwardView::commonRankAwardView() : touchBaseView("commonRankAwardView") { setTitle(i18n("common_text_2194")); }

void commonRankAwardView::open(const engine::Value&) {
    initData({{1, 1, {{gIDDef::GOLD, 500}}}, {2, 2, {{gIDDef::GOLD, 300}}}, {3, 10, {{gIDDef::GOLD, 100}}}});
}

void commonRankAwardView::setTitle(std::string_view title) { widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(title); }

void commonRankAwardView::initData(std::vector<RankAward> awards, const RankAwardLook& look) {
    auto& list = child("ScrollView_list").attach<commonAutoScrollList>();
    list.setSingleCreate([name = rowClass_] { return engine::Ref<engine::Node>(&VeskDCreatePanel(name)->node()); });
    fitList(list.node(), look.singleSize.h * float(awards.size()));
    list.updateScrollView(look.singleSize, std::move(awards),
                          [](engine::Node& row, const RankAward& award) { row.attach<commonRankAwardSingle>().initData(award); });
}
