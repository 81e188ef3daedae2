/*
 * Shows the alliance's prosperity and popularity, with ways to the gifts, the bonuses and the
 * donations. initWidget sets up what stays the same, and initData fills in the figures, of which
 * refreshProsperity and refreshPopularity can also be renewed alone by their own messages. The
 * other panels are opened by name and report back through messages, among them the one that starts
 * the effect of a full bar.
 */
#include "screens/alliance/science/allianceProsperityView.h"

#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/animation/animation.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/science/allianceScience.h"
#include "state/constantRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(allianceProsperityView)

allianceProsperityView::allianceProsperityView()
    : basePanel("allianceProsperityView"), tabs_(widget<commonTabBtn>("Top_CCS_commonTabBtn_btns")) {
    initWidget();
    initData();
}

void allianceProsperityView::initWidget() {
    VeskDCreatAnimation("allianceProsperityView", *layoutRoot());
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_191"));
    child<engine::Text>("Text_reward").setText(i18n("common_text_2078"));
    child<engine::Text>("Text_bonus").setText(i18n("common_text_473"));
    child<engine::Text>("Text_prosperity").setText(i18n("alliance_prosperity_text_12"));
    child<engine::Text>("Text_tips")
        .setText(i18n("alliance_prosperity_text_18", {{"num", constantRead::getConstValue("ADD_PROSPERITY_EVERY_TIME", 10)}}));
    donate_.setTitle(i18n("common_text_284"));
    VeskDAutoSizeButtonTextByContent(donate_);

    onPress(child<engine::Button>("Button_question"),
            [] { VeskDShowHelpMsgTip(i18n("alliance_prosperity_text_13"), {.align = VeskDFLabelR()}); });
    onPress(child<engine::Button>("Button_reward"), [] { VeskDOpenPanel("allianceProsperityRewardPopView"); });
    onPress(child<engine::Button>("Button_bonus"), [] { VeskDOpenPanel("allianceProsperityBonusPopView"); });
    onPress(donate_, [] { VeskDOpenPanel("allianceProsperityDonateView"); });

    const auto chosen = [this](int tag, const std::string&) {
        // Tag 2 is this very panel, so choosing it does nothing, also if the tabs report their
        // default choice while being set up.
        if (tag != 1) return;
        // The panels are cleared away before the science view opens, so that it is not removed
        // along with them.
        VeskDRemoveAllAfterPanelFromManager(this);
        VeskDOpenPanel("allianceScienceView");
    };
    tabs_.initView({.defaultClick = 2,
                    .tabsetArray = {{i18n("alliance_prosperity_text_23"), 1, chosen}, {i18n("alliance_prosperity_text_12"), 2, chosen}}});

    const auto banner = engine::Figure::load("spine/chebingcuihui");
    banner->play("animation", true);
    child("Node_flag").add(banner);
}

void allianceProsperityView::onMessageListener() {
    // Honour and the alliance's points can change with these two messages, so everything is filled
    // in anew; the ones below touch a single part.
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_REFRESH, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { initData(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CHANGE>(this, [this](auto&) { refreshProsperity(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_POPULARITY_CHANGE>(this, [this](auto&) { refreshPopularity(); });
    // allianceProsperityDonateView sends this when it closes after the bar has begun again.
    VeskDAddMessage<MESSAGE_ALLIANCE_POPULARITY_FULL>(this, [this](auto&) { showFullEffect(); });
}

/// It was drawn for a height of 1136. Lower screens show it smaller, higher ones more of its ground.
void allianceProsperityView::fitToScreen() {
    constexpr float drawnFor = 1136, smallest = 0.8f, value = -176, underTheValue = -286;
    const float h = engine::screenSize().h;
    // The scale is 1 from a height of 1136 upwards and falls evenly to 0.8 at the lowest screen;
    // halfway between them it is 0.9. The clamp keeps still lower screens at 0.8.
    const float scale = 1 - (1 - smallest) * std::clamp((drawnFor - h) / (drawnFor - engine::lowestScreen), 0.f, 1.f);
    for (const char* part : {"Node_content", "Node_LoadingBar"}) child(part).setScale(scale);
    const float more = std::max(0.f, h - drawnFor);
    // Spare height spreads the parts: on a screen of 1436, 300 are spare, so the value moves down
    // by 50 and the bar by 100.
    child("Node_value").setPosition({child("Node_value").position().x, value - more / 6});
    // The distance shrinks with the scale, so that the bar stays close under the smaller value: at
    // 0.8 it is -228.8 instead of -286.
    child("Node_LoadingBar").setPosition({child("Node_LoadingBar").position().x, underTheValue * scale - more / 3});
    auto& ground = child("Top_Image_bg");
    ground.setSize({ground.size().w, std::max(drawnFor, h)});
    // The ground keeps its height of at least 1136, so on lower screens it is pushed upwards by
    // what does not fit, at most 200. A screen of 1000 puts it at 1136.
    ground.setPosition({ground.position().x, h + std::clamp(drawnFor - h, 0.f, 200.f)});
    const bool isHigher = h > drawnFor;
    main_.setPosition({main_.position().x, h / 2 - (isHigher ? 70 : 0)});
    for (const char* side : {"Image_left", "Image_right"}) child(side).setSize({child(side).size().w, std::max(drawnFor, h)});
    child("G_dh_Tex_lmfrd_006").setVisible(!isHigher);
}

void allianceProsperityView::initData() {
    child<engine::Text>("Text_honor")
        .setText(formatnumberthousands(VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember()).playerHonor));
    child<engine::Text>("Text_score").setText(formatnumberthousands(VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).bonus));
    // Centring follows the texts, because their widths decide the result.
    VeskDToCenter(child("Node_honor"), 10, VeskDFIsRA());
    VeskDToCenter(child("Node_score"), 10, VeskDFIsRA());
    refreshProsperity();
    refreshPopularity();
    // The donate button stays usable without donations left; its red title is just a hint, and the
    // donation view shows the count.
    donate_.title().setColour(VeskDGetCtrl<allianceScience>().getProsperityRemainCount() > 0 ? COLOR3::WHITE : COLOR3::RED);
}

void allianceProsperityView::refreshProsperity() {
    const auto& science = VeskDGetCtrl<allianceScience>();
    const int64_t rewards = science.getProsperityRewardsCount();
    child<engine::Text>("TextBMFont_prosperity").setText(formatnumberthousands(science.getProsperity()));
    // The badge on the reward button and the red point on the second tab follow the same count of
    // gifts, so they come and go together.
    badge_.setVisible(rewards > 0);
    auto& number = child<engine::Text>("Text_redPointInt");
    number.setText(VeskDConvertNum(rewards));
    // The badge is fitted to its number, so the text has to be set first.
    widenBadge(badge_, number);
    tabs_.setRedPointState(2, rewards > 0);
}

void allianceProsperityView::refreshPopularity() {
    const double percent = double(VeskDGetCtrl<allianceScience>().getPopularity()) / 100;
    // Both bars show the same share, so they must be set together. Popularity comes in hundredths
    // of a percent: 7525 fills them to 75.25.
    for (const char* bar : {"LoadingBar_1", "LoadingBar_2"}) child<engine::ProgressBar>(bar).setPercent(float(percent));
    child<engine::Text>("Text_popularity").setText(i18n("alliance_prosperity_text_15", {{"value", numberText(percent)}}));
}

void allianceProsperityView::showFullEffect() {
    constexpr float seconds = 41.f / 30;
    const auto effect = VeskDCreatAnimation("Node_Effect_lmfrd02", false);
    // The effect takes itself away after about 1.37 seconds, so nothing has to keep hold of it and
    // repeated messages do not pile up nodes.
    effect->run(engine::sequence({engine::delay(seconds), engine::removeSelf()}));
    main_.add(effect, 10);
}
