/*
 * Gives the developer console its three update buttons, each a CheatAction that toggles a form. A
 * form's furnish callback fills it with drop boxes, and its fetch callback reads the choices and
 * hands an address to capi_replaceSrc_requestNewTrunk with the kind of replacement. The longer way
 * starts a job on the build server, asks for its result every five seconds and fetches the folder
 * once it has succeeded. Servers and the token come from installation settings, and a missing one
 * that goes through needed() stops the action with a message.
 */
#include <fmt/format.h>

#include "base/constants/gameDefines.h"
#include "base/constants/installation.h"
#include "base/constants/svrlist.h"
#include "base/http.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "engine/store/files.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "screens/developer/dropBoxes.h"
#include "screens/developer/replaceSrc.h"
#include "screens/developer/restart.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"

// Buttons of the console that fetch what the developers have changed. Where from is set outside: docs/architecture.md names the settings.

namespace {
using Entries = std::vector<commonDropBox::Entry>;

/// The desktop build lies beside its sources, which show every change by themselves.
bool isDesktop() { return engine::platform() == engine::Platform::Desktop; }

// --- Addresses

constexpr int jobPort = 8080, filePort = 9081;

/// The setting's value; without one the tester is told, and nothing happens.
std::optional<std::string> needed(const char* setting) {
    // An unset setting and an empty one are treated alike: both show the message and return
    // nothing, so callers just leave.
    const std::string_view value = installationSetting(setting);
    if (!value.empty()) return std::string(value);
    lpi_replaceSrc_popErrorMsgBox(fmt::format("没有设置 {}", setting));
    return {};
}
/// A service of this very machine may be named whole, with its own port.
std::string service(std::string_view scheme, std::string_view machine, int port) {
    return machine.starts_with("http://127.0.0.1:") ? std::string(machine) : fmt::format("{}://{}:{}", scheme, machine, port);
}
std::string dataUpdate(std::string_view address, std::string_view folder) {
    // The folder is the entire query, without a key, and is encoded because it may hold spaces or
    // Chinese characters.
    return fmt::format("{}/dataUpdate?{}", address, engine::urlEncode(folder));
}

// --- The build server prepares a developer's folder

struct RemoteBuild {
    // Copied by value into every callback, so no step depends on the one before still being alive.
    // The console is held weakly, so that a running build does not keep it open, while the box is
    // held firmly until it has been closed.
    std::string server, folder;
    engine::WeakRef<cheatView> console;
    engine::Ref<commonPromptBox> waiting;  // covers the console until the build has ended

    std::string job() const {
        // The default name is already percent-encoded and job() does not encode it again, so a
        // name from the setting must come encoded too.
        constexpr std::string_view refreshTables = "%E2%98%86%E2%98%85%E5%88%B7%E6%96%B0%E9%85%8D%E7%BD%AE%E2%98%85%E2%98%86";
        return service("https", server, jobPort) + "/view/update/job/" + std::string(installationSetting("GAME_BUILD_JOB", refreshTables));
    }
    void fail(std::string_view why) const {
        // Usable only after startBuild has set the box. The box is closed first, so that the
        // reason is not shown behind it.
        waiting->closePanel();
        VeskDShowMsgBox(why, "确定");
    }
};

void askForResult(const RemoteBuild& build);

void waitForResult(const RemoteBuild& build) {
    cheatView* console = build.console.get();
    // With the console gone there is no node to run the delay on, so the waiting ends and the box
    // is closed.
    if (!console) return build.waiting->closePanel();
    // Together with askForResult this forms a loop without a limit on the number of rounds. The
    // first question also comes five seconds after the start, which gives the new build time to
    // become the job's lastBuild.
    console->node().run(engine::sequence({engine::delay(5), engine::call([build] { askForResult(build); })}));
}

void askForResult(const RemoteBuild& build) {
    const auto judge = [build](const engine::Value& reply) {
        const std::string result = reply.value("result", "");
        // An answer that is no JSON object, such as an error page, must be caught before the
        // result is judged; its empty result would otherwise count as a build still running.
        if (!reply.json().starts_with('{')) return build.fail("更新失败，服务器的回答无法识别。");  // no record
        if (result == "FAILURE") return build.fail("更新失败，请检查输入名。");
        // Neither success nor failure means another round of waiting, and the box stays open.
        if (result != "SUCCESS") return waitForResult(build);
        build.waiting->closePanel();
        capi_replaceSrc_requestNewTrunk(service("https", build.server, filePort) + "/src/" + engine::urlEncode(build.folder),
                                        gReplaceType::persional);
    };
    // Asks for the result field alone instead of the whole build record. A request that fails ends
    // the waiting at once and is not repeated.
    VeskDHttpRequest(judge, build.job() + "/lastBuild/api/json?tree=result",
                     {.errCallBack = [build](auto&) { build.fail("更新失败，服务器没有回答。"); }});
}

void startBuild(RemoteBuild build) {
    const auto token = needed("GAME_BUILD_TOKEN");
    if (!token) return;
    const std::string url = fmt::format("{}/buildWithParameters?token={}&delay=0sec&cause={}&FOLDERNAME={}", build.job(),
                                        engine::urlEncode(*token), paymentManager::createOrderID(), engine::urlEncode(build.folder));
    // The reply means only that the job was accepted; its text is not used. The lambda is mutable
    // because it puts the new box into its own copy of build, which is then passed on through the
    // rounds.
    VeskDHttpRequestText(
        [build](const std::string&) mutable {
            // Leaves before the box is opened, as there is no console left to wait on.
            if (!build.console.get()) return;
            // The tester cannot close this box, so every way out of the waiting has to call
            // closePanel.
            build.waiting = &VeskDShowMsgBox("正在更新...", "请等待", {}, {}, {.canNotClose = true, .canNotBtnClose = true});
            waitForResult(build);
        },
        url);
}

void askForFolder(cheatView& console) {
    // The console may be closed while the input box is open, hence the weak reference. An empty
    // name does nothing, and neither does the desktop build.
    const auto confirmed = [console = engine::WeakRef(&console)](const std::string& folder) {
        if (folder.empty() || isDesktop()) return;
        if (const auto server = needed("GAME_BUILD_SERVER")) startBuild({*server, folder, console, {}});
    };
    VeskDInputBox({.title = "输入你的目录名字",
                   .text = std::string(installationSetting("GAME_BUILD_FOLDER")),
                   .detail = "do anything u like :)",
                   .maxLength = 8,
                   .handler = confirmed});
}

// --- One of the folders that it has

Entries foldersIn(const std::string& reply) {
    constexpr std::string_view space = " \t\r\n";
    Entries folders;
    if (reply.empty()) return folders;
    for (const std::string_view piece : VeskDStringSplit(reply, ",")) {
        // Trims both ends: " maps\r\n" begins at 1, its last letter is at 4, and 4 characters
        // remain. For a piece of nothing but blanks, begin becomes the piece's size and the result
        // is an empty name, which chooseFolder later ignores.
        const size_t begin = std::min(piece.find_first_not_of(space), piece.size());
        const std::string folder(piece.substr(begin, piece.find_last_not_of(space) + 1 - begin));
        folders.push_back({folder, {{"path", folder}}});
    }
    return folders;
}

void chooseFolder() {
    const auto server = needed("GAME_BUILD_SERVER");
    if (!server) return;
    const std::string files = service("https", *server, filePort);
    const auto fetch = [files](int answer, commonPromptBox& box) {
        // The choice is read when the box is answered and not before. If the list has not arrived
        // or nothing is chosen, the path stays empty and nothing is fetched.
        const auto* chosen = chosenIn(box.node(), "DropBox_folder");
        const std::string path = chosen ? chosen->data.value("path", "") : "";
        if (answer == MSGBOX_CALLBACK_YES && !path.empty() && !isDesktop())
            capi_replaceSrc_requestNewTrunk(dataUpdate(files, path), gReplaceType::persional);
    };
    commonPromptBox& box = VeskDShowMsgBox("请选择你的文件夹名字\n\n\n", i18n("common_text_204"), {}, fetch);  // room for the list below it
    engine::Node& card = *box.layoutRoot();
    const auto folders = addDropBox(card, {.name = "DropBox_folder", .at = {card.size().w / 2, card.size().h / 2}});
    // The box opens at once with an empty list, which is filled when the reply comes. The weak
    // reference covers a box that was closed in the meantime.
    VeskDHttpRequestText(
        [folders = engine::WeakRef<commonDropBox>(folders)](const std::string& reply) {
            if (!folders.get()) return;
            folders.get()->initData(foldersIn(reply));
            folders.get()->initView();
        },
        files + "/getFolderList");
}

// --- The forms

void clearReplacement(cheatView& console, std::string_view kind) {
    engine::removeFiles(kind);
    // Looks again after removing, because the restart must not happen while old files would still
    // be used. Whatever is left leads to the message instead.
    if (!engine::listFiles(kind).empty()) return lpi_replaceSrc_popErrorMsgBox(fmt::format("无法清空 {}", kind));
    VeskDShowMsgTip("清空成功，3秒后重启！");
    // The delay leaves time to read the message, which names the same three seconds, so both must
    // change together.
    console.node().run(engine::sequence({engine::delay(3), engine::call([] { capi_replaceSrc_launchReloadScript(); })}));
}

const CheatAction updateEntry("btnUpdateClick", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    // Holds the console by reference for the buttons inside the form, so the form must not outlive
    // its console.
    const auto furnish = [&console](engine::Node& place) {
        engine::Node& controls = place.add(VeskDCreateCSBNode("hotUpdateControls"));
        controls.setAnchor({0.5f, 1});
        controls.setPosition({0, -35});
        // Finds a button of the loaded layout by name and gives it a title, a sound and an action.
        // The names must match those in hotUpdateControls.
        const auto bind = [&controls](std::string_view name, std::string_view title, engine::Fn<> run) {
            auto& button = engine::part<engine::Button>(controls, name);
            button.setTitle(title);
            button.onClick([run = std::move(run)] {
                VeskDPlaySound();
                run();
            });
        };
        bind("Button_develop", "更新表（旧）", [&console] { askForFolder(console); });
        bind("Button_plan", "更新表（新）", chooseFolder);
        // persional holds what was fetched from a developer's folder and version what came from
        // the other forms, so the two can be cleared separately.
        bind("Button_data", "清空个人配置", [&console] { clearReplacement(console, gReplaceType::persional); });
        bind("Button_QA", "清空版本配置", [&console] { clearReplacement(console, gReplaceType::version); });
        bind("Button_help", "帮助",
             [] { VeskDShowMsgBox("第一步:选择程序员\n第二步:选择更新内容", "OK", {}, {}, {.align = engine::Align::Left}); });

        Entries machines;
        // The title is for the tester, while the ip in the data is what fetch builds the address
        // from.
        for (const gSvrlist::Machine& machine : gSvrlist::ipConfig()) machines.push_back({machine.name, {{"ip", machine.ip}}});
        addDropBox(place, {.name = "DropBox_machine", .at = {-145, 0}}, std::move(machines));
        addDropBox(place, {.name = "DropBox_content", .at = {145, 0}, .hasSlider = false},
                   {{"src", {}}, {"res_ios", {}}, {"res_android", {}}, {"all_ios", {}}, {"all_android", {}}});
    };
    const auto fetch = [](engine::Node& place) {
        const auto *machine = chosenIn(place, "DropBox_machine"), *content = chosenIn(place, "DropBox_content");
        if (machine && content && !isDesktop())
            capi_replaceSrc_requestNewTrunk(service("https", machine->data.value("ip", ""), filePort) + "/" + content->name,
                                            gReplaceType::version);
    };
    console.toggleForm(console.panel_update, console.isShowUpdate, {"更新", furnish, fetch, 350});
});

const CheatAction updateTables("btnUpdateList", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto furnish = [](engine::Node& place) {
        Entries designers;
        for (const std::string_view designer : gSvrlist::planList()) designers.push_back({std::string(designer), {}});
        addDropBox(place, {.name = "DropBox_designer"}, std::move(designers));
    };
    const auto fetch = [](engine::Node& place) {
        const auto* designer = chosenIn(place, "DropBox_designer");
        if (!designer || isDesktop()) return;
        // Asked for last, so that the message about a missing setting appears only when there is
        // something to fetch. Unlike the build server, this one is reached by http.
        if (const auto server = needed("GAME_TABLE_SERVER"))
            capi_replaceSrc_requestNewTrunk(dataUpdate(service("http", *server, filePort), designer->name), gReplaceType::version);
    };
    // Uses the same panel and flag as updateCode below, so the two forms share one place in the
    // console.
    console.toggleForm(console.panel_changeUser, console.isShowChangeUser, {"更新", furnish, fetch});
});

/// "LABEL=HOST:PORT,..."
Entries codeMachines() {
    Entries machines;
    for (const std::string_view machine : VeskDStringSplit(installationSetting("GAME_CODE_MACHINES"), ","))
        if (const size_t equals = machine.find('='); equals != std::string_view::npos)
            machines.push_back({std::string(machine.substr(0, equals)), {{"address", machine.substr(equals + 1)}}});
    return machines;
}
const CheatAction updateCode("btnUpdateCode", [](cheatView& console, std::string_view) {
    VeskDPlaySound();
    const auto furnish = [](engine::Node& place) {
        // The title is sent to the server as the folder, so it is part of the request and must not
        // be translated.
        addDropBox(place, {.name = "DropBox_content", .at = {-145, 0}}, {{"更新代码测试", {}}});
        addDropBox(place, {.name = "DropBox_machine", .at = {145, 0}}, codeMachines());
    };
    const auto fetch = [](engine::Node& place) {
        const auto *content = chosenIn(place, "DropBox_content"), *machine = chosenIn(place, "DropBox_machine");
        // The address already carries its port, so service() is not used here. This form does not
        // ask isDesktop(), so it also fetches in the desktop build.
        if (content && machine)
            capi_replaceSrc_requestNewTrunk(dataUpdate("http://" + machine->data.value("address", ""), content->name),
                                            gReplaceType::version);
    };
    console.toggleForm(console.panel_changeUser, console.isShowChangeUser, {"更新", furnish, fetch});
});
}  // namespace
