#include "screens/items/festive/halloweenSendSingle.h"

#include "base/constants/allianceDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/alliance/allianceDesRead.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/lordLocalData.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(halloweenSendSingle)

halloweenSendSingle::halloweenSendSingle(engine::Body body) : baseView(furnished(std::move(body), "halloweenSendSingle")) {
    engine::setTouch(check_, engine::Touch::Off);
    child<engine::Image>("Image_flg").setFrame(allianceDesRead::getFlg(gAllianceRank::R2));
    onRowTap(touch_, [this] { btnClickCallBack(); });
}

void halloweenSendSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_HALLOWEEN_LOCK>(this, [this](auto& message) { lockSingle(message.isLock); });
}

void halloweenSendSingle::initData(const PlayerCard& record) {
    record_ = record;
    child<engine::Image>("Image_portrait").setFrame(lordLocalData::getBust(record.iconID));
    child<engine::Text>("Text_power").setText(formatnumberthousands(record.totalFc));
    child<engine::Text>("Text_name").setText(record.nickName);
    setCastleLv(record.cityLevel);
}

void halloweenSendSingle::setCastleLv(int level) {
    constexpr float width = 35;
    const int warLv = buildLogic::transformBuildLvToWarLv(level);
    const bool isWar = warLv >= CASTLE_MIN_WARLV;
    castle_.setFrame(isWar ? "301101.png" : "icon_castle.png");
    castle_.setScale(width / std::max(1.f, castle_.size().w));
    castleLv_.setText(level ? std::to_string(isWar ? warLv : std::min(level, CASTLE_MAXLV_NOWAR)) : "");
}

void halloweenSendSingle::setCheck(bool isSelect) {
    isSelect_ = isSelect;
    check_.setChecked(isSelect);
    showCheck();
}

void halloweenSendSingle::lockSingle(bool isLock) {
    isLock_ = isLock;
    showCheck();
}

void halloweenSendSingle::setlimitCon(const Condition& limitCon) {
    limitCon_ = limitCon;
    showCheck();
}

/// A lord whose castle isn't known counts as high enough.
void halloweenSendSingle::showCheck() {
    const bool isTooLow = record_.cityLevel && record_.cityLevel < limitCon_.cityLevelLimit;
    band_.setVisible(isTooLow);
    if (isTooLow) bandText_.setText(i18n("common_text_3655", {{"lv", limitCon_.cityLevelLimit}}));
    check_.setVisible(!isTooLow && (isSelect_ || !isLock_));
}

void halloweenSendSingle::btnClickCallBack() {
    if (band_.visible()) return;
    if (isSelect_ || !isLock_) setCheck(!isSelect_);
    handle_(*this, isSelect_, PlayerCard(record_));
}
