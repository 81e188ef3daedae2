/*
 * Fills a pop-up from a record, counts down the time left and closes the pop-up when that ends.
 * The button closes it too and then opens the screen the record names, if it names one.
 */
#include "screens/city/construction/offerBuffPop.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(offerBuffPop)

offerBuffPop::offerBuffPop() : touchBaseView("offerBuffPop") { bindBtnClose(); }

void offerBuffPop::open(const engine::Value& record) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(record.value("title", i18n("activity_name_9001399")));
    // A statue's offer has a fixed text; `text` is not looked at then.
    child<engine::Text>("Text_des")
        .setText(record.value("isStatue", false) ? i18n("activity_name_9001442_desStatue")
                                                 : record.value("text", i18n("activity_name_9001399_des")));
    child<engine::Image>("Image_icon").setFrame(record.value("icon", "icon_artisanhouse_9001368.png"));
    timerLabel& time = VeskDCreateTimerLabel(child<engine::Text>("Text_time"));
    time.setTimeEndListener([this] { closePanel(); });
    time.beginTime(record.value("remaining", 86400.0));

    auto& go = child<engine::Button>("Button_go");
    // An empty `go` leaves a button that just closes; a record without `go` leads to
    // ArtisanHouseMain.
    const std::string screen = record.value("go", "ArtisanHouseMain");
    go.setTitle(i18n(screen.empty() ? "common_text_204" : "common_text_477"));
    go.onClick([this, screen] {
        VeskDPlaySound();
        closePanel();
        if (!screen.empty()) uiManager::show(screen);
    });
}
