/*
 * Shows how many prosperity gifts wait and collects them with one request. The count is read
 * afresh on each change of prosperity, and both the button and the press handler go by it. After
 * the request the pop-up closes at once and leaves a loading cover behind until the answer comes.
 */
#include "screens/alliance/science/allianceProsperityRewardPopView.h"

#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "state/alliance/science/allianceScience.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceProsperityRewardPopView)

allianceProsperityRewardPopView::allianceProsperityRewardPopView()
    : touchBaseView("allianceProsperityRewardPopView"), reward_(widget<commonItemAward>("CCS_commonItemAward_item")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2078"));
    child<engine::Text>("Text_tips1").setText(i18n("alliance_prosperity_text_06", {{"num", prosperityOfAGift}}));
    child<engine::Text>("Text_tips2").setText(i18n("alliance_prosperity_text_07"));
    reward_.setOwnView(node());
    receive_.setTitle(i18n("common_text_1146"));
    VeskDAutoSizeButtonTextByContent(receive_);
    onPress(receive_, [this] { btnReceiveCallback(); });
    initData();
}

void allianceProsperityRewardPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CHANGE>(this, [this](auto&) { initData(); });
}

void allianceProsperityRewardPopView::initData() {
    rewardsCount_ = VeskDGetCtrl<allianceScience>().getProsperityRewardsCount();
    reward_.initData(prosperityGift, rewardsCount_);
    // With no gifts the button is switched off and the text of the item turns red. The colour is
    // set after the item has been filled, so that filling cannot replace it.
    if (rewardsCount_ > 0) return;
    setUsable(receive_, false);
    reward_.setTextColor(COLOR3::RED);
}

void allianceProsperityRewardPopView::btnReceiveCallback() {
    if (rewardsCount_ <= 0) return;
    commonLoading& waiting = VeskDShowLoading();  // outlives this pop-up, and hears the answer itself
    // The listener belongs to the cover, since one tied to this view would go with it when the
    // panel closes. It is added before the request so that no answer can be missed.
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CHANGE>(&waiting, [&waiting](auto&) { waiting.node().remove(); });
    VeskDGetCtrl<allianceScience>().reqReceiveProsperityReward();
    closePanel();
}
