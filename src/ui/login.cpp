#include "ui/login.h"

#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefine.h"
#include "base/loginLog.h"
#include "base/records/guide.h"
#include "base/text/i18n.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "state/player/gametop.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/mainScene.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/switcherView.h"
#include "ui/phone/device.h"
#include "ui/phone/links.h"
#include "ui/phone/native.h"
#include "ui/phone/notices.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/timers.h"

using userSDKManager::logEvent, userSDKManager::openFeedback;

// --- In and out

void VeskDAskForAccount() { VeskDSendMessage(MESSAGE_LOGIN_ASK_FOR_ACCOUNT{}); }
void VeskDStartLoginServer() { VeskDSendMessage(MESSAGE_LOGIN_ACCOUNT_KNOWN{}); }

void VeskDStartLoginServerAndCheckVersion() {
    if (engine::platform() != engine::Platform::Desktop) callNative({"loginFailCheckVersion", Gives::Nothing, "updateModule"});
    VeskDStartLoginServer();
}

bool VeskDQuickLogin(MapTarget to) {
    if (!to.tilePoint) to.tilePoint = ownCity();
    if (!to.kingdomID) to.kingdomID = gametop::getMapID();
    VeskDSendMessage(MESSAGE_MAINSCEN_LOGINAGAIN_QUICK{});
    VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP, to});
    return true;
}

void VeskDShowLoginView(int viewType, const std::string& kingdomClass) {
    VeskDSendMessage(MESSAGE_MAINSCEN_LOGINAGAIN{viewType, kingdomClass});
}
void VeskDCloseLoginView() {
    if (MainScene* scene = MainScene::running()) scene->removeLoginView();
}
void VeskDLoginWhenTouched() { VeskDSendMessage(MESSAGE_LOGIN_WAIT_FOR_TOUCH{}); }
void VeskDAddLoginViewProgress(int stage, int amount) { VeskDSendMessage(MESSAGE_LOGIN_PROGRESS{stage, amount}); }

// --- Boxes that interrupt the play

commonPromptBox& VeskDShowLoginFailBox(const engine::Markup& message, std::string_view failType, bool haveCancelBtn, engine::Fn<> again) {
    using namespace gSDKDef::TDonEvent;
    VeskDCloseLoading();
    if (failType == "networkTimeout") logEvent(network_error);
    if (failType == "loginTimeout") logEvent(connect_error);
    serviceFunctions::print("failed: ", message.plain());
    VeskDFabricLog(serviceFunctions::getLoginFailType(failType));
    const bool mayWrite = ++GAME_LOGIN_FAIL_COUNT >= 3 && haveCancelBtn;
    if (!again) again = [] { VeskDStartLoginServer(); };
    const auto answered = [again, source = std::string(failType)](int answer, commonPromptBox& box) {
        if (answer == MSGBOX_CALLBACK_NO) {
            openFeedback(source);
            return logEvent(click_feedback);
        }
        again();
        box.close();
    };
    commonPromptBox& box = VeskDShowMsgBox(message, i18n("common_text_1125"), mayWrite ? i18n("common_text_1029") : "", answered,
                                           {.canNotClose = true, .canNotBtnClose = true});
    box.node().name = connectionBox;
    return box;
}

commonPromptBox& VesdDShowExitGameBox(const engine::Markup& message, int kind, const ClosedAccount& account) {
    VeskDManagerRemoveAllTimer();
    // On its way to another view it would take the box away, and without its timers cover it for ever.
    if (switcherView* curtain = VeskDGetCurSwitcherView()) curtain->node().remove();
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});  // a lesson stands above it, and without its timers gives way to nothing
    PromptOptions options{.canNotClose = true, .canNotBtnClose = true, .basePanelPowerValue = POP_WINDOW_POWERVALUE_GAME_EXIT};
    engine::Markup text = message;
    std::string yes = i18n("common_text_204"), no;
    engine::Fn<int, commonPromptBox&> answered = [](int, commonPromptBox&) { engine::quit(); };
    if (kind == gUserKickOutTypeDef::userKickOutType_accountBeClosed) {
        const bool isDeleted = account.sealType == gSealAccountType::DEL_ACCOUNT;
        if (isDeleted && account.isOnline) text = i18n("writeoff_text_2");
        else yes = i18n("common_text_4187"), no = i18n("common_text_4188");
        if (!isDeleted) options.otherBtn = i18n("common_text_1029");
        // Only a phone has pages on which to choose an account.
        answered = [mayChoose = !no.empty() && userSDKManager::isSDKLogin()](int answer, commonPromptBox& box) {
            if (answer == MSGBOX_CALLBACK_OTHER) return openFeedback("accountMuted");
            if (mayChoose && answer == MSGBOX_CALLBACK_NO) return userSDKManager::showNewAccountView();
            if (mayChoose) return userSDKManager::showSwitchAccountView();
            box.node().remove();
            VeskDShowLoginView();
        };
    }
    commonPromptBox& box = VeskDShowMsgBox(text, yes, no, std::move(answered), std::move(options));
    box.enableTouchCloseSelf = true;
    box.node().name = connectionBox;
    return box;
}

void VeskDAskToLeave() {
    VeskDShowMsgBox(i18n("scene_text_leave"), i18n("common_text_204"), i18n("common_text_185"), [](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        noticeModule::addNotice();  // the game ends without having gone to the background
        engine::quit();
    });
}

// --- A newer client

static void openStore() {
    const std::string store = VeskDGetDownLoadURL();
    if (store.empty()) return;
    engine::openLink(store);
    if (engine::platform() == engine::Platform::Android) engine::quit();
}

void VeskDUpdateDownload(const UpdateQuestion& question) {
    if (!question.showBox) {
        logEvent(gSDKDef::TDonEvent::onClick_force_download);
        return openStore();
    }
    const auto answered = [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) openStore();
    };
    if (question.canClose) {
        VeskDShowMsgBox(i18n("common_text_1437", {{"des", i18n("common_text_699")}}), i18n("common_text_900"), i18n("common_text_185"),
                        answered, {.align = engine::Align::Centre});
        return;
    }
    VeskDShowSystemMsg({question.content, [] { VeskDUpdateDownload(); }, [] { openFeedback("forceDownload"); }});
}
