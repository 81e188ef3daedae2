/*
 * Lists the kingdoms by points after a battle and leads on to the further results. open() takes
 * the last result and initData() keeps it, because onExitPanel() needs it again to decide which
 * view follows.
 */
#include "screens/seasonalWar/atlantisKingdomResultView.h"

#include "base/text/i18n.h"
#include "screens/seasonalBattle/points/atlantisBattlePointRankSingle.h"
#include "screens/seasonalWar/atlantisPersonResultView.h"
#include "screens/seasonalWar/atlantisResultView.h"
#include "screens/seasonalWar/battleResults.h"
#include "screens/seasonalWar/followingPopup.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/nodes/animations.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(atlantisKingdomResultView)

using engine::Text;

atlantisKingdomResultView::atlantisKingdomResultView() : touchBaseView("atlantisKingdomResultView") {
    commonPromptTip::holdNews(node());
    child<Text>("Text_title").setText(i18n("atlantiswar_text_0176"));
    VeskDCreatAnimation("atlantisKingdomResultView", *layoutRoot());
}

void atlantisKingdomResultView::open(const engine::Value&) { initData(lastResult()); }

void atlantisKingdomResultView::initData(BattleResult result) {
    constexpr engine::Size row{640, 120};
    result_ = std::move(result);
    // A result without a kingdom ranking falls back on the one the battle's controller holds.
    const auto kingdoms = result_.campRank.empty() ? VeskDGetCtrl<atlantisWarCtrl>().getKindomPointRank() : result_.campRank;
    child("ScrollView_kingdoms").attach<commonAutoScrollList>().updateScrollView<atlantisBattlePointRankSingle>(row, kingdoms);
}

// A screen 850 high shows the content at 0.9, and from 900 on at full size.
void atlantisKingdomResultView::fitToScreen() {
    constexpr float low = 900, lowScale = 0.9f;
    child("Node_content").setScale(engine::screenSize().h < low ? lowScale : 1);
}

void atlantisKingdomResultView::onExitPanel() {
    // A top player or any title leads to the general result, which receives the whole record.
    // Otherwise personal data alone opens the player's own result, and with none of these nothing
    // follows.
    if (result_.topScorePlayer || !result_.titles.empty()) openAfterwards<atlantisResultView>(result_);
    else if (result_.personalData) openAfterwards<atlantisPersonResultView>(*result_.personalData);
}
