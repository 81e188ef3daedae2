/*
 * Leads the player through binding an account and then, in the Arabic client, a phone, each
 * followed by claiming its reward. nextRow works out the current step from the bindings and from
 * the rewards already received, and the rest of the class reads its texts, picture and status from
 * that row. The static nextStep and invitation give the same step to other screens without opening
 * the box.
 */
#include "screens/player/commonAccountBonusBox.h"

#include "base/constants/SDKDef.h"
#include "base/text/i18n.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(commonAccountBonusBox)

commonAccountBonusBox::commonAccountBonusBox() : touchBaseView("commonAccountBonusBox") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("bind_phone_text_title"));
    description_.setText(i18n("bind_phone_text_03"));
    go_.onClick([this] { go(); });
    // initView settles forPhone_, by which initAwards picks the rewards, so the order matters.
    initView();
    initAwards();
}

// What the box shows at one step. Binding an account and binding a phone share the status NOBIND,
// so forPhone is needed to tell them apart.
struct commonAccountBonusBox::Row {
    Status status;
    const char *button, *picture, *tip, *phoneTip;
    bool forPhone = false;  // the account is bound and rewarded: what is left is the phone
};

const commonAccountBonusBox::Row* commonAccountBonusBox::nextRow() {
    static const Row bindAccount{NOBIND, "common_text_477", "img_zhanghaobangding.png", "common_text_3673", ""},
        bindPhone{NOBIND, "common_text_477", "img_shoujibangding.png", "", "bind_phone_text_01", true},
        claimAccount{BIND_NOREWARD, "common_text_1146", "img_zhanghaobangding.png", "bind_phone_text_06", ""},
        claimPhone{PHONE_NOREWARD, "common_text_1146", "img_shoujibangding.png", "", "bind_phone_text_02", true};
    const OwnLord own = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    // The first thing still open wins, so the account comes before the phone: a player with a
    // bound phone but no bound email is still sent to bind the account. Once the account is bound
    // and rewarded, clients other than the Arabic one are done.
    if (!userSDKManager::returnAccountBindType(gSDKDef::platformType::email)) return &bindAccount;
    if (!own.hasBindAccountReward) return &claimAccount;
    if (!IsArClient()) return nullptr;
    if (!userSDKManager::returnAccountBindType(gSDKDef::platformType::mobile)) return &bindPhone;
    return own.receiveBindPhone ? nullptr : &claimPhone;
}

std::optional<commonAccountBonusBox::Status> commonAccountBonusBox::nextStep() {
    const Row* row = nextRow();
    return row ? std::optional(row->status) : std::nullopt;
}

std::string commonAccountBonusBox::invitation() {
    const Row* row = nextRow();
    return row ? i18n(row->forPhone ? row->phoneTip : row->tip) : "";
}

void commonAccountBonusBox::initView() {
    const Row* row = nextRow();
    description_.setVisible(row && row->status == PHONE_NOREWARD);
    // With nothing left to do, the rewards shown are those of the last step: the phone's in the
    // Arabic client, the account's elsewhere.
    forPhone_ = row ? row->forPhone : IsArClient();
    if (!row) return;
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
    // The box closes without waiting for the outcome of the binding or the claim.
    closePanel();
}
