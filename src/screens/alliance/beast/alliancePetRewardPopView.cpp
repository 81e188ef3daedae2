#include "screens/alliance/beast/alliancePetRewardPopView.h"

#include "base/constants/allianceDef.h"
#include "base/records/allianceEvents.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/beast/beastWords.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/permissionCtrl.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePetRewardPopView)

alliancePetRewardPopView::alliancePetRewardPopView()
    : touchBaseView("alliancePetRewardPopView"), box_(widget<commonPopBox>("CCS_commonPopBox_bg")) {
    scaleActTarget = &child("Center_Node");
    box_.setTitleName(i18n("alliance_beast_btn_04"));
    trial_.setTitle(i18n("alliance_beast_btn_03"));
    pre_.onClick([this] { browse(-1); });
    next_.onClick([this] { browse(1); });
    trial_.onClick([this] {
        if (!mayBegin()) return;
        VeskDShowMsgBox(i18n("alliance_beast_notice_06"), i18n("common_text_204"), i18n("common_text_185"),
                        [self = engine::WeakRef<alliancePetRewardPopView>(this)](int answer, commonPromptBox&) {
                            if (answer == MSGBOX_CALLBACK_YES && self.get() && self.get()->mayBegin())
                                VeskDGetCtrl<alliancePetCtrl>().sendReqTrial();
                        });
    });
    auto& caption = child<engine::Text>("Text_des_1");
    caption.setText(i18n("alliance_beast_text_17"));
    constexpr float widest = 480, lower = 5;
    if (caption.drawnSize().w <= widest) return;
    VeskDSetTextWidthHeight(caption, {widest, 50});
    for (const char* part : {"Image_des1_bg", "Text_des_2"}) child(part).setPosition(child(part).position() - engine::Vec2(0, lower));
}

void alliancePetRewardPopView::open(const engine::Value& record) { setRewardInfo(record.value("petType", int64_t{1})); }

/// Others go on feeding it.
void alliancePetRewardPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_UPDATE_INFO>(this, [this](auto& change) {
        if (change.lvChange) setRewardInfo(petType);
    });
}

void alliancePetRewardPopView::setRewardInfo(int64_t type) {
    petType = type;
    maxTrailLv = alliancePetRead::getMaxTrailLevel(petType);
    curLv = VeskDGetCtrl<alliancePetCtrl>().getAlliancePetLv();
    minTrailLv = std::max(curLv, alliancePetRead::getMinTrailLevel(petType));
    curShowLv = std::max(curShowLv, minTrailLv);
    initData();
}

void alliancePetRewardPopView::initData() {
    checkBtnState();
    child<engine::Text>("Text_lv").setText(labelled("alliance_beast_text_16", i18n("common_text_100", {{"lv", curShowLv}})));
    constexpr int perRow = 4;
    const int rows = (rewards_.show(petType, curShowLv) + perRow - 1) / perRow;
    const float height = 320 + 100 * float(rows);
    box_.setSize({542, height});
    box_.node().setPosition({box_.node().position().x, 190 - height});
    inner_.setSize({inner_.size().w, height - 170});
    trial_.setPosition({trial_.position().x, 255 - height});
    child<engine::Text>("Text_des_2").setText(alliancePetRead::getWishDesByType(petType, curShowLv));
    for (engine::Button* button : {&pre_, &next_}) button->setVisible(curLv != maxTrailLv);
}

void alliancePetRewardPopView::browse(int step) {
    curShowLv += step;
    if (curShowLv < minTrailLv) curShowLv = maxTrailLv;
    if (curShowLv > maxTrailLv) curShowLv = minTrailLv;
    initData();
}

bool alliancePetRewardPopView::checkBtnState() {
    curLv = VeskDGetCtrl<alliancePetCtrl>().getAlliancePetLv();
    trial_.setBright(curLv >= curShowLv);
    return trial_.bright();
}

bool alliancePetRewardPopView::mayBegin() {
    if (!checkBtnState()) {
        VeskDShowMsgTip(i18n("alliance_beast_notice_05", {{"Lvl", curShowLv}}));
        return false;
    }
    const bool isPermitted = VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::ALLIANCE_PET_TRIAL);
    if (!isPermitted) VeskDShowMsgTip(i18n("notice_0073"));
    return isPermitted;
}
