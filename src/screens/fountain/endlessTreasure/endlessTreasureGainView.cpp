/*
 * Announces a found treasure with its name and picture and offers two ways out: one opens the
 * panel of all treasures and marks the exit accordingly, the other just closes.
 */
#include "screens/fountain/endlessTreasure/endlessTreasureGainView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "state/fountain/endlessTreasureRead.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(endlessTreasureGainView)

endlessTreasureGainView::endlessTreasureGainView() : touchBaseView("endlessTreasureGainView") {
    setBackGround(204);
    auto &go = child<engine::Button>("Button_go"), &ok = child<engine::Button>("Button_ok");
    go.setTitle(i18n("common_text_477"));
    go.onClick([this] { btnGOClick(); });
    ok.setTitle(i18n("common_text_204"));
    ok.onClick([this] { btnOKClick(); });
}

// Without a tID in the record, treasure 3 is shown. The default is 64 bits wide to match
// initData().
void endlessTreasureGainView::open(const engine::Value& record) { initData(record.value("tID", int64_t{3})); }

void endlessTreasureGainView::initData(int64_t tID) {
    child<engine::Text>("Text_tip").setText(i18n("endless_treasures_text_39", {{"name", endlessTreasureRead::getTreasureName(tID)}}));
    child<engine::Image>("Image_box").setFrame(endlessTreasureRead::getTreasureIcon(tID));
}

void endlessTreasureGainView::fitToScreen() { child("Panel_touch").setSize(engine::screenSize()); }

void endlessTreasureGainView::btnGOClick() {
    VeskDPlaySound();
    VeskDOpenPanel("endlessTreasureView");
    // Has to be set before close(), since the notice of closing carries it; the OK button leaves
    // it untouched.
    exitType_ = goes;
    close();
}

void endlessTreasureGainView::btnOKClick() {
    VeskDPlaySound();
    close();
}
