#include "screens/alliance/embassy/reinforcementsMsgBox.h"

#include "base/constants/mapDef.h"
#include "base/records/player.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/msgNotice.h"
#include "state/player/lordInfoCtrl.h"
#include "state/remains/remainsWarUtil.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(reinforcementsMsgBox)

namespace {
/// The nearest ally, for who opens the box without a target.
Uid exampleAlly() {
    const auto city = mapCtrl().getClosestObject(
        [](const MapObject& object) { return object.isCity() && mapCtrl().getSideOf(object) == kingdomMapCtrl::Side::Allied; });
    return city ? city->holder : 0;
}
}  // namespace

reinforcementsMsgBox::reinforcementsMsgBox() : touchBaseView("reinforcementsMsgBox") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_554"));
    frame.showCard();
    child<engine::Text>("Text_1").setText(i18n("common_text_557"));
    child<engine::Text>("Text_des").setText(i18n("common_text_559"));
    child("Text_des").setVisible(false);  // with the room
    noRoom_.setText(i18n("common_text_558"));
    noRoom_.setVisible(false);
    plate_.setVisible(false);
    send_.setTitle(i18n("common_text_560"));
    setUsable(send_, false);
    send_.onClick([this] { send(); });
    auto& cancel = child<engine::Button>("Button_cancel");
    cancel.setTitle(i18n("common_text_185"));
    cancel.onClick([this] {
        VeskDPlaySound();
        closePanel();
    });
}

void reinforcementsMsgBox::open(const engine::Value& record) {
    Target target{.uid = record.value("uid", Uid{0}),
                  .dispatchType = record.value("dispatchType", int{worldMapDefine::worldMapTipButtonType_shibingYuabzhu}),
                  .instanceID = record.value("instanceID", int64_t{0})};
    if (const int type = record.value("instanceType", 0)) target.instanceType = type;
    if (!target.uid) target.uid = exampleAlly();
    initData(target);
}

void reinforcementsMsgBox::initData(const Target& target) {
    target_ = target;
    VeskDAskForPage(node(), [target] {
        mapCtrl().reqArmyHelpNum(target.uid, target.instanceID);
        VeskDGetCtrl<lordInfoCtrl>().checkBetrayByUidReq(target.uid);
    });
}

void reinforcementsMsgBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_ARMYHELP_REQDATA>(this, [this](auto& answer) {
        if (answer.uid == target_.uid) showRoom(answer);  // else it is about somebody for whom the box was open before
    });
    VeskDAddMessage<MESSAGE_LORDINFO_ISBETRAYBYUID>(this, [this](auto& answer) { isBetray_ = answer.result; });
}

void reinforcementsMsgBox::showRoom(const MESSAGE_WORLD_MAP_ARMYHELP_REQDATA& answer) {
    if (!answer.data) {
        VeskDShowMsgTip(i18n(msgNotice::getTipCode(answer.err)));
        return closePanel();
    }
    room_ = *answer.data;
    if (room_.maxNum == 0 && mapObjUtil::isAllowArmyEmpty(target_.instanceType)) {
        room_.curNum = 0;
        room_.maxNum = buildLogic::getHallofwarCapacity().total;
    }
    const bool hasRoom = room_.curNum < room_.maxNum;
    child("Text_des").setVisible(true);
    noRoom_.setText(i18n(room_.maxNum == 0 ? "common_text_558" : "common_text_1463"));
    noRoom_.setVisible(!hasRoom);
    plate_.setVisible(hasRoom);
    count_.setText(formatnumberthousands(room_.curNum) + "/" + formatnumberthousands(room_.maxNum));
    setUsable(send_, hasRoom);
}

void reinforcementsMsgBox::send() {
    VeskDPlaySound();
    const bool warWithoutHim = VeskDGetCtrl<conquestWarCtrl>().isConquestWarOpenningAndNotInWar();
    if (VeskDGetCtrl<lordInfoCtrl>().getIsTraitor() && warWithoutHim) return VeskDShowMsgTip(i18n("worldwar_text_06"));
    if (remainsWarUtil::isForbitWarByInBorn()) return VeskDShowMsgTip(i18n("remains_text_142"));
    if (isBetray_ && warWithoutHim) return VeskDShowMsgTip(i18n("worldwar_text_02"));
    if (VeskDEnoughTroops())
        worldDispatchArmyView::ask({.toPoint = {room_.x, room_.y},
                                    .dispatchType = target_.dispatchType,
                                    .instanceID = room_.id,
                                    .instanceType = target_.instanceType.value_or(gMapObjTypeDef::mapObjTypePlayer),
                                    .maxCount = room_.maxNum - room_.curNum});
    closePanel();
}
