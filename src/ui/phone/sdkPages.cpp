#include "base/constants/gameDefines.h"
#include "base/constants/SDKDef.h"
#include "base/gameMessageManager.h"
#include "base/lists.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/native.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"

namespace userSDKManager {
namespace {
/// These pages belong to the phone's own side. Whoever taps for one elsewhere reads that.
void tellOfPhone() { VeskDShowMsgTip(i18n("common_text_phonesOnly")); }
bool requirePhone() {
    if (engine::platform() != engine::Platform::Desktop) return true;
    tellOfPhone();
    return false;
}
void afterLogin(const NativeMethod& page, NativeArguments arguments = {}) {
    if (requirePhone() && isSDKLogin()) callNative(page, arguments);
}
/// Tells what the game itself says of an article's or a section's subject, if it does: desktop and simulated phone have no help centre.
bool explain(std::string_view subject) {
    using namespace gSDKDef;
    static const std::map<std::string_view, std::string_view> explanations = {
        {FAQSectionType::ALLIANCE.forChannel(getChannel()), "alliance_society_guideText"},
        {FAQSectionType::BUILD_MASTERY.forChannel(getChannel()), "buildDes_brief_30008"},
        {FAQSectionType::BUILD_STAR.forChannel(getChannel()), "buildDes_common_star"},
        {FAQSectionType::MASTERY_DRAW.forChannel(getChannel()), "buildDes_brief_30008"},
        {FAQSectionType::PYRAMID_BATTLE.forChannel(getChannel()), "pyramid_text_10"},
        {FAQSingleType::ALLIANCE_ALTAR, "alliance_beast_text_rules"},
        {FAQSingleType::ALLIANCE_ALTAR_PET, "alliance_beast_text_rules"},
        {FAQSingleType::ALLIANCE_BUILD, "alliance_build_text_rules"},
        {FAQSingleType::ALLIANCE_MOBILIZATION, "common_text_3576"},
        {FAQSingleType::ALLIANCE_PET_REDUCE, "alliance_beast_text_rules"},
        {FAQSingleType::ALLIANCE_TREASURE, "allitreas_text_11"},
        {FAQSingleType::ALLIANCE_WAREHOUSE, "common_text_3015"},
        {FAQSingleType::GLOBAL_ARENA, "arena_text_05"},
        {FAQSingleType::GOLD_GIFT, "chat_packet_help"},
        {FAQSingleType::LOCAL_ARENA, "arena_text_05"},
        {FAQSingleType::RESURGENCE_SPRINGS, "common_text_3461"},
        {FAQSingleType::RESURGENCE_TREE, "common_text_2500"},
        {FAQSingleType::STAR_BRAVE_STATUS, "Soldiers_armor_text_help"},
        {FAQSingleType::WAR_LV, "buildDes_upgrade_brief_301"}};
    const auto found = explanations.find(subject);
    if (found == explanations.end()) return false;
    VeskDShowHelpMsgTip(i18n(found->second));
    return true;
}
void showHelp(const NativeMethod& page, std::string_view parameter, std::string_view subject) {
    if (engine::platform() != engine::Platform::Desktop || !explain(subject)) afterLogin(page, {{parameter, subject}});
}

/// In place of a page that the simulated phone hasn't got.
std::optional<engine::Value> answerPage(SimulatedPhone&, const SimulatedPhone::Call& call) {
    const bool isSection = call.name.ends_with("Section");
    const std::string subject = SimulatedPhone::argument(call, 0, isSection ? "sectionId" : "questionId");
    if (subject == gSDKDef::FAQSingleType::ALLIANCE_WAREHOUSE)  // also the article that the alliance's guide opens
        VeskDShowHelpMsgTip(i18n("alliance_society_guideText") + "\n\n" + i18n("common_text_3015"));
    else if (!explain(subject)) tellOfPhone();
    return engine::Value();
}
const NativeAnswer pages[] = {{"UserSDKManager.showSingleFAQ", answerPage}, {"UserSDKManager.showFAQSection", answerPage},
                              {"UserSDKManager.showFAQ", answerPage},       {"UserSDKManager.showFAQs", answerPage},
                              {"UserSDKManager.showSocial", answerPage},    {"UserSDKManager.showUserCenter", answerPage},
                              {"UserSDKManager.openFeedback", answerPage},  {"UserSDKManager.openSDKLink", answerPage},
                              {"UserSDKManager.openSDKWebLink", answerPage}};

void clickHelp() {
    if (isSDKLogin()) VeskDPlaySound("uicontrol", 32);
}
void openAddress(std::string_view method, std::string_view url) {
    if (isSDKLogin() && engine::platform() == engine::Platform::Desktop) engine::openLink(url);
    else afterLogin({method}, {{"url", url}});
}

const bool listeningToBinding = (engine::onPhone("UserSDKManager_SdkBindCallBack",
                                                 [](const std::string&) {
                                                     const auto tell = [] { VeskDSendMessage(MESSAGE_LORDINFO_BIND_AWARD{}); };
                                                     if (gIsGameInFrontOrBack()) tell();
                                                     else atNextForeground(tell);
                                                 }),
                                 true);
}  // namespace

void showFAQs() {
    clickHelp();
    afterLogin({engine::platform() == engine::Platform::Ios ? "showFAQ" : "showFAQs"});
}
void showFAQSection(std::string_view section) {
    clickHelp();
    showHelp({"showFAQSection"}, "sectionId", section);
}
void showSingleFAQ(std::string_view article) { showHelp({"showSingleFAQ"}, "questionId", article); }
void showSocial() { afterLogin({"showSocial"}); }
void showUserCenter() { afterLogin({"showUserCenter"}); }
void showSwitchAccountView() { afterLogin({"showSwitchAccountView"}); }
void showNewAccountView() { afterLogin({"showNewAccountView"}); }
void showAccountDeletedHintView() { afterLogin({"showAccountDeletedHintView"}); }
void showBindView() { callNative({"showBindView"}); }
bool isAccountBound() { return answerOr(callNative({"isAccountBound", Gives::Truth}), false); }
bool returnAccountBindType(std::string_view platform) {
    return answerOr(callNative({"returnAccountBindType", Gives::Truth}, {{"platform", platform}}), false);
}
void openFeedback(std::string_view source, bool isDirectToFeedback) {
    if (requirePhone()) callNative({"openFeedback"}, {{"source", source}, {"isDirectToFeedback", isDirectToFeedback}});
}
void openSDKWebLink(std::string_view url) { openAddress("openSDKWebLink", url); }
void openSDKLink(std::string_view url) { openAddress("openSDKLink", url); }
void popQuestionnaire(std::string_view url) { callNative({"popQuestionnaire"}, {{"contentUrl", url}}); }
void scoreInAppStore() { callIos({"showStoreReview"}); }
void gotoSettingPushNotification() { callIos({"gotoSettingPushNotification"}); }
bool getPushNotificationState() { return answerOr(callIos({"getPushNotificationState"}), false); }
}  // namespace userSDKManager
