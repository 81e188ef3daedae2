#include "base/text/i18n.h"
#include "screens/league/playoffs/playoffScreens.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/basePanel.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

/// The playoffs before their groups are drawn: only that they are awaited.
class pyramidPlayoffsStateView : public basePanel {
public:
    pyramidPlayoffsStateView();

protected:
    void fitToScreen() override;

private:
    engine::Node& awaited_ = child("Node_awaited");
};
REGISTER_VIEW(pyramidPlayoffsStateView)

pyramidPlayoffsStateView::pyramidPlayoffsStateView() : basePanel("pyramidPlayoffsView") {
    constexpr int announced = 2;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramidSearch").setTitle(i18n("common_text_3301"));
    playoffScreens::bindRules(child<engine::Button>("Button_rule"));
    playoffScreens::bindPrizes(child<engine::Button>("Button_price"));
    child<engine::Image>("Size_Image_dusk").setFrame("pyramid_dusk");
    child<engine::Text>("Text_awaited").setText(i18n("pyramid_text_01"));
    playoffScreens::follow(*this);
    awaited_.setVisible(pyramidClientModule::getPostSeasonShowState().state <= announced);
}

/// The cup stands on the sand, which reaches as high in the picture.
void pyramidPlayoffsStateView::fitToScreen() { awaited_.setPosition({awaited_.position().x, engine::screenSize().h / 5}); }
