/*
 * Fits the common speed-up box to the wait between donations to the beast. The time source and the
 * answer handler are set here, over whatever the caller put in them, before the data moves on to
 * the base class.
 */
#include "screens/alliance/beast/alliancePetSpeedUpBox.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(alliancePetSpeedUpBox)

alliancePetSpeedUpBox::alliancePetSpeedUpBox() {
    labelTime.setTimeLast([](const std::string& time, double) { return i18n("common_text_766", {{"time", time}}); });
}

void alliancePetSpeedUpBox::initData(SpeedUpData data) {
    data.tableArgv.isBySelf = false;
    data.tableArgv.isAllianceTech = true;
    data.tableArgv.timeHandler = [] { return double(VeskDGetCtrl<alliancePetCtrl>().getDonateTimeCD()); };
    // Any answer other than the speed-up one sends nothing.
    data.handle = [](int answer, int64_t) {
        if (answer == MSGBOX_CALLBACK_SPEEDUP) VeskDGetCtrl<alliancePetCtrl>().sendReqCleanWorshipCD();
    };
    commonSpeedUpBox::initData(std::move(data));
}
