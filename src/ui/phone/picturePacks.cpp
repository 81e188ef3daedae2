#include "ui/phone/picturePacks.h"

#include "base/calendar.h"
#include "base/constants/installation.h"
#include "base/gameMessageManager.h"
#include "base/records/platform.h"
#include "engine/dev/log.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "ui/phone/fabric.h"
#include "ui/phone/language.h"
#include "ui/phone/native.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"

using engine::Platform;
using engine::Value;

static NativeMethod packs(std::string_view method) { return {method, Gives::Nothing, "BgAssetsManager"}; }
static std::string platform() { return std::string(platformName()) + "/"; }
static std::string address() {
    if (userSDKManager::isBeta() || engine::platform() == Platform::Desktop)
        return "http://" + std::string(installationSetting("GAME_PICTURE_TEST_HOST", "127.0.0.1")) + "/yul/hd_res/res/" + platform();
    return "http://" + std::string(installationSetting("GAME_PICTURE_HOST", "127.0.0.1")) + "/hd_res/res/" + platform();
}

static void told(const std::string& json) {
    const Value news = Value::parse(json).value_or(Value{});
    const std::string state = news.value("state", ""), name = news.value("fileName", "");
    if (state == "download_progress") {
        VeskDHDResManager.curFile = name;
        VeskDSendMessage(MESSAGE_FILE_DOWNLOAD_PROGRESS{name});
    }
    if (state == "download_file_success") VeskDSendMessage(MESSAGE_FILE_DOWNLOAD_SUCCESS{name});
    if (state == "download_key_success") {
        engine::setPackMissing(name, false);
        VeskDSendMessage(MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY{name});
    }
    if (state == "download_fileCfg_error" || state == "download_file_fail")
        engine::log(engine::LogLevel::Warning, "pictures", state + ": " + name);
    if (state == "download_fileCfg_error") fabric::allSet("[" + state + "] check [" + name + "] downloadDataCfg or file is upload", {});
    if (state == "download_finish" && VeskDHDResManager.isWiFi && !VeskDIsGameGuide())
        VeskDHDResManager.preTime = serviceFunctions::systemTime();
}
static const bool listeningToPacks = [] {
    engine::onPhone("BgAssetsManager_listener", told);
    return true;
}();

void VeskDInitHDResManager() {
    const std::string folder = engine::playerFolder() + "/", platform(platformName());
    callNative(packs("initData"), {{"url", address()},
                                   {"storagePath", folder + "hd_res/"},
                                   {"resourceDataPath", "bgResource_" + platform + "_Tovrel.data"},
                                   {"resourceDeleteDataPath", folder + "updatePackage/res/bgResource_" + platform + "_delete.data"},
                                   {"count", 3}});
    callNative(packs("setListener"), {{"listener", "BgAssetsManager_listener"}});
    const auto network = engine::ask("device", "network");
    VeskDHDResManager.isWiFi = network && *network == Value("wifi");
    VeskDHDResManager.isInit = true;
}
void VeskDCleanHDResManager() {
    if (VeskDHDResManager.isInit) callNative(packs("clean"));
}

bool VeskDIsFileExistByKey(std::string_view key) { return VeskDHDResManager.isInit && engine::hasPack(key); }
bool VeskDIsFileExistByFileName(std::string_view fileName) { return VeskDIsFileExistByKey(fileName); }
bool VeskDHasBg(std::string_view imgName) { return engine::hasPack("hd_res/singleTextures/" + std::string(imgName)); }
bool VeskDHasActivieyBg(std::string_view imgName) {
    return VeskDHasBg(std::string(imgName) + (engine::platform() == Platform::Android ? ".pkm" : ".png"));
}
