/*
 * Opens the pages that the phone's SDK draws, such as help, accounts, feedback and links, and asks
 * it about account binding and notifications. Most pages go through afterLogin(), which wants a
 * phone and a logged-in player; some calls reach the native side without either check. In the
 * other direction, a finished binding reported by the SDK becomes a game message.
 */
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/common/phone/native.h"
#include "app/common/phone/userSDKManager.h"
#include "app/constdef/gameDefines.h"
#include "app/core/gameMessageManager.h"
#include "app/records/player.h"
#include "app/text/i18n.h"
#include "engine/phone/phone.h"

namespace userSDKManager {
namespace {
/// These pages belong to the phone's own side. Whoever taps for one elsewhere reads that.
bool isPhone() {
    if (engine::platform() != engine::Platform::Desktop) return true;
    VeskDShowMsgTip(i18n("common_text_phonesOnly"));
    return false;
}
void afterLogin(const NativeMethod& page, NativeArguments arguments = {}) {
    // isPhone() comes first, so on a desktop the tip appears even without a login. On a phone a
    // missing login is silent.
    if (isPhone() && isSDKLogin()) callNative(page, arguments);
}
void clickHelp() {
    // Asks only for the login, so a logged-in desktop player hears the click and then reads the
    // tip.
    if (isSDKLogin()) VeskDPlaySound("uicontrol", 32);
}
void openAddress(std::string_view method, std::string_view url) {
    // A logged-in desktop player gets the link from the engine. Without a login the desktop falls
    // through to afterLogin() and its tip.
    if (isSDKLogin() && engine::platform() == engine::Platform::Desktop) engine::openLink(url);
    else afterLogin({method}, {{"url", url}});
}

// The comma drops what onPhone() returns and yields true; initialising this constant is what
// registers the listener.
const bool listeningToBinding = (engine::onPhone("UserSDKManager_SdkBindCallBack",
                                                 [](const std::string&) {
                                                     const auto tell = [] { VeskDSendMessage(MESSAGE_LORDINFO_BIND_AWARD{}); };
                                                     if (gIsGameInFrontOrBack) tell();
                                                     else atNextForeground(tell);
                                                 }),
                                 true);
}  // namespace

void showFAQs() {
    clickHelp();
    // The native method has a different name on iOS.
    afterLogin({engine::platform() == engine::Platform::Ios ? "showFAQ" : "showFAQs"});
}
void showFAQSection(std::string_view section) {
    clickHelp();
    afterLogin({"showFAQSection"}, {{"sectionId", section}});
}
void showSingleFAQ(std::string_view article) { afterLogin({"showSingleFAQ"}, {{"questionId", article}}); }
void showSocial() { afterLogin({"showSocial"}); }
void showUserCenter() { afterLogin({"showUserCenter"}); }
void showSwitchAccountView() { afterLogin({"showSwitchAccountView"}); }
void showNewAccountView() { afterLogin({"showNewAccountView"}); }
void showAccountDeletedHintView() { afterLogin({"showAccountDeletedHintView"}); }
void showBindView() { callNative({"showBindView"}); }
// No answer counts as not bound.
bool isAccountBound() { return answerOr(callNative({"isAccountBound", Gives::Truth}), false); }
bool returnAccountBindType(std::string_view platform) {
    return answerOr(callNative({"returnAccountBindType", Gives::Truth}, {{"platform", platform}}), false);
}
void openFeedback(std::string_view source, bool isDirectToFeedback) {
    // Needs no login, so a player who cannot log in can still write.
    if (isPhone()) callNative({"openFeedback"}, {{"source", source}, {"isDirectToFeedback", isDirectToFeedback}});
}
void openSDKWebLink(std::string_view url) { openAddress("openSDKWebLink", url); }
void openSDKLink(std::string_view url) { openAddress("openSDKLink", url); }
void popQuestionnaire(std::string_view url) { callNative({"popQuestionnaire"}, {{"contentUrl", url}}); }
void scoreInAppStore() { callIos({"showStoreReview"}); }
void gotoSettingPushNotification() { callIos({"gotoSettingPushNotification"}); }
bool getPushNotificationState() { return answerOr(callIos({"getPushNotificationState"}), false); }
}  // namespace userSDKManager
