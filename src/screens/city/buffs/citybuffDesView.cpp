/*
 * Fills a panel with one row for each conquest war effect and a countdown that closes the panel
 * when it ends. open runs initKingBattleData, which builds the rows anew as clones of the hidden
 * Image_single, from the top down. The countdown asks conquestWarCtrl for the time left and moves
 * the progress bar along with its text.
 */
#include "screens/city/buffs/citybuffDesView.h"

#include "base/constants/conquestWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/cityEffectInfoRead.h"
#include "state/descriptions/publicRead.h"
#include "state/wars/conquestWarCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(citybuffDesView)

using engine::part;
using engine::Text;

citybuffDesView::citybuffDesView() : touchBaseView("citybuffDesView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_3038"));
    child("Image_single").setVisible(false);
}

void citybuffDesView::initKingBattleData() {
    constexpr float rowHeight = 100;
    const auto& effects = cityEffectInfoRead::getKingBattleInfoInfo();
    auto& list = child<engine::ScrollView>("ScrollView_list");
    child<Text>("Text_buffCount").setText(i18n("common_text_3039", {{"num", effects.size()}}));
    // open may run again on the same panel, and the rows from before would otherwise stay among
    // the new ones.
    list.content().removeChildren();
    list.setContentSize({list.size().w, rowHeight * float(effects.size())}, engine::ScrollView::Hold::Start);
    // y is the middle of a row and falls by 100 each time: in content 300 high, three rows stand
    // at 250, 150 and 50.
    float y = list.contentSize().h - rowHeight / 2;
    for (const auto& effect : effects) {
        engine::Node& row = list.content().add(child("Image_single").clone());
        // The template was hidden in the constructor, so its clone has to be shown.
        row.setVisible(true);
        row.setPosition({list.size().w / 2, y});
        part<engine::Image>(row, "Image_head").setFrame(effect.icon);
        part<engine::Image>(row, "Image_itemBg").setFrame(publicRead::getBgByQuality(effect.iconBg));
        part<Text>(row, "Text_name").setText(i18n(effect.name));
        part<Text>(row, "Text_des").setText(i18n(effect.des));
        y -= rowHeight;
    }

    auto& countdown = VeskDCreateTimerLabel(child<Text>("Text_time"));
    auto& bar = child<engine::ProgressBar>("LoadingBar_progress");
    countdown.setTimeLast([&bar](const std::string& time, double left) {
        // The bar shows the share that is left: half of CONQUESTWAR_WIN_BUFF_LASTTIME gives 50,
        // and it shrinks towards 0.
        bar.setPercent(float(left * 100 / CONQUESTWAR_WIN_BUFF_LASTTIME));
        return i18n("common_text_421", {{"time", time}});
    });
    // Both listeners are in place before beginTimeNode starts the clock, so its first reading
    // already finds them.
    countdown.setTimeEndListener([this] { closePanel(); });
    countdown.beginTimeNode([] { return double(VeskDGetCtrl<conquestWarCtrl>().getConquestWarWinBuffLefttime()); });
}
