#include "screens/seasonalWar/atlantisRecordDetailPop.h"

#include "base/text/i18n.h"
#include "screens/seasonalWar/seasonRows.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(atlantisRecordDetailPop)

using engine::Text;

atlantisRecordDetailPop::atlantisRecordDetailPop() : touchBaseView("atlantisRecordDetailPop") {}

void atlantisRecordDetailPop::open(const engine::Value&) {
    Data example{.season = 2, .rankData = {.rank = 1, .kingdom = {.kid = 7}}};
    for (const int rank : {1, 2, 3})
        example.rankData.top3UserInfo.push_back({.rank = rank, .score = 90000 / rank, .uid = rank, .headid = rank, .nickName = "Sami"});
    initData(example);
}

void atlantisRecordDetailPop::initData(const Data& data) {
    box_.setTitleName(i18n("summoned_text_29", {{"num", data.season}}));
    child<Text>("Text_Title")
        .setText(i18n("atlantiswar_text_0243", {{"var", i18n("atlantiswar_text_003" + std::to_string(6 + data.rankData.rank))}}));
    std::vector<SeasonRank> players = data.rankData.top3UserInfo;
    for (SeasonRank& player : players) player.kingdom.kid = data.rankData.kingdom.kid;
    best_.initData(rankingRowsOf(players));
}
