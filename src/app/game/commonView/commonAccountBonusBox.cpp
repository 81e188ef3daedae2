#include "app/game/commonView/commonAccountBonusBox.h"

#include "app/common/helpers/sound.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/text/i18n.h"
#include "app/constdef/SDKDef.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/rewardTiles.h"
#include "app/game/viewClass.h"
#include "state/player/lordInfoCtrl.h"

REGISTER_VIEW(commonAccountBonusBox)

commonAccountBonusBox::commonAccountBonusBox() : touchBaseView("commonAccountBonusBox") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("bind_phone_text_title"));
    description_.setText(i18n("bind_phone_text_03"));
    go_.onClick([this] { go(); });
    initView();
    initAwards();
}

void commonAccountBonusBox::initView() {
    const auto bound = [](const char* platform) { return userSDKManager::returnAccountBindType(platform); };
    const OwnLord own = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    const bool accountBound = bound(gSDKDef::platformType::email), accountRewarded = own.hasBindAccountReward;
    forPhone_ = IsArClient() && accountBound && accountRewarded;
    const bool phoneBound = !IsArClient() || bound(gSDKDef::platformType::mobile), phoneRewarded = !IsArClient() || own.receiveBindPhone;

    struct Row {
        bool applies;
        Status status;
        const char *button, *picture, *tip, *phoneTip;
    };
    const Row rows[] = {
        {!accountBound, NOBIND, "common_text_477", "img_zhanghaobangding.png", "common_text_3673", ""},
        {accountBound && accountRewarded && !phoneBound, NOBIND, "common_text_477", "img_shoujibangding.png", "", "bind_phone_text_01"},
        {accountBound && !accountRewarded, BIND_NOREWARD, "common_text_1146", "img_zhanghaobangding.png", "bind_phone_text_06", ""},
        {phoneBound && !phoneRewarded, PHONE_NOREWARD, "common_text_1146", "img_shoujibangding.png", "", "bind_phone_text_02"},
    };
    const auto row = std::ranges::find(rows, true, &Row::applies);
    description_.setVisible(row != std::end(rows) && row->status == PHONE_NOREWARD);
    if (row == std::end(rows)) return;
    status_ = row->status;
    go_.setTitle(i18n(row->button));
    picture_.setFrame(row->picture);
    tip_.setText(i18n(row->tip));
    phoneText_.setText(i18n(row->phoneTip));
    phoneTip_.setVisible(*row->phoneTip);
}

void commonAccountBonusBox::initAwards() {
    const std::vector<ItemStack> awards = lordInfoCtrl::getBindAward(forPhone_);
    showRewardTiles(items_, awards, {.pitch = {104, 104}, .scale = 0.9f, .screen = &node()});
    award_.setVisible(!awards.empty());
}

void commonAccountBonusBox::go() {
    VeskDPlaySound();
    if (status_ == NOBIND) userSDKManager::showBindView();
    else if (status_ == BIND_NOREWARD) VeskDGetCtrl<lordInfoCtrl>().sendGetBindAccountReward();
    else VeskDGetCtrl<lordInfoCtrl>().sendGetBindPhoneAccountReward();
    node().remove();
}
