#include "engine/dev/reload.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/dev/liveCode.h"
#include "engine/dev/log.h"
#include "engine/dev/watch.h"
#include "engine/layout/layout.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr size_t mostSources = 8;  // more at once, as from another branch, are built and started anew

struct Output {
    bool good;
    std::string text;
};
Output shell(const std::string& command) {
    Output output{false, ""};
    FILE* running = popen((command + " 2>&1").c_str(), "r");
    if (!running) return output;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, running)) output.text.append(part, size);
    output.good = pclose(running) == 0;
    return output;
}

/// The lines that say what is wrong.
std::string errorsOf(const std::string& output) {
    const size_t first = output.find("error");
    return first == std::string::npos ? output.substr(0, 2000) : output.substr(output.rfind('\n', first) + 1, 2000);
}

const std::string& program() {
    static const std::string path = std::filesystem::read_symlink("/proc/self/exe");
    return path;
}
std::string buildFolder() { return std::filesystem::path(program()).parent_path(); }

/// What the compiler is given for a source: the bundle that holds it and its neighbours, else the source itself.
std::string unitOf(const std::string& source, const std::string& targets) {
    std::error_code noBundles;
    for (const auto& part : std::filesystem::directory_iterator(buildFolder() + "/CMakeFiles"))
        for (const auto& bundle : std::filesystem::directory_iterator(part.path() / "Unity", noBundles)) {
            const std::string unit = "Unity/" + bundle.path().filename().string();
            if (targets.find("/" + unit + ".o:") == std::string::npos) continue;  // left by an older build
            std::ifstream lines(bundle.path());
            for (std::string line; std::getline(lines, line);)
                if (line.ends_with("/" + source + '"')) return unit;
        }
    return source;
}

class Reloader : public Object {
public:
    explicit Reloader(Reloading options)
        : options_(std::move(options)),
          resources_(create<FileWatch>(resourceFolder(), [this](const FileWatch::Files& files) { readAnew(files); })),
          sources_(create<FileWatch>(resourceFolder() + "/../src", [this](const FileWatch::Files& files) { compile(files); })) {
        buildFolder();  // asked for while the program still stands in its place
    }
    ~Reloader() override { scheduler().cancelAll(id()); }

private:
    void readAnew(const FileWatch::Files& files) {
        const auto below = [&](std::string_view folder) {
            return std::any_of(files.begin(), files.end(), [&](const std::string& file) { return file.starts_with(folder); });
        };
        if (below("layouts/")) forgetLayouts();
        if (below("tables/") || below("art/") || below("shaders/")) reloadTables();  // drawn frames and shaders follow the tables
        for (const std::string& file : files) options_.changed("res/" + file);
    }

    void compile(const FileWatch::Files& files) {
        const bool headers = std::any_of(files.begin(), files.end(), [](const std::string& file) { return file.ends_with(".h"); });
        if (headers || files.size() > mostSources) return startAnew();
        for (const std::string& file : files)
            if (file.ends_with(".cpp")) replace("src/" + file);
    }

    void replace(const std::string& source) {
        const int turn = ++turns_[source];
        const double saved = steadySeconds();
        const std::string object = buildFolder() + "/changed" + std::to_string(++objects_) + ".o";
        const auto errors = std::make_shared<std::string>();
        inBackground(
            id(), [=] { *errors = compileAlone(source, object); },
            [=, this] {
                if (turn != turns_[source]) return;  // saved again meanwhile
                if (!errors->empty()) return log(LogLevel::Error, "reload", source + ":\n" + *errors);
                const std::string hindrance = replaceCode(object);
                std::filesystem::remove(object);
                if (!hindrance.empty()) {
                    log(LogLevel::Info, "reload", source + " needs a new start: " + hindrance);
                    return startAnew();
                }
                log(LogLevel::Info, "reload",
                    source + " runs " + std::to_string(std::lround((steadySeconds() - saved) * 1000)) + " ms after it was saved");
                options_.changed(source);
            });
    }

    void startAnew() {
        const int turn = ++turns_["everything"];
        log(LogLevel::Info, "reload", "building anew");
        const auto built = std::make_shared<Output>();
        const std::string build = "ninja -C '" + buildFolder() + "' '" + std::filesystem::path(program()).filename().native() + "'";
        inBackground(
            id(), [=] { *built = shell(build); },
            [=, this] {
                if (turn != turns_["everything"]) return;
                if (!built->good) return log(LogLevel::Error, "reload", errorsOf(built->text));
                std::vector<std::string> arguments = options_.leave ? options_.leave() : std::vector<std::string>{};
                arguments.insert(arguments.begin(), program());
                std::vector<char*> plain;
                for (std::string& argument : arguments) plain.push_back(argument.data());
                plain.push_back(nullptr);
                execv(program().c_str(), plain.data());
                log(LogLevel::Error, "reload", "could not start " + program());
            });
    }

    Reloading options_;
    Ref<FileWatch> resources_, sources_;
    std::map<std::string, int> turns_;  // a file saved again makes the compilation before it worthless
    int objects_ = 0;
};
Ref<Reloader>& reloader() {
    static Ref<Reloader>& reloader = *new Ref<Reloader>;
    return reloader;
}
}  // namespace

std::string compileAlone(const std::string& source, const std::string& object, const std::string& text) {
    const std::string ninja = "ninja -C '" + buildFolder() + "' -t ";
    const std::string targets = shell(ninja + "targets all").text;
    const std::string unit = unitOf(source, targets);
    const size_t end = targets.find("/" + unit + ".o:");
    if (end == std::string::npos) return "no part of the build yet";
    const size_t begin = targets.rfind('\n', end) + 1;
    const std::string target = targets.substr(begin, end + unit.size() + 3 - begin);
    std::string command = shell(ninja + "commands -s '" + target + "'").text;
    command = command.substr(command.rfind("\nenv ") + 1);
    const size_t to = command.find(" -o " + target), from = command.find(" -c ", to);
    if (to == std::string::npos || from == std::string::npos) return "built by a command that is not understood";
    const std::string input = text.empty() ? command.substr(from + 4, command.find('\n', from) - from - 4) : "'" + text + "'";
    const Output compiled = shell("cd '" + buildFolder() + "' && " + command.substr(0, to) +
                                  " -fPIC -ffunction-sections -fdata-sections -o '" + object + "' -c " + input);
    return compiled.good ? "" : errorsOf(compiled.text);
}

void startReloading(Reloading options) { reloader() = create<Reloader>(std::move(options)); }
void stopReloading() { reloader() = nullptr; }
}  // namespace engine
