#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "app/common/helpers/panels.h"
#include "app/common/phone/simulatedPhone.h"
#include "app/constdef/edition.h"
#include "app/game/viewClass.h"
#include "app/MyApp.h"
#include "app/play.h"
#include "app/quickDevelop.h"
#include "engine/dev/log.h"
#include "engine/loop/memory.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

namespace {
constexpr const char* usage = R"(./run [OPTION...]      opens the client on the embedded realm
  --panel NAME         with this screen open, filled with
  --open JSON          this record instead of its example
  --lang CODE          in this language: ar, en, ...
  --edition NAME       of this edition: yul or wib
  --height N           with a screen N points high, 853 to 1386
  --phone KIND         on a simulated phone: android or ios
  --build KIND         as it is for others: developer, beta or release
  --realm FOLDER       with the realm that is saved there
  --screenshot FILE    draws one picture, without a window, and ends
  --commands FILE      plays a script, without a window, and ends; the command 'help' lists what it can say
  --list-panels        names every screen
)";

struct Options {
    std::map<std::string, std::string, std::less<>> given;
    const std::string& operator[](std::string_view name) const {
        static const std::string none;
        const auto found = given.find(name);
        return found == given.end() ? none : found->second;
    }
    bool has(std::string_view name) const { return given.contains(name); }
};

int fail(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    return 2;
}

/// "--name value" and "--name=value"; the fault, if there is one.
std::optional<std::string> read(int count, char** arguments, Options& options) {
    static const std::set<std::string_view> valued = {"panel", "open",  "lang",  "edition",    "height",
                                                      "phone", "build", "realm", "screenshot", "commands"},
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
    return data ? std::string(data) + "/oasis-kingdom" : std::string(home ? home : ".") + "/.local/share/oasis-kingdom";
}

bool canWriteTo(const std::string& folder) {
    std::error_code none;
    std::filesystem::create_directories(folder, none);
    return access(folder.c_str(), W_OK) == 0;
}

/// The panel apart: it is the one that is open then.
std::vector<std::string> argumentsOf(const Options& options) {
    std::vector<std::string> arguments;
    for (const auto& [name, value] : options.given)
        if (name != "panel") arguments.push_back("--" + name + "=" + value);
    return arguments;
}
}  // namespace

int main(int count, char** arguments) {
    const engine::BackgroundEnd end;
    engine::hoardMemory();
    Options options;
    if (const auto fault = read(count, arguments, options)) return fail(*fault);
    if (options.has("help")) return std::printf("%s", usage), 0;
    if (options.has("list-panels")) {
        for (const std::string_view name : registeredScreens()) std::printf("%.*s\n", int(name.size()), name.data());
        return 0;
    }
    if (options.has("open") && !options.has("panel")) return fail("--open fills the screen that --panel names.");
    const auto record = engine::Value::parse(options.has("open") ? options["open"] : "null");
    if (!record) return fail("--open takes JSON: " + engine::Value::faultOf(options["open"]));
    const bool window = !options.has("screenshot") && !options.has("commands");

    static const std::map<std::string, engine::Platform, std::less<>> phones = {{"android", engine::Platform::Android},
                                                                                {"ios", engine::Platform::Ios}};
    const auto phone = phones.find(options["phone"]);
    if (options.has("phone") && phone == phones.end()) return fail("--phone takes android or ios.");
    if (phone != phones.end()) SimulatedPhone::running().start(phone->second);
    static const std::map<std::string, engine::Build, std::less<>> builds = {
        {"developer", engine::Build::Developer}, {"beta", engine::Build::Beta}, {"release", engine::Build::Release}};
    const auto build = builds.find(options["build"]);
    if (options.has("build") && build == builds.end()) return fail("--build takes developer, beta or release.");
    if (build != builds.end()) engine::setBuild(build->second);

    ClientStart start;
    start.engine.window = window;
    start.engine.title = "Oasis Kingdom";
    start.engine.language = options["lang"];  // without one the player's choice
    if (options.has("height")) {
        start.engine.height = std::strtof(options["height"].c_str(), nullptr);
        if (!(start.engine.height >= 853 && start.engine.height <= 1386))
            return fail("--height takes 853 to 1386, not " + options["height"]);
    }
    start.playerFolder = options.has("realm") ? options["realm"] : window ? homeFolder() : "";
    start.realm.clockByHand = !window;
    start.showsLogin = window && !options.has("panel");
    if (!start.playerFolder.empty() && !canWriteTo(start.playerFolder))
        return fail("Can't write to the folder " + start.playerFolder + ", where the realm is kept.");
    MyApp::run(start);
    engine::scheduler().once(engine::ownerKey("memory"), 1, engine::returnFreedMemory);

    if (options.has("panel") && !VeskDOpenPanel(options["panel"], *record))
        return fail("No screen is called " + options["panel"] + ": --list-panels names them.");
    if (options.has("commands")) {
        std::ifstream in(options["commands"]);
        if (!in) return fail("Can't read " + options["commands"]);
        if (!play::script(std::string(std::istreambuf_iterator<char>(in), {}))) return 1;
    }
    if (options.has("screenshot")) {
        play::wait(1.5f);
        if (!play::takePicture(options["screenshot"])) return fail("Can't write " + options["screenshot"]);
        if (engine::errorsLogged()) return fail("The picture was drawn, but something on the way was faulty: see the lines above.");
    }
    if (!window) return 0;
    quickDevelop_({.panel = options["panel"], .record = *record, .arguments = argumentsOf(options)});
    return engine::runLoop();
}
