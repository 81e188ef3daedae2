#include "screens/alliance/beast/alliancePetSelectPopView.h"

#include "base/constants/allianceDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/records/allianceEvents.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/alliance/beast/beastWords.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/permissionCtrl.h"
#include "ui/costs.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePetSelectPopView)

using namespace gAlliancePetCallState;
using engine::Text;

alliancePetSelectPopView::alliancePetSelectPopView() : touchBaseView("alliancePetSelectPopView") {
    scaleActTarget = &child("Center_Node");
    call_.onClick([this] { call(); });
}

void alliancePetSelectPopView::open(const engine::Value& record) {
    setPetInfo({int(record.value("state", int64_t{LOCKED})), record.value("petType", int64_t{2})});
}

void alliancePetSelectPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_NORMAL_ERR>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void alliancePetSelectPopView::setPetInfo(const PetInfo& info) {
    info_ = info;
    const int64_t type = info.petType;
    const int highest = alliancePetRead::getMaxLevel(type);
    const auto level = [](int64_t lv) { return i18n("common_text_100", {{"lv", lv}}); };
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(alliancePetRead::getName(type));
    child<engine::Image>("Image_petHead").setFrame(alliancePetRead::getIcon(type));
    child<Text>("Text_des_1").setText(labelled("alliance_beast_text_03", level(highest)));
    child<Text>("Text_des_2").setText(labelled("common_text_097", formatnumberthousands(alliancePetRead::getMaxSword(type))));
    child<Text>("Text_des_3").setText(labelled("alliance_beast_text_04", alliancePetRead::getWishDesByType(type, highest)));
    child<Text>("Text_cond1").setText(i18n("alliance_beast_text_05"));
    child<Text>("Text_cond1_value").setText(labelled("alliance_beast_text_07", level(alliancePetRead::getCallFreeCond(type))));
    child<Text>("Text_cond2").setText(i18n("alliance_beast_text_06"));
    child<Text>("Text_gold").setText(formatnumberthousands(alliancePetRead::getCallGoldCond(type)));
    refreshState();
}

void alliancePetSelectPopView::refreshState() {
    constexpr engine::Colour met = colours::value, unmet = colours::missing, idle{120, 120, 120}, wanted = colours::value;
    const bool isFree = info_.state == UNLOCKED;
    child<Text>("Text_cond1_value").setColour(isFree ? met : unmet);
    child<Text>("Text_cond2").setColour(isFree ? idle : wanted);
    child("Image_cond2_bg").setColour(isFree ? engine::Colour{0, 0, 0} : engine::Colour{255, 255, 255});
    VeskDSetNodeGray(child("Sprite_gold"), isFree);
    call_.setFrames(isFree ? "btn_green" : "btn_amber");
    call_.setTitle(i18n(isFree ? "alliance_beast_btn_01" : "alliance_beast_btn_02"));
}

void alliancePetSelectPopView::call() {
    const auto& beast = VeskDGetCtrl<alliancePetCtrl>();
    if (const int64_t wait = beast.getAlliancePetCallTimeCD(); wait > 0)
        return VeskDShowMsgTip(i18n("alliance_beast_text_02", {{"time", VeskDConvertSecondToString(double(wait))}}));
    if (!VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::ALLIANCE_PET_CALL)) return VeskDShowMsgTip(i18n("notice_0073"));
    const int64_t needed = alliancePetRead::getCallFreeCond(info_.petType);
    if (info_.state == UNLOCKED) {
        if (beast.checkScienceTotalLv(needed)) return send(false);
        return VeskDShowMsgTip(i18n("alliance_beast_text_08", {{"lv", needed}}));
    }
    if (!checkGoldConditions()) return;
    VeskDShowMsgBox(i18n("alliance_beast_notice_02",
                         {{"Num", alliancePetRead::getCallGoldCond(info_.petType)}, {"PetName", alliancePetRead::getName(info_.petType)}}),
                    i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<alliancePetSelectPopView>(this)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && self.get() && self.get()->checkGoldConditions()) self.get()->send(true);
                    });
}

bool alliancePetSelectPopView::checkGoldConditions() {
    if (!VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::ALLIANCE_PET_CALL)) {
        VeskDShowMsgTip(i18n("notice_0073"));
        return false;
    }
    if (VeskDGetCtrl<alliancePetCtrl>().checkScienceTotalLv(alliancePetRead::getCallFreeCond(info_.petType))) {
        VeskDShowMsgTip(i18n("notice_0026"));
        info_.state = UNLOCKED;
        refreshState();
        return false;
    }
    return VeskDEnoughGold(alliancePetRead::getCallGoldCond(info_.petType));
}

void alliancePetSelectPopView::send(bool forGold) {
    VeskDShowLoading(&node());
    VeskDGetCtrl<alliancePetCtrl>().sendReqCallPet(info_.petType, forGold);
}
