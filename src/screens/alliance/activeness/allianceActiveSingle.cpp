#include "screens/alliance/activeness/allianceActiveSingle.h"
#include "screens/alliance/activeness/rewardCells.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

REGISTER_VIEW(allianceActiveSingle)

namespace {
allianceActiveCtrl& activeness() { return VeskDGetCtrl<allianceActiveCtrl>(); }

const char* titleFrameOf(int quality) {
    static constexpr const char* frames[] = {"frame_duihuanshangcheng_biaoti.png", "frame_jwzjlyh_dhsd_dhtx.png",
                                             "frame_duihuanshangcheng_biaoti01.png", "frame_duihuanshangcheng_biaoti02.png"};
    return frames[std::clamp(quality, 1, int(std::size(frames))) - 1];
}
bool isBoardFull() { return activeness().getCurPublishNum() >= ALLIANCE_ACTIVE_MAX_PUBLISH_NUM; }
}  // namespace

allianceActiveSingle::allianceActiveSingle(engine::Body body) : baseView(std::move(body)) {
    publish_.setTitle(i18n("alliance_btn_01"));
    accept_.setTitle(i18n("alliance_btn_02"));
    go_.setTitle(i18n("common_text_477"));
    receive_.setTitle(i18n("common_text_1146"));
    onPress(publish_, [this] {
        if (isBoardFull()) VeskDShowMsgTip(i18n("alliance_text_29"));
        else activeness().publishTask(row_.task.index);
    });
    onPress(accept_, [this] {
        if (const ErrCode err = activeness().whyNotAccept(row_.task.index)) VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
        else activeness().acceptTask(row_.task.index);
    });
    onPress(go_, [this] { allianceManners::leadToTask(row_.task.guideId, row_.task.aim); });
    onPress(receive_, [this] { activeness().receiveReward(row_.task.index); });
    onPress(refresh_.getBtnInstance(), [this] { refresh(); });
}

void allianceActiveSingle::initData(const Row& row) {
    row_ = row;
    child<engine::Image>("Image_title").setFrame(titleFrameOf(row.task.task.quality));
    child<engine::Text>("Text_title").setText(i18n(row.task.des));
    showRewardCells(widget<commonRewardRow>("CCS_commonRewardRow_items"), row.task.task.reward);

    for (engine::Node* part :
         {static_cast<engine::Node*>(&publish_), static_cast<engine::Node*>(&accept_), static_cast<engine::Node*>(&go_),
          static_cast<engine::Node*>(&receive_), &refresh_.node(), static_cast<engine::Node*>(&status_), &shadow_})
        part->setVisible(false);
    acceptNum_.setVisible(true);
    if (row.isPublish) showOffer();
    else showStatus();
}

void allianceActiveSingle::showOffer() {
    publish_.setVisible(true);
    refresh_.node().setVisible(true);
    acceptNum_.setText(i18n("alliance_text_28", {{"num", row_.task.task.acceptLimit}}));
    needGold_ = allianceActiveltCtrl::getActiveGold(activeness().getRefreshCount() + 1);
    refresh_.initData({.title = i18n("common_text_911"), .gold = needGold_});
    publish_.setBright(!isBoardFull());
    refresh_.getBtnInstance().setBright(!isBoardFull());
}

void allianceActiveSingle::showStatus() {
    enum { Finished, Open, UnderWay, RewardReady };
    const auto& controller = activeness();
    const ActiveTask& task = row_.task;
    switch (task.status) {
        case Open: {
            const auto takers = controller.getTaskAcceptCount(task.index);
            accept_.setVisible(true);
            accept_.setBright(!controller.whyNotAccept(task.index));  // a tap tells why
            return acceptNum_.setText(i18n("alliance_text_33", {{"num", takers}, {"max", task.task.acceptLimit}}));
        }
        case UnderWay:
            go_.setVisible(true);
            return acceptNum_.setText(
                i18n("common_text_3683", {{"count", controller.getCurTaskProgress(task.index)}, {"total", task.aim}}));
        case RewardReady:
            receive_.setVisible(true);
            return acceptNum_.setVisible(false);
        default:
            status_.setVisible(true);
            status_.setText(i18n("common_text_2601"));
            shadow_.setVisible(true);
            acceptNum_.setVisible(false);
    }
}

void allianceActiveSingle::refresh() {
    if (isBoardFull()) VeskDShowMsgTip(i18n("alliance_text_29"));
    else if (VeskDEnoughGold(needGold_)) refreshing_.askAt(refresh_.node(), [this] { activeness().refreshTask(row_.task.index); });
}
