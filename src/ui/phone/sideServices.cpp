#include "ui/phone/sideServices.h"

#include "base/constants/installation.h"
#include "base/constants/SDKDef.h"
#include "base/http.h"
#include "base/records/serverTime.h"
#include "base/settings.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/text/language.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "state/player/accountExtCtrl.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/baseView.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/language.h"
#include "ui/phone/userSDKManager.h"

namespace {
std::string setting(const char* name, std::string_view otherwise = {}) { return std::string(installationSetting(name, otherwise)); }

bool isTestBuild() { return userSDKManager::isBeta() || engine::platform() == engine::Platform::Desktop; }
std::string noticeService() { return setting(isTestBuild() ? "GAME_NOTICE_TEST_ADDRESS" : "GAME_NOTICE_ADDRESS"); }

std::string productYul() { return setting("GAME_PRODUCT_YUL", "100000001"); }
std::string productWib() {
    return userSDKManager::isKO() ? setting("GAME_PRODUCT_KOREA", "100000003") : setting("GAME_PRODUCT_WIB", "100000002");
}

int64_t now() { return int64_t(engine::wallSeconds()); }
int64_t kingdomOf(std::optional<int64_t> kid) {
    return kid ? *kid : VeskDConfigGet(Config::LoginView_setKingdomID).value_or(gametop::getKingdomID());
}

/// The signed question whether there is a notice.
std::string noticeCheck(const engine::Value& about, int64_t time) {
    const std::string data = about.json(),
                      sign = engine::md5("getnotice" + std::to_string(time) + data + "system" + setting("GAME_NOTICE_KEY"));
    return engine::urlEncode(
        engine::Value{{"action", "getnotice"}, {"createtime", time}, {"data", data}, {"source", "system"}, {"sign", sign}}.json());
}

/// The address that the notice page names for players to open; empty when it isn't a safe one.
std::string linkOf(const std::string& page) {
    static constexpr std::string_view before = R"(<meta name="_link" value=")", after = R"("/>)";
    const size_t found = page.rfind(before);
    if (found == std::string::npos) return {};
    const size_t begin = found + before.size(), end = page.find(after, begin);
    const std::string link = page.substr(begin, end == std::string::npos ? 0 : end - begin);
    return link.starts_with("https://") ? link : "";
}
}  // namespace

std::string VeskDGetWebMaintainURL(int64_t kid, std::string_view lang) {
    const bool isYul = userSDKManager::isAR();
    return noticeService() + "/game/eventnotice/notice" + (isYul && !isTestBuild() ? "/" : "") +
           "?appid=" + (isYul ? productYul() : productWib()) + "&kid=" + std::to_string(kid) + "&lang=" + std::string(lang);
}

void VeskDHttpMaintainReq(std::optional<int64_t> kid, std::optional<int64_t> time) {
    const std::string url = VeskDGetWebMaintainURL(kingdomOf(kid), engine::language());
    VeskDHttpRequestText(
        [time](const std::string& page) {
            const bool noNotice = engine::Value::parse(page).has_value();
            if (noNotice || VeskDSearchPanelFromManagerByName("commonSystemMsgBox")) return;
            VeskDOpenPanel("commonMaintainView", {{"time", time.value_or(now())}, {"page", page}, {"link", linkOf(page)}});
            userSDKManager::logEvent(gSDKDef::TDonEvent::server_maintain);
        },
        url);
}

void VeskDPostCheckMaintain(std::optional<int64_t> kid, std::optional<int64_t> time) {
    if (noticeService().empty()) return;  // nobody has set it up
    const int64_t kingdom = kingdomOf(kid), at = time.value_or(now());
    const std::string product = userSDKManager::getAppID();
    const std::string check =
        noticeCheck({{"action", "getnotice"}, {"appid", product}, {"kid", kingdom}, {"lang", engine::language()}}, at);
    VeskDHttpRequest(
        [kingdom, at](const engine::Value& answer) {
            if (answer.value("status", 0) == 1) VeskDHttpMaintainReq(kingdom, at);
        },
        noticeService() + "/api/send/unit", {.method = "POST", .postData = check});
}

void VeskDGetWebMaintainCheckURL(engine::Fn<const engine::HttpReply&, int64_t, const std::string&> callBack, std::optional<int64_t> kid,
                                 std::string lang) {
    const int64_t kingdom = kingdomOf(kid);
    if (lang.empty()) lang = engine::language();
    const std::string check = noticeCheck({{"appid", productWib()}, {"kid", kingdom}, {"lang", lang}}, now());
    engine::http(
        {.url = noticeService() + "/api/send/unit/", .method = "POST", .body = check, .headers = {{"Content-Type", "application/json"}}},
        engine::ownerKey("noticeCheck"), [callBack, kingdom, lang](const engine::HttpReply& reply) { callBack(reply, kingdom, lang); });
}

void VeskDPostGiftUIOpen(int64_t rid) {
    HttpOptions::Form form = {
        {"click", "1"},
        {"createtime", std::to_string(serverTime())},
        {"game", VeskDGetPackageName()},
        {"gid", std::to_string(rid)},
        {"level", std::to_string(VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().level)},
        {"platform", std::string(platformName())},
        {"serverid", std::to_string(gametop::getKingdomID())},
        {"uid", std::to_string(VeskDGetCtrl<accountExtCtrl>().getAccountPid())},
        {"usercenterid", userSDKManager::userid()},
    };
    std::string signedText;
    for (const auto& [name, value] : form) {
        if (value.empty() || value == "0") return;
        signedText += value;
    }
    form.push_back({"sign", engine::md5(signedText + setting("GAME_GIFT_BAG_KEY"))});
    VeskDHttpRequestText({}, setting("GAME_GIFT_BAG_ADDRESS", "https://127.0.0.1") + "/index.php?m=api&c=GiftBag&a=Index",
                         {.method = "POST", .postData = form});
}

void VeskDGetHTTPPic(std::string url, std::string fileName, engine::Node* parent, std::optional<engine::Size> size) {
    const engine::OwnerId owner = parent ? parent->id() : engine::ownerKey("VeskDGetHTTPPic");
    engine::download(std::move(url), std::move(fileName), owner, [=](bool came, const std::string& file) {
        if (came && parent)
            engine::loadPicture(file, owner, [=](bool loaded) {
                if (!loaded) return;
                auto& picture = parent->add(engine::create<engine::Image>());
                picture.setFrame(file);
                picture.setAnchor({0.5f, 0.5f});
                picture.setPosition({parent->size().w / 2, parent->size().h / 2});
                if (size) picture.setSize(*size);
            });
    });
}
