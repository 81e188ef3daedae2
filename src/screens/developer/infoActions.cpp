/*
 * Registers console buttons that gather facts about the client or the player and show them in a
 * message box, a tip, a scrolling view or the log. Each button is a constant that pairs a handle
 * with a lambda, and the lambdas here use neither the console nor the text handed to them. The two
 * folder buttons share namesIn and showText, while the others fetch their figures and format them
 * on the spot.
 */
#include <fmt/format.h>

#include <filesystem>

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/dev/inventory.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/text/language.h"
#include "engine/widget/widgets.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/mailItemDetailFightDefense.h"
#include "state/kingdom/effects.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/links.h"
#include "ui/phone/picturePacks.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"

// Buttons of the console that tell how the client or the player stands.

namespace {
// --- Folders

/// Each name in a line of its own.
std::string namesIn(const std::string& folder) {
    // A folder that lists no names gives an empty string, so only the caller's heading is seen
    // then.
    std::string lines;
    for (const std::string& name : engine::listFiles(folder)) lines += "【" + name + "】\n";
    return lines;
}

// A new view for each call, filled before it is shown.
void showText(const mailItemDetailFightDefense::Detail& detail) {
    const auto viewer = engine::create<mailItemDetailFightDefense>();
    viewer->initWithFightDetail(detail);
    viewer->show();
}

// A folder is told twice: by name in the main text, and with its contents in a block of otherMsg,
// which the view puts below. Only one level is opened, so a folder within a folder appears as a
// mere name.
const CheatAction pictures("btnPNGClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    const std::string root = "hd_res/";
    mailItemDetailFightDefense::Detail detail{"当前下载文件：" + VeskDHDResManager.curFile + "\n可写目录下的文件：\n", {}};
    // Handed to is_directory so that it doesn't throw. An entry that can't be examined counts as
    // no folder, and the error itself isn't looked at.
    std::error_code none;
    for (const std::string& name : engine::listFiles(root)) {
        // Leaves out hidden entries on this level only; namesIn lists whatever it is given.
        if (name.starts_with('.')) continue;
        detail.fightDetail += "【" + name + "】\n";
        // The standard library needs the whole path, so the player's folder goes in front, while
        // listFiles gets the path without it.
        if (std::filesystem::is_directory(engine::playerFolder() + "/" + root + name, none))
            detail.otherMsg.push_back("\n文件夹名：" + name + "\n" + namesIn(root + name));
    }
    showText(detail);
});

const CheatAction testUpdate("btnTestUpdateClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    // The braces build a Detail: the first text is the main one, the second the single entry of
    // otherMsg.
    showText({"测试内更包：" + namesIn("updateTest"), {"代码文件：" + namesIn("updateTest/src/app/game")}});
});

// --- Times and figures

const CheatAction loginTimes("btnLoginTimeClick", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    const userSDKManager::TimeInfo& times = userSDKManager::timeInfo();
    // End less beginning, with four decimals: from 2.5 to 3.75 gives "1.2500". The figure of t_res
    // doesn't pass through here, as it is a sum already kept in taccu.
    const auto took = [](const userSDKManager::Interval& phase) { return fmt::format("{:.4f}", phase.tend - phase.tbegin); };
    VeskDShowMsgBox(
        fmt::format("登陆总共耗时:{}, sdk耗时:{}, 登陆服耗时:{}, 游戏服登陆耗时:{}, 游戏服数据下发耗时:{}, res计算累计耗时:{:.4f}, "
                    "创建mainUI耗时:{}, 创建内城耗时:{}, 内城创建后其它特效等耗时:{}",
                    took(times.t_total), took(times.t_sdk), took(times.t_login), took(times.t_gamelogin), took(times.t_gamedata),
                    times.t_res.taccu, took(times.t_mainui), took(times.t_maincity), took(times.t_maincityp)),
        i18n("common_text_204"));
});

const CheatAction highestPower("btnhistMaxFc", [](cheatView&, std::string_view) {
    const auto& lord = VeskDGetCtrl<lordInfoCtrl>();
    VeskDShowHelpMsgTip(fmt::format("历史最高战力：{}\n\n士兵历史最高战力：{}", formatnumberthousands(lord.getHistMaxFc()),
                                    formatnumberthousands(lord.getHistMaxArmyFc())),
                        {.align = engine::Align::Centre});
});

/// The "12.10" in "12.10.3".
std::string majorAndMinor(const std::string& version) {
    // Where the digits that start at "from" end. If they reach the end of the text, the search
    // gives npos, the largest size_t, and min turns that into the text's size.
    const auto endOfDigits = [&](size_t from) { return std::min(version.find_first_not_of("0123456789", from), version.size()); };
    // In "12.10.3" major is 2, the second search starts at 3 behind the separator, and minor is 5,
    // so five characters are kept. The inner min holds the start within the text when nothing
    // follows the first number.
    const size_t major = endOfDigits(0), minor = endOfDigits(std::min(major + 1, version.size()));
    // Both numbers need at least one digit: "12" and "12." give an empty text, on which the caller
    // shows no tip.
    return major > 0 && minor > major + 1 ? version.substr(0, minor) : "";
}
const CheatAction rating("btnStarIOS", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    // An unknown version becomes "0.0.0" and is cut to "0.0", so the tip appears in that case too.
    const std::string version = userSDKManager::getDeviceOSVersion().value_or("0.0.0"), part = majorAndMinor(version);
    // The tip shows the cut text and the number read from it side by side, since they can differ:
    // "12.10" reads as 12.1, the same as "12.1". The shop is opened whether or not there is a tip.
    if (!part.empty())
        VeskDShowMsgTip(fmt::format("获取版本:{},截取版本:{},tonumber={}", version, part, std::strtod(part.c_str(), nullptr)));
    VeskDGoToAppStore();
});

/// What he has at the moment, in the log.
const CheatAction bonuses("btnNewBuffTest", [](cheatView&, std::string_view) {
    std::string lines = "NewBuff测试";
    // All effects go into one log entry, a line for each, unlike the textures below, which get an
    // entry apiece.
    for (const auto& [effect, value] : effectsOf(Realm::seen(), Realm::seen().uid())) lines += fmt::format("\n{}: {}", effect, value);
    engine::log(engine::LogLevel::Info, "buffs", lines);
    VeskDShowMsgTip("已写入日志");  // it is in the log
});

// --- Layouts and pictures

const CheatAction layouts("btnValidCCS", [](cheatView&, std::string_view) {
    VeskDPlaySound();
    const std::vector<std::string> missing = engine::missingLayouts();
    // With no layout missing, the click gives its sound and nothing else.
    if (missing.empty()) return;
    // The heading holds the number of missing layouts and a label chosen by the reading direction
    // of the present language.
    std::string text = fmt::format("-------以下{}个csb缺失{}------", missing.size(), engine::readsRightToLeft() ? "(阿语)" : "(英语)");
    for (const std::string& name : missing) text += "\n" + name;
    VeskDShowMsgBox(text, i18n("common_text_204"));
});
const CheatAction layoutCache("btnShowCCS", [](cheatView&, std::string_view) {
    VeskDShowMsgTip("CCS缓存已关闭");  // this client has no cache of built layouts, so there are no figures
});

const CheatAction textures("btnTextureInfo", [](cheatView&, std::string_view) {
    // Raised before it is printed, so the entries count from 1 and start afresh with each click.
    int number = 0;
    for (const std::string& line : engine::describeTextures())
        engine::log(engine::LogLevel::Info, "textures", fmt::format("{}: {}", ++number, line));
    VeskDShowMsgTip("已写入日志");
});
}  // namespace
