#include "screens/league/earlier/pyramidBattleSearch.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(pyramidBattleSearch)

pyramidBattleSearch::pyramidBattleSearch()
    : seasonRanking("pyramidBattleSearch", {.title = "common_text_166",
                                            .titleBar = "Top_CCS_commonFramTitle_pyramidSearch",
                                            .list = "Top_Size_ScrollView_search",
                                            .tag = "PyramidBattleSearch",
                                            .kingdomKey = "common_text_971",
                                            .rowHeight = 130,
                                            .marksOwn = false}) {
    child<engine::EditBox>("TextField_search").setPlaceholder(i18n("common_text_3419", {{"num", PYRAMIDBATTLE_MAX_SHOW}}));
    child<engine::Image>("Size_Image_bg").setTiled(true);
    auto& search = child<engine::Button>("Button_search");
    search.setTitle(i18n("common_text_166"));
    onPress(search, [this] { btnSearchClick(); });
    defaultReq4Info();
}

void pyramidBattleSearch::onMessageListener() {
    seasonRanking::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK>(this, [this](auto& answer) { initData(answer.info); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOBACK>(this, [this](auto& answer) {
        initData(answer.info);
        if (myListData_.empty()) VeskDShowMsgTip(i18n("common_text_1061"));
    });
}

void pyramidBattleSearch::defaultReq4Info() {
    constexpr int shownFirst = 50;
    VeskDAskForPage(node(), [] {
        VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetRankReq(gRegularSeasonRankReqType::RANGE, {.startrank = 1, .endrank = shownFirst},
                                                               std::string(rangeTag));
    });
}

/// Without a name it leads back from those that were found to the first ranks.
void pyramidBattleSearch::btnSearchClick() {
    constexpr std::string_view blanks = " \t\r\n";
    auto& field = child<engine::EditBox>("TextField_search");
    std::string text = field.text();
    text.erase(0, text.find_first_not_of(blanks));
    text.erase(text.find_last_not_of(blanks) + 1);
    if (text.empty() && std::exchange(hasSearched_, false)) return defaultReq4Info();
    if (text.size() < SEARCH_MIN_LEN) return VeskDShowMsgTip(i18n("common_text_962"));
    hasSearched_ = true;
    VeskDShowLoading(&node());
    VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetRankReq(gRegularSeasonRankReqType::SEARCH, {.keyname = text});
    field.setText("");
}

void pyramidBattleSearch::initData(const LeagueRanking& found) {
    VeskDCloseLoading(&node());
    myListData_ = found.rankData;
    showList();
}
