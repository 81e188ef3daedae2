/*
 * Fills the edit box with the alliance's present notice and sends the edited text when save is
 * pressed. The rank is tested at that press, so a player who lost it while typing gets a refusal
 * instead of a request. An accepted answer closes the panel; a refused one leaves it open with the
 * text as typed.
 */
#include "screens/alliance/management/allianceChangeNoticeView.h"

#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceChangeNoticeView)

allianceChangeNoticeView::allianceChangeNoticeView() : touchBaseView("allianceChangeNoticeView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_213"));
    if (const auto own = VeskDGetCtrl<allianceMgr>().getAlliance()) field_.setText(own->notice);
    field_.onEvent([](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) VeskDPlaySound();
    });
    onPress(save_, [this] { btnClickCallBack(); });
}

void allianceChangeNoticeView::btnClickCallBack() {
    if (!allianceDesRead::checkRank(gAllianceRank::R4)) {
        closePanel();
        return allianceManners::refuse(i18n("common_text_203"));
    }
    // Off before the request goes out, so a second press can't send the notice twice. A refused
    // answer turns it on again.
    setUsable(save_, false);
    new_.ask([text = field_.text()] { VeskDGetCtrl<allianceSetting>().reqModifyNotice(text); },
             [this](bool accepted) {
                 if (accepted) closePanel();
                 else setUsable(save_, true);
             });
}
