#include "ui/phone/sharing.h"

#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "state/commonCheck.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"

namespace userSDKManager {
namespace {
NativeMethod picture(std::string_view method, Gives gives = Gives::Nothing) {
    return {method, gives, engine::platform() == engine::Platform::Ios ? "GameCenterBridge" : "AchievementModule"};
}
std::string pathOf(const std::string& fileName) { return engine::playerFolder() + "/" + fileName; }
/// A desktop has neither an album nor other apps. Whoever taps there reads that.
bool takesPictures() {
    const bool isPhone = engine::platform() != engine::Platform::Desktop;
    if (!isPhone) VeskDShowMsgTip(i18n("screen_text_07"));
    return isPhone;
}

template <class Success, class Fail, class Cancel>
void linkShared(const std::string& result) {
    VeskDCloseLoading();
    if (result == "0" || result == "success") VeskDSendMessage(Success{});
    if (result == "1" || result == "fail") VeskDSendMessage(Fail{});
    if (result == "2" || result == "cancel") VeskDSendMessage(Cancel{});
}
void pictureShared(const std::string& result) {
    VeskDSendMessage(MESSAGE_TOP_COMMON_SHARE_BACK{result});
    if (result != "BigDeny") return;
    VeskDShowMsgBox(i18n("screen_text_05"), i18n("screen_btn_03"), "", [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) openAlbumSetting();
    });
}
void screenTaken(const std::string&) {
    if (!isSDKLogin() || !commonCheck::isOn("SCREEN_SHOT")) return;
    VeskDSendMessage(MESSAGE_SERVER_OPTION_SHARE_BTN_UPDATE{false});
    VeskDOpenPanel("commonSharePic", {{"mode", 1}});
    VeskDSendMessage(MESSAGE_SERVER_OPTION_SHARE_BTN_UPDATE{true});
}

const bool listeningToShares = [] {
    engine::onPhone("userSDKManager_sdkFaceBookShareCallBack",
                    linkShared<MESSAGE_FACEBOOK_SHARE_SUCCESS, MESSAGE_FACEBOOK_SHARE_FAIL, MESSAGE_FACEBOOK_SHARE_CANCEL>);
    engine::onPhone("userSDKManager_sdkWhatsAppShareCallBack",
                    linkShared<MESSAGE_WHATSAPP_SHARE_SUCCESS, MESSAGE_WHATSAPP_SHARE_FAIL, MESSAGE_WHATSAPP_SHARE_CANCEL>);
    engine::onPhone("userSDKManager_commonShare_callBack", pictureShared);
    engine::onPhone("UserSDKManager_ScreenShot_CallBack", screenTaken);
    return true;
}();
}  // namespace

void shareFacebookLinkContent(std::string_view url) { callNative({"shareFacebookLinkContent"}, {{"contentUrl", url}}); }
void shareWhatsappLinkContent(std::string_view url) { callNative({"shareWhatsappLinkContent"}, {{"contentUrl", url}}); }
void shareToKakaoTalk(std::string_view content) { openSDKWebLink(content); }
void sendTwitter(std::string_view text) { callNative(picture("sendTwitter"), {{"contentText", text}}); }
void openWithFacebook(std::string_view scheme, std::string_view webUrl) {
    if (engine::platform() == engine::Platform::Desktop) engine::openLink(webUrl);
    else callNative(picture("openWithFacebook"), {{"scheme", scheme}, {"webUrl", webUrl}});
}
void commonShare(std::string_view words, const std::string& fileName) {
    if (takesPictures()) callNative(picture("shareImages"), {{"word", words}, {"path", pathOf(fileName)}});
}
void saveShareImage(const std::string& fileName) {
    if (takesPictures()) callNative(picture("copyToPicturesDoucument"), {{"path", pathOf(fileName)}, {"fileName", fileName}});
}
std::optional<std::string> getDeviceImageDocumentPath() {
    const auto path = callNative(picture("getDocumentPath", Gives::Text));
    return path && path->text() ? std::optional(*path->text()) : std::nullopt;
}
void openAlbumSetting() { callNative(picture("openAlbumSetting")); }
}  // namespace userSDKManager
