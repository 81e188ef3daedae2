/*
 * Fills the playoffs layout with a single waiting notice and binds its rules and prizes buttons.
 * The constructor creates and styles the notice and decides whether it shows; fitToScreen places
 * it from the scroll area's size.
 */
#include "app/common/helpers/activities/pyramidClientModule.h"
#include "app/game/basePanel.h"
#include "app/game/buildView/pyramidBattleView/playoffs/playoffScreens.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/list/scrollView.h"

/// The playoffs before their groups are drawn: only that they are awaited.
class pyramidPlayoffsStateView : public basePanel {
public:
    pyramidPlayoffsStateView();

protected:
    void fitToScreen() override;

private:
    // Must stay declared before waiting_: members are initialised in this order, and waiting_ is
    // created inside this scroll view's content.
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_content");
    engine::Text& waiting_;
};
REGISTER_VIEW(pyramidPlayoffsStateView)

pyramidPlayoffsStateView::pyramidPlayoffsStateView()
    : basePanel("pyramidPlayoffsView"), waiting_(scroll_.content().add(engine::create<engine::Text>())) {
    constexpr int announced = 2;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSearch").setTitle(i18n("common_text_3301"));
    playoffScreens::bindRules(child<engine::Button>("Button_rule"));
    playoffScreens::bindPrizes(child<engine::Button>("Button_price"));
    waiting_.setStyle({.size = 22, .align = engine::Align::Centre, .bold = true, .outline = 1.6f});
    waiting_.setAnchor({0.5f, 0.5f});
    waiting_.setSize({580, 50});
    waiting_.setText(i18n("pyramid_text_01"));
    // The state is read once, here, so a later change does not show or hide the notice by itself.
    waiting_.setVisible(pyramidClientModule::getPostSeasonShowState().state <= announced);
}

/// In the sky, above the pyramids.
void pyramidPlayoffsStateView::fitToScreen() {
    constexpr float belowTitle = 140;
    // Content as large as the view leaves nothing to scroll. The notice hangs 140 below the top
    // edge, at y = 860 in an area 1000 high.
    scroll_.setContentSize(scroll_.size());
    waiting_.setPosition({scroll_.size().w / 2, scroll_.size().h - belowTitle});
}
