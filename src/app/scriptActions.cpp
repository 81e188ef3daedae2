#include <fmt/format.h>

#include "app/play/command.h"
#include "app/play/script.h"
#include "engine/dev/commands.h"
#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "screens/developer/testPanels/panelTest.h"
#include "ui/developer.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"

// What a tester runs by name or from a file. It is done between two steps of the game, since it makes steps itself.

namespace {
/// A command of the loopback console, else one of the play scripts.
std::string answerTo(const std::string& line) {
    if (engine::hasCommand(play::Words(line).word())) return engine::runCommand(line);
    const play::Answer answer = play::consoleCommand(line);
    return answer.ok ? answer.text : "错误：" + answer.text;
}

void runLine(const std::string& line) {
    engine::log(engine::LogLevel::Info, "script", line);
    if (line.empty()) return;
    engine::postToLoop([line] {
        VeskDSafeCall([&] {
            const std::string answer = answerTo(line);
            engine::log(engine::LogLevel::Info, "script", answer);
            VeskDShowMsgTip(answer.empty() ? "完成" : answer);  // done
        });
    });
}
const CheatAction scriptLine("btnRunScript", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto run = [](const std::string& line, const std::string&) { runLine(line); };
    console.toggleLineForm(console.isShowTQ, {"输入脚本", "无", "执行脚本", run});
});

/// It is read anew each time, so that one may write it meanwhile.
const CheatAction scriptFile("btnLoadTestScript", [](cheatView&, std::string_view) {
    engine::postToLoop([] {
        const std::string file = engine::playerFolder() + "/test.play";
        const auto text = engine::readFile("test.play");
        if (!text) return VeskDShowMsgTip("没有 " + file);  // there is none
        bool isPlayed = false;
        VeskDSafeCall([&] { isPlayed = play::Script(file, *text).play(); });
        VeskDShowMsgTip(isPlayed ? "脚本已完成" : "脚本出错，见日志");  // done; a fault, see the log
    });
});

const play::Command callTest("call", "TEST", [](play::Words& words) {  // of the panel on top, which has no button for it
    const std::string name = words.word();
    basePanel* panel = VeskDCurrentTopPanelFromManager();
    if (!panel || !PanelTest::run(name, *panel)) return play::error("the panel on top has no test " + name);
    return play::Answer();
});
}  // namespace
