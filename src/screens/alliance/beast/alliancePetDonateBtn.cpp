#include "screens/alliance/beast/alliancePetDonateBtn.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/memberMgr.h"
#include "state/descriptions/resDesRead.h"
#include "state/realm/answers.h"
#include "ui/costs.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/labels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(alliancePetDonateBtn)

alliancePetDonateBtn::alliancePetDonateBtn(engine::Body body) : baseView(furnished(std::move(body), "alliancePetDonateBtn")) {
    button_.onClick([this] { press(); });
    btnStateChange(false);
}

void alliancePetDonateBtn::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { resUpdate(); });
}

void alliancePetDonateBtn::initData(int64_t petType) {
    petType_ = petType;
    updateView();
}

void alliancePetDonateBtn::updateView() {
    const auto& beast = VeskDGetCtrl<alliancePetCtrl>();
    const alliancePetRead::DonateData donation = alliancePetRead::getDonateDataByKey(petType_, type_);
    for (const char* row : {"Text_row_1", "Text_row_2"}) child<engine::Text>(row).setText(formatnumberthousands(donation.GetHonor));
    child<engine::Text>("Text_row_3").setText(formatnumberthousands(donation.GetPoint));
    rid_ = beast.getDonateResID(petType_, type_);
    cost_ = rid_ ? alliancePetRead::getDonateCost(petType_, type_, *rid_) : 0;
    resEnough_ = false;
    if (rid_) icon_.setFrame(resDesRead::getMIcon(*rid_));
    btnStateChange(beast.checkDonateType(type_));
    resUpdate();
}

void alliancePetDonateBtn::resUpdate() {
    if (!rid_) return;
    resEnough_ = VeskDEnoughRes(*rid_, cost_).enough;
    showPayable(need_, resEnough_, COLOR3::WHITE);
}

void alliancePetDonateBtn::btnStateChange(bool isCanTouch) {
    isOpen_ = isCanTouch;
    const bool isGrown = isCanTouch && VeskDGetCtrl<alliancePetCtrl>().getAlliancePetLv() >= alliancePetRead::getMaxLevel(petType_);
    button_.setBright(isCanTouch && !isGrown && !VeskDGetCtrl<memberMgr>().getWaitToDonate());  // a tap says why not
    icon_.setVisible(isCanTouch);
    caption_.setVisible(isCanTouch);
    need_.setText(isCanTouch ? formatnumberthousands(cost_) : "");
    button_.setTitle(isCanTouch ? "" : "???");
}

void alliancePetDonateBtn::press() {
    if (!isOpen_ || !rid_) return;
    VeskDPlaySound();
    agreeTo(*rid_ == gIDDef::GOLD ? cost_ : 0);  // the next gift may be asked in gold
    if (resEnough_ || !button_.bright()) return handle_(type_);
    if (*rid_ == gIDDef::GOLD) return void(VeskDEnoughGold(cost_));
    const auto shop = engine::create<resourceBuyView>();
    shop->initData(*rid_, {{*rid_, cost_}});
    shop->show();
}
