/*
 * Builds the state panel of a war-area building by extending atlantisWarBatteryStateView. Setup
 * adds a button that opens the log of owners, showEffect spreads four effects over two nodes, and
 * fitView scales and places the picture by screen height. siteClassID tells which building it is
 * and is handed on to the log panel.
 */
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/seasonalBattle/atlantisWarBatteryStateView.h"
#include "state/seasonalBattle/battleMap.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

/// A building of the war area; it also leads to the log of who held it.
class atlantisWarFortStateView : public atlantisWarBatteryStateView {
public:
    explicit atlantisWarFortStateView(engine::Body body = "atlantisWarFortStateView");

protected:
    void initWidget() override;
    int64_t example() const override { return atlantisMap::palace; }
    void showEffect() override;
    void fitView() override;

private:
    void btnRecordClick();
};

REGISTER_VIEW(atlantisWarFortStateView)

atlantisWarFortStateView::atlantisWarFortStateView(engine::Body body) : atlantisWarBatteryStateView(std::move(body)) {}

void atlantisWarFortStateView::initWidget() {
    atlantisWarBatteryStateView::initWidget();
    auto& record = child<engine::Button>("Button_record");
    record.setTitle(i18n("common_text_836"));
    record.onClick([this] { btnRecordClick(); });
}

void atlantisWarFortStateView::showEffect() {
    addEffect("atlantis_qfsz", "Node_effect");
    addEffect("atlantis_qfsz_bottom", "Node_effect");
    addEffect("atlantis_qfsz_middle_down", "Node_effectTop");
    addEffect("atlantis_qfsz_top", "Node_effectTop");
}

// Three height bands, below 900, below 1000 and the rest, choose scale and offset. At 960 a
// building other than the rock gets scale 0.9 and y = 640 + 0 - 12 = 628. At 800 the palace gets
// 0.8 and y = 640 - 96 - 30 = 514.
void atlantisWarFortStateView::fitView() {
    constexpr float low = 900, medium = 1000, pictureAt = 640, slightly = 12;
    constexpr int64_t rock = 904;
    const float height = engine::screenSize().h;
    const float lowered = siteClassID == atlantisMap::palace ? 30 : siteClassID == rock ? 0 : 22;
    picture_.setScale(height >= medium ? height / 960 : siteClassID == rock ? 1 : height < low ? 0.8f : 0.9f);
    picture_.setPosition({320, pictureAt + (height - 960) * 0.6f - (height < low ? lowered : height < medium ? slightly : 0)});
}

void atlantisWarFortStateView::btnRecordClick() {
    VeskDPlaySound();
    VeskDOpenPanel("batteryStateViewLogRecord", {{"place", name()}, {"buildId", siteClassID}, {"warType", gKingdomClassType::atlantis}});
}
