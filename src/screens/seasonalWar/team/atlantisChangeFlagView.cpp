/*
 * Lets the player preview a flag out of a numbered strip and request it for the kingdom. The
 * strip, the preview and curFlag come from the base class; this class supplies the numbers and
 * sends the request. The loading sign opened with the request stays until a matching answer closes
 * it, and the panel with it.
 */
#include "screens/seasonalWar/team/atlantisChangeFlagView.h"

#include <numeric>

#include "base/text/i18n.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(atlantisChangeFlagView)

static constexpr size_t kingdomFlags = 15;

atlantisChangeFlagView::atlantisChangeFlagView() {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("atlantiswar_text_flag"));
    btnChange.initData({.text = i18n("common_text_243")}, commonGoldBtn::normal);
}

void atlantisChangeFlagView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        // Other answers share this message, so key and isChange must both fit before the panel
        // closes.
        if (answer.key != SeasonAnswer::reqGetManagerInfoRsp || !answer.isChange) return;
        VeskDCloseLoading(&node());
        VeskDShowMsgTip(i18n(std::holds_alternative<WarManagers>(answer.rspdata) ? "atlantiswar_text_0027" : "atlantiswar_text_0026"));
        closePanel();
    });
}

void atlantisChangeFlagView::initData() {
    tableFlagList.resize(kingdomFlags);
    // Flags are numbered from 1, so the list runs from 1 to 15.
    std::iota(tableFlagList.begin(), tableFlagList.end(), 1);
    preview(VeskDGetCtrl<atlantisActivityCtrl>().getKingdomFlag());
    // The preview starts with the present flag, so there is nothing to change yet.
    setUsable(btnChange.getBtnInstance(), false);
    showStrip();
}

void atlantisChangeFlagView::btnFlagClickCallBack(int64_t flag) {
    preview(flag);
    setUsable(btnChange.getBtnInstance(), flag != VeskDGetCtrl<atlantisActivityCtrl>().getKingdomFlag());
    centreChosen(0.5f);
}

void atlantisChangeFlagView::btnChangeClickCallBack() {
    VeskDShowLoading(&node());
    VeskDGetCtrl<atlantisActivityCtrl>().reqModifyFlag(curFlag);
}
