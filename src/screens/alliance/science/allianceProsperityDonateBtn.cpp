/*
 * Fills a donation button with the cost, honour and popularity of its donation type, reusing the
 * look and the press handling of the science button.
 */
#include "screens/alliance/science/allianceProsperityDonateBtn.h"

#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/memberMgr.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceProsperityDonateBtn)

allianceProsperityDonateBtn::allianceProsperityDonateBtn(engine::Body body) : allianceScienceBtn(std::move(body)) {
    child<engine::Image>("Sprite_spoint").setFrame("icon_lmrfd_rqz.png");
}

void allianceProsperityDonateBtn::updateView() {
    const int type = donate_.type;
    const auto [use, honor, popularity] = allianceltCtrl::getProsperityDonateInfo(type);
    const auto resource = VeskDGetCtrl<memberMgr>().getProsperityDonateData(type);
    // Without donation data for the type the configured cost is shown as it is; otherwise the cost
    // is worked out from both.
    showDonation({resource ? allianceltCtrl::getProsperityDonateCost(use, *resource) : use, honor, honor, popularity, type}, resource);
}
