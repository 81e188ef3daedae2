/*
 * Lets the player choose with a slider how many times one line is traded, and sends the request.
 * open finds the line and initData bounds the slider; from then on the slider's callback updates
 * exchageNum and both item cells, and the button sends the latest number and closes the panel.
 */
#include "screens/army/braveStatue/warframeExchangePop.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "screens/army/braveStatue/warframeExchangeView.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/items/backpackCtrl.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(warframeExchangePop)

using armorSystemRead::Exchange;

warframeExchangePop::warframeExchangePop() : touchBaseView("warframeExchangePop") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("Soldiers_armor_text_89"));
    for (commonItemAward* cell : {&to_, &from_}) {
        cell->setRealScale(0.9f);
        cell->setOwnView(node());
    }
    slider_.setSliderCallBack([this](int64_t times) {
        exchageNum = times;
        to_.initData(line_.shopItem.id, line_.shopItem.count * times);
        from_.initData(line_.exchangeItem.id, line_.exchangeItem.count * times);
    });
    auto& button = child<engine::Button>("Button_exchange");
    button.setTitle(i18n("common_text_1889"));
    button.onClick([this] {
        VeskDPlaySound();
        VeskDGetCtrl<armorSystemCtrl>().reqArmorExchange({line_.shopItemID, exchageNum});
        closePanel();
    });
}

void warframeExchangePop::initData(const Exchange& line) {
    // Set before the slider is filled, because its callback multiplies the counts held in line_.
    line_ = line;
    // Only whole trades count: 17 items at 5 each pay for 3. The count that a trade costs must not
    // be 0.
    const int64_t payable = VeskDGetCtrl<backpackCtrl>().getItemCount(line.exchangeItem.id) / line.exchangeItem.count;
    slider_.initData({.maxValue = double(std::min(exchangesLeft(line), payable)), .minValue = 1, .curValue = 1});
}

void warframeExchangePop::open(const engine::Value& record) {
    const Exchange* line = armorSystemRead::exchange(record.value("shopItemID", int64_t{1}));
    if (line) initData(*line);
    else refuseRecord("no such line");
}
