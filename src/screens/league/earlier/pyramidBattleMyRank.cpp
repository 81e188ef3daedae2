#include "screens/league/earlier/pyramidBattleMyRank.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/ctGridScroll.h"

REGISTER_VIEW(pyramidBattleMyRank)

pyramidBattleMyRank::pyramidBattleMyRank()
    : seasonRanking("pyramidBattleMyRank", {.title = "common_text_3413",
                                            .titleBar = "Top_CCS_commonFramTitle_myRank",
                                            .list = "Top_Size_ScrollView_myRank",
                                            .tag = "PyramidBattleMyRank",
                                            .kingdomKey = "common_text_342"}) {
    child<engine::Text>("Text_tip").setText(i18n("common_text_3415", {{"num", PYRAMIDBATTLE_MAX_SHOW}}));
    child<engine::Image>("Image_bg").setTiled(true);
    child("Node_myInfo").setVisible(false);
    child("Text_noInfo").setVisible(false);
    onPress(child<engine::Button>("Button_jump"), [this] { jump(); });
    VeskDAskForPage(node(), [] { VeskDGetCtrl<pyramidWarCtrl>().regularSeasonGetRankReq(gRegularSeasonRankReqType::SELF_KINGDOM); });
}

void pyramidBattleMyRank::onMessageListener() {
    seasonRanking::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MYKINGDOMRANKINFOBACK>(this, [this](auto& answer) {
        myRank_ = answer.info.myRank;
        myListData_ = answer.info.rankData;
        showOwn(answer.info.myInfo);
        showList();
    });
}

void pyramidBattleMyRank::showOwn(const std::optional<LeagueAlliance>& own) {
    const bool isMember = VeskDGetCtrl<allianceMgr>().hasJoinAlliance(), isRanked = isMember && myRank_ > 0;
    engine::Node& card = child("Node_myInfo");
    auto& none = child<engine::Text>("Text_noInfo");
    card.setVisible(isRanked);
    none.setVisible(!isRanked);
    none.setText(i18n(isMember ? "common_text_827" : "common_text_826"));
    if (isRanked && own) fill(card, *own, true);
}

void pyramidBattleMyRank::jump() {
    if (myRank_ > PYRAMIDBATTLE_MAX_SHOW) return VeskDShowMsgTip(i18n("common_text_3419", {{"num", PYRAMIDBATTLE_MAX_SHOW}}));
    list_.ctJumpToByRule<LeagueAlliance>([this](const LeagueAlliance& alliance) { return alliance.rank == myRank_; });
}
