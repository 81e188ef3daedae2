#include "screens/alliance/science/allianceScienceBtn.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/science/allianceScience.h"
#include "state/descriptions/resDesRead.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/realm/answers.h"
#include "ui/costs.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceScienceBtn)

allianceScienceBtn::allianceScienceBtn(engine::Body body) : baseView(furnished(std::move(body), "allianceScienceBtn")) {
    button_.onClick([this] { btnClickCallBack(); });
    honourMore_.setVisible(false);
    scoreMore_.setVisible(false);
    btnStateChange(false);
}

void allianceScienceBtn::open(const engine::Value&) { initData(VeskDGetCtrl<allianceScience>().getScienceData(1)); }

void allianceScienceBtn::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { resUpdate(); });
}

void allianceScienceBtn::initData(const Science& btnData) {
    science_ = btnData;
    updateView();
}

void allianceScienceBtn::updateView() {
    using enum gAScienceLv;
    struct Keys {
        gAScienceLv use, honor, points;
    };
    static constexpr Keys keys[] = {{JUNIOR_USE, JUNIOR_HONOR, JUNIOR_SCI_POINT},
                                    {MIDDLE_USE, MIDDLE_HONOR, MIDDLE_SCI_POINT},
                                    {SENIOR_USE, SENIOR_HONOR, SENIOR_SCI_POINT}};
    const Keys& key = keys[donate_.type - 1];
    const auto amount = [&](gAScienceLv of) { return allianceltCtrl::scienceLvInfo(science_.id, science_.lv, of); };
    const auto resource = VeskDGetCtrl<memberMgr>().getDonateData(science_.id, science_.lv, donate_.type);
    const int64_t cost = resource ? allianceltCtrl::getDonateCost(science_.id, science_.lv, donate_.type, *resource) : amount(key.use);
    showDonation({cost, amount(key.honor), amount(key.honor), amount(key.points), donate_.type}, resource);
    updateAdd();
}

void allianceScienceBtn::showDonation(const DonateData& donate, std::optional<ItemId> resource) {
    donate_ = donate;
    rid_ = resource;
    resEnough_ = false;
    if (rid_) icon_.setFrame(resDesRead::getMIcon(*rid_));
    points_.setText(formatnumberthousands(donate.spoint));
    honour_.setText(formatnumberthousands(donate.honor));
    score_.setText(formatnumberthousands(donate.score));
    btnStateChange(rid_.has_value());
    resUpdate();
}

void allianceScienceBtn::updateAdd() {
    const auto& science = VeskDGetCtrl<allianceScience>();
    const auto show = [&](engine::Text& label, engine::Node& icon, double share, int64_t reward, bool isHonor) {
        addEffect(icon, isHonor, share <= 0);
        label.setVisible(share > 0);
        label.setText(i18n("common_text_1952", {{"value", std::llround(double(reward) * share)}}));
    };
    show(honourMore_, honourIcon_, science.getDonateHonorAdd(), donate_.honor, true);
    show(scoreMore_, scoreIcon_, science.getDonateScoreAdd(), donate_.score, false);
}

void allianceScienceBtn::addEffect(engine::Node& target, bool isHonor, bool remove) {
    constexpr const char* name = "activityNode";
    engine::Node* effect = target.find(name);
    if (remove && effect) effect->remove();
    if (remove || effect) return;
    const engine::Vec2 scale(isHonor ? 1 : 2);
    const auto sparks = isHonor ? VeskDCreateEffectNode({{.plist = "et_alliance_activities_01.plist", .scale = scale},
                                                         {.plist = "et_alliance_activities_02.plist", .scale = scale}})
                                : VeskDCreateEffectNode({{.plist = "et_alliance_activities_03.plist", .scale = scale},
                                                         {.plist = "et_alliance_activities_04.plist", .scale = scale}});
    sparks->name = name;
    sparks->setPosition({target.size().w / 2, target.size().h / 2});
    target.add(sparks);
}

void allianceScienceBtn::resUpdate() {
    if (!rid_) return;
    resEnough_ = VeskDEnoughRes(*rid_, donate_.res).enough;
    showPayable(cost_, resEnough_, COLOR3::WHITE);
}

void allianceScienceBtn::btnStateChange(bool isCanTouch, bool showIcon) {
    setUsable(button_, isCanTouch);
    if (VeskDGetCtrl<memberMgr>().getWaitToDonate()) button_.setBright(false);  // a tap says how long that still takes
    if (showIcon) return;
    icon_.setVisible(isCanTouch);
    caption_.setVisible(isCanTouch);
    cost_.setText(isCanTouch ? formatnumberthousands(donate_.res) : "");
    button_.setTitle(isCanTouch ? "" : "???");
}

void allianceScienceBtn::btnClickCallBack() {
    VeskDPlaySound();
    if (!rid_ || !pyramidWarltCtrl::checkPwXianXiaSai()) return;
    agreeTo(*rid_ == gIDDef::GOLD ? donate_.res : 0);  // the next gift may be asked in gold
    if (resEnough_ || !button_.bright()) return handle_(science_.id, donate_.type);
    if (*rid_ == gIDDef::GOLD) return void(VeskDEnoughGold(donate_.res));
    const auto shop = engine::create<resourceBuyView>();
    shop->initData(*rid_);
    shop->show();
}
