#include <fmt/format.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <random>

#include "app/MyApp.h"
#include "app/play/endWatch.h"
#include "app/play/lostAnswers.h"
#include "app/play/script.h"
#include "app/play/secondTaps.h"
#include "app/play/thumb.h"
#include "app/play/tour.h"
#include "app/quickDevelop.h"
#include "base/constants/edition.h"
#include "base/constants/installation.h"
#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "engine/dev/log.h"
#include "engine/loop/crew.h"
#include "engine/loop/memory.h"
#include "engine/render/render.h"
#include "engine/sound/tones.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "ui/panels/panels.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/viewClass.h"

namespace {
constexpr float tidySeconds = 5;      // a change of scene leaves holes in the heap
constexpr float idleCodeSeconds = 1;  // a new screen may wake 25 MB of the renderer's compiler

constexpr const char* usage = R"(./run [OPTION...]      opens the client on the embedded realm
  --start NAME         in a realm of its own, from this state: fresh, newcomer, or one of res/realm/starts/
  --panel NAME         with this screen open, filled with
  --open JSON          this record instead of its example
  --lang CODE          in this language: ar, en, ...
  --edition NAME       of this edition: yul or wib
  --height N           with a screen N points high, 853 to 1386
  --phone KIND         on a simulated phone: android or ios
  --build developer    with buttons for tests and cheats, a console, and your edits shown while it runs; or beta, release
  --realm FOLDER       with the kingdom that is saved there, as FOLDER/realm/kingdom.db
  --screenshot FILE    draws one picture, without a window, and ends
  --commands FILE      plays a script, without a window, and ends; the command 'help' lists what it can say.
                       With - it plays each line that comes in: see tools/play
  --thumb N            whose taps miss the middle of their targets, for each N otherwise
  --report FILE        checks every screen on the script's way, and writes there what it finds: see tools/tour
  --pictures FOLDER    with a picture of each
  --lost FOLDER        instead loses the answer to each request once, unless FOLDER says that it was lost before
  --ended FOLDER       instead leaves each screen open until what it is about has ended, once for each file in FOLDER
  --twice FOLDER       instead does each thing twice while its answer is late, once for each file in FOLDER
  --list-panels        names every screen
)";

constexpr std::string_view asTold = "-";            // instead of a script's name
constexpr std::string_view panelStart = "veteran";  // so that a screen's example shows real content
constexpr float coarse = 0.5f;                      // pixels in a point: enough to judge a screen by, and painted in a tenth of the time

using Fault = std::optional<std::string>;

struct Options {
    std::map<std::string, std::string, std::less<>> given;
    const std::string& operator[](std::string_view name) const { return valueIn(given, name); }
    bool has(std::string_view name) const { return given.contains(name); }
};

int fail(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    return 2;
}

/// "--name value" and "--name=value".
Fault read(int count, char** arguments, Options& options) {
    static const std::set<std::string_view> valued = {"panel",    "open",  "lang",  "edition",    "height",   "start",
                                                      "phone",    "build", "realm", "screenshot", "commands", "report",
                                                      "pictures", "lost",  "thumb", "twice",      "ended"},
                                            plain = {"list-panels", "help"};
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        const size_t equals = std::min(argument.find('='), argument.size());
        const std::string_view name = argument.starts_with("--") ? argument.substr(2, equals - 2) : "";
        if (plain.contains(name)) options.given.emplace(name, "");
        else if (!valued.contains(name)) return "Unknown option " + std::string(argument) + ".\n" + usage;
        else if (equals < argument.size()) options.given.emplace(name, argument.substr(equals + 1));
        else if (i + 1 < count) options.given.emplace(name, arguments[++i]);
        else return "The option " + std::string(argument) + " needs a value.";
    }
    return {};
}

std::string homeFolder() {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return data && *data ? std::string(data) + "/oasis-kingdom" : std::string(home ? home : ".") + "/.local/share/oasis-kingdom";
}

bool canWriteTo(const std::string& folder) {
    std::error_code none;
    std::filesystem::create_directories(folder, none);
    return access(folder.c_str(), W_OK) == 0;
}

bool holdsASave(const std::string& folder) {
    std::error_code absent;
    return !std::filesystem::is_empty(std::filesystem::path(folder) / Realm::Options().folder, absent) && !absent;
}

// --- What the options ask for. Each step gives its fault, if it has one.

/// Its first lines count as options.
Fault readScript(Options& options, play::Script& script) {
    if (!options.has("commands") || options["commands"] == asTold) return {};
    std::ifstream in(options["commands"]);
    if (!in || std::filesystem::is_directory(options["commands"])) return "Can't read " + options["commands"];
    script = play::Script(options["commands"], std::string(std::istreambuf_iterator<char>(in), {}));
    if (!script.phone.empty()) options.given["phone"] = script.phone;
    if (!script.start.empty()) options.given["start"] = script.start;
    return {};
}

Fault chooseStart(Options& options) {
    const std::vector<std::string> starts = play::startNames();
    const bool saved = options.has("realm") && holdsASave(options["realm"]);
    if (options.has("panel") && !saved && std::ranges::count(starts, panelStart)) options.given.emplace("start", panelStart);
    if (!options.has("start")) return {};
    if (!std::ranges::count(starts, options["start"]))
        return fmt::format("No start is called {}; there are {}.", options["start"], fmt::join(starts, ", "));
    if (saved) return "The folder " + options["realm"] + " holds a saved realm, and a start would change it.";
    return {};
}

Fault choosePhone(const Options& options) {
    static const std::map<std::string, engine::Platform, std::less<>> phones = {{"android", engine::Platform::Android},
                                                                                {"ios", engine::Platform::Ios}};
    if (!options.has("phone")) return {};
    const auto phone = phones.find(options["phone"]);
    if (phone == phones.end()) return "--phone takes android or ios.";
    SimulatedPhone::running().start(phone->second);
    return {};
}

/// Tables that are made before main() follow the edition, so any other than theirs needs a new beginning.
Fault chooseEdition(const Options& options, char** arguments) {
    const std::string asked(options.has("edition") ? options["edition"] : installationSetting("GAME_EDITION", "yul"));
    if (asked != "yul" && asked != "wib") return "Unknown edition " + asked + ": yul or wib.";
    if (!options.has("edition") || asked == byEdition("yul", "wib")) return {};
    setenv("GAME_EDITION", asked.c_str(), true);
    unsetenv("GAME_CHANNEL");  // it would settle the edition too
    execv("/proc/self/exe", arguments);
    return "Can't start again for the edition " + asked + ".";
}

/// The players' game, unless an option asks for what only developers have.
Fault chooseBuild(Options& options) {
    static const std::map<std::string, engine::Build, std::less<>> builds = {
        {"developer", engine::Build::Developer}, {"beta", engine::Build::Beta}, {"release", engine::Build::Release}};
    options.given.emplace("build", options.has("panel") || options.has("commands") ? "developer" : "release");
    const auto build = builds.find(options["build"]);
    if (build == builds.end()) return "--build takes developer, beta or release.";
    engine::setBuild(build->second);
    return {};
}

bool wantsWindow(const Options& options) { return !options.has("screenshot") && !options.has("commands"); }

/// Whether it is the player's own game that he goes on with.
bool isOwnGame(const Options& options) { return wantsWindow(options) && !options.has("start"); }

std::string playerFolder(const Options& options) {
    return options.has("realm") ? options["realm"] : isOwnGame(options) ? homeFolder() : "";
}

Fault startClient(const Options& options) {
    ClientStart start;
    start.engine.window = wantsWindow(options);
    start.engine.title = "Oasis Kingdom";
    start.engine.language = options["lang"];  // without one the player's choice
    if (options.has("lang") && !gSDKDef::ClientLanguage(options["lang"]))
        return "--lang takes ar, en or another language's code, not " + options["lang"];
    if (start.engine.window) start.engine.height = 0;
    if (options.has("height")) {
        start.engine.height = std::strtof(options["height"].c_str(), nullptr);
        if (!(start.engine.height >= engine::lowestScreen && start.engine.height <= engine::highestScreen))
            return fmt::format("--height takes {} to {}, not {}", engine::lowestScreen, engine::highestScreen, options["height"]);
    }
    if (options.has("report") && !options.has("pictures")) start.engine.pixelsPerPoint = coarse;
    if (options["commands"] == asTold) start.engine.pixelsPerPoint = 1;  // who taps at a picture reads its points off it
    start.playerFolder = playerFolder(options);
    if (start.engine.window) start.settingsFolder = homeFolder();
    start.realm.clockByHand = !start.engine.window;
    if (isOwnGame(options)) start.realm.seed = std::random_device()();  // else every new kingdom would have the same luck
    start.showsLogin = options["start"] == play::newcomerStart || (isOwnGame(options) && !options.has("panel"));
    if (!start.engine.window && !start.playerFolder.empty() && !canWriteTo(start.playerFolder))  // in a window the game itself says so
        return "Can't write to the folder " + start.playerFolder + ", where the realm is kept.";
    if (!start.engine.window) engine::skipTones(), engine::liveBySteps();
    const Realm::Opening opening = MyApp::run(start);
    if (start.engine.window) engine::showIcon("gameIcon");
    if (opening != Realm::Opening::Opened) {
        if (start.engine.window) engine::runLoop();  // until he has read why
        return opening == Realm::Opening::InUse ? "Another client is running on " + start.playerFolder + "."
               : opening == Realm::Opening::Newer
                   ? "A later version has saved the realm in " + start.playerFolder + "; it was left as it is."
                   : "The realm in " + start.playerFolder + " can't be opened; it was left as it is.";
    }
    if (!engine::worksAlone()) {
        engine::scheduler().once(engine::ownerKey("memory"), 1, engine::returnFreedMemory);
        engine::scheduler().every(engine::ownerKey("memory"), tidySeconds, [](float) { engine::returnFreedMemory(); });
        engine::scheduler().every(engine::ownerKey("memory"), idleCodeSeconds, [](float) { engine::returnIdleCode(); });
    }
    const play::Answer begun = options.has("start") ? play::leadTo(options["start"]) : play::Answer();
    return begun.ok ? Fault() : begun.text;
}

/// Whoever tells it what to do may still ask for them.
bool makesCopies(const Options& options, const play::Script& script) {
    const auto takesUpOffers = [](const play::Script::Line& line) { return line.text.find("offers ") != line.text.npos; };
    return options.has("pictures") || options.has("lost") || options.has("twice") || options.has("ended") ||
           options["commands"] == asTold || std::ranges::any_of(script.lines, takesUpOffers);
}

bool playScript(const play::Script& script, const Options& options) {
    play::setThumb(uint32_t(std::strtoul(options["thumb"].c_str(), nullptr, 10)));
    if (options["commands"] == asTold) return play::playAsTold(), true;
    if (options.has("lost")) {
        const play::LostAnswers lost(options["report"], options["lost"]);
        return script.play();
    }
    if (options.has("ended")) {
        const play::EndWatch watch(options["report"], options["ended"]);
        return script.play();
    }
    if (options.has("twice")) {
        const play::SecondTaps taps(options["report"], options["twice"]);
        return script.play();
    }
    if (!options.has("report")) return script.play();
    play::Tour tour(options["report"], options["pictures"]);
    const bool passed = script.play();
    if (passed) tour.finish();
    else tour.picture("failed-" + std::filesystem::path(script.file).stem().string());
    return passed;
}

Fault takeScreenshot(const std::string& file) {
    play::wait(1.5f);
    if (!play::takePicture(file)) return "Can't write " + file;
    if (engine::errorsLogged()) return "The picture was drawn, but something on the way was faulty: see the lines above.";
    return {};
}

/// With which it starts again, in the realm that it has now if that is kept. The panel apart: it is the one that is open then.
std::vector<std::string> argumentsOf(Options options) {
    if (const std::string folder = playerFolder(options); !folder.empty()) {
        options.given["realm"] = folder;
        options.given.erase("start");
    }
    std::vector<std::string> arguments;
    for (const auto& [name, value] : options.given)
        if (name != "panel") arguments.push_back("--" + name + "=" + value);
    return arguments;
}
}  // namespace

int main(int count, char** arguments) {
    const engine::BackgroundEnd end;
    const RealmEnd realmEnd;
    engine::endOnSignals();
    engine::hoardMemory();
    Options options;
    if (const Fault fault = read(count, arguments, options)) return fail(*fault);
    if (const Fault fault = chooseEdition(options, arguments)) return fail(*fault);
    if (options.has("help")) {
        std::printf("%s", usage);
        return 0;
    }
    if (options.has("list-panels")) {
        fmt::print("{}\n", fmt::join(registeredScreens(), "\n"));
        return 0;
    }
    if (options.has("open") && !options.has("panel")) return fail("--open fills the screen that --panel names.");
    if (options.has("report") ? !options.has("commands") : options.has("pictures") || options.has("lost"))
        return fail("--pictures and --lost need --report, and that --commands.");
    const auto record = engine::Value::parse(options.has("open") ? options["open"] : "null");
    if (!record) return fail("--open takes JSON: " + engine::Value::faultOf(options["open"]));

    play::Script script;
    if (const Fault fault = readScript(options, script)) return fail(*fault);
    if (const Fault fault = chooseBuild(options)) return fail(*fault);
    if (const Fault fault = chooseStart(options)) return fail(*fault);
    if (const Fault fault = choosePhone(options)) return fail(*fault);
    if (makesCopies(options, script)) engine::workAlone();
    if (const Fault fault = startClient(options)) return fail(*fault);

    if (options.has("panel") && !VeskDOpenPanel(options["panel"], *record))
        return fail(findView(options["panel"]) ? "The screen " + options["panel"] + " can't show that."
                                               : "No screen is called " + options["panel"] + ": --list-panels names them.");
    if (!playScript(script, options)) return 1;
    if (options.has("screenshot"))
        if (const Fault fault = takeScreenshot(options["screenshot"])) return fail(*fault);
    if (!wantsWindow(options)) return 0;
    quickDevelop_({.panel = options["panel"], .record = *record, .arguments = argumentsOf(options)});
    return engine::runLoop();
}
