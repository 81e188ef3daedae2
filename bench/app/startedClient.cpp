/*
 * Runs the client as a child process and measures it from outside: its memory through /proc, its
 * processor time through the clock of its process. Playing a script, timing a command and opening
 * a window all go through one start, which ends an earlier child first and leads the output and
 * errors of the new one into a pipe. The state they share is the child's id, 0 while there is
 * none, and the pipe's reading end, -1 while there is none. Whoever waits for the child's end sets
 * the id to 0, so that no later call kills or awaits a number that is no longer its own.
 */
#include "startedClient.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/time/clock.h"

extern char** environ;

namespace {
std::vector<std::string> ownEnvironment() {
    std::vector<std::string> all;
    for (char** entry = environ; *entry; ++entry) all.emplace_back(*entry);
    return all;
}

// The pointers borrow the strings' buffers, so the texts must outlive them. The null at the end is
// how posix_spawn finds the end of a list.
std::vector<char*> pointersTo(const std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    for (const std::string& text : texts) pointers.push_back(const_cast<char*>(text.c_str()));
    pointers.push_back(nullptr);
    return pointers;
}
}  // namespace

StartedClient::StartedClient() {
    std::string folder = std::filesystem::temp_directory_path() / "measuredXXXXXX";
    if (mkdtemp(folder.data())) folder_ = folder;
}

StartedClient::~StartedClient() {
    // The client has to be gone before its folder, or it could still write there.
    close();
    std::filesystem::remove_all(folder_);
}

void StartedClient::start(std::vector<std::string> options, const std::vector<std::string>& environment, int input) {
    close();
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "client";
    options.insert(options.begin(), {program, "--realm", player()});
    int ends[2];
    // The child inherits neither end under its own number; the copies that dup2 makes below lack
    // the close-on-exec flag and stay open.
    if (pipe2(ends, O_CLOEXEC) != 0) return;
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, input, STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDOUT_FILENO);
    posix_spawn_file_actions_adddup2(&files, ends[1], STDERR_FILENO);
    // posix_spawn returns an error number instead of setting errno. Both temporary lists live
    // until the call is over.
    if (posix_spawn(&process_, program.c_str(), &files, nullptr, pointersTo(options).data(), pointersTo(environment).data())) process_ = 0;
    posix_spawn_file_actions_destroy(&files);
    ::close(ends[1]);
    // Since the parent has closed its writing end, read gives 0 once nobody holds the client's
    // output any more. That is how play and waitFor notice its end.
    log_ = ends[0];
}

void StartedClient::close() {
    // May be called at any time and repeatedly, as both fields are reset. The wait after the kill
    // leaves no zombie.
    if (const pid_t running = std::exchange(process_, 0)) {
        kill(running, SIGKILL);
        waitpid(running, nullptr, 0);
    }
    if (log_ >= 0) ::close(std::exchange(log_, -1));
}

std::optional<double> StartedClient::play(std::string_view script) {
    // The temporary stream closes at the end of this statement, so the script is complete before
    // the client starts.
    std::ofstream(folder_ / "commands") << script;
    start({"--commands", folder_ / "commands"}, ownEnvironment());
    if (!process_) return {};
    int status = 1;
    double held = 0;
    std::string line;
    for (char next; read(log_, &next, 1) == 1;) {
        if (next != '\n') {
            line += next;
            continue;
        }
        if (line == "ok")  // a command is done; while the client ends it touches more
            if (const double now = heldMB(); now > 0) held = now;
        line.clear();
    }
    // Only an exit status of 0 counts as success; the 1 set above stands if the wait fails.
    waitpid(std::exchange(process_, 0), &status, 0);
    return status == 0 ? std::optional(held) : std::nullopt;
}

std::optional<double> StartedClient::secondsUntil(std::string_view command) {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return {};
    // The command waits in the pipe before the client exists. It must fit into the pipe's buffer,
    // as nobody reads yet.
    dprintf(ends[1], "%s\n", std::string(command).c_str());
    start({"--commands", "-"}, ownEnvironment(), ends[0]);
    // The writing end is still open here, so the client finds no end of its input and stays alive
    // while its clock is read. Closing the ends afterwards lets it finish.
    const auto taken = process_ && waitFor("ok\n") ? processorSeconds() : std::nullopt;
    for (const int end : ends) ::close(end);
    if (!process_) return {};
    int status = 1;
    waitpid(std::exchange(process_, 0), &status, 0);
    return status == 0 ? taken : std::nullopt;
}

/// A time zone in which it is that hour now.
static std::string zoneAt(int hour) { return "TZ=there" + std::to_string(int64_t(engine::wallSeconds()) / 3600 % 24 - hour); }

void StartedClient::openWindow(std::vector<std::string> options, std::optional<int> hour) {
    const bool hasDisplay = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
    std::vector<std::string> environment = ownEnvironment();
    // Entries that are set anew below must go first, since a lookup would find the older one. The
    // video driver is dropped only where there is a display; elsewhere a given one stays in force.
    std::erase_if(environment, [&](const std::string& entry) {
        return entry.starts_with("LP_NUM_THREADS=") || entry.starts_with("LOG_") || (hour && entry.starts_with("TZ=")) ||
               (hasDisplay && entry.starts_with("SDL_VIDEODRIVER="));
    });
    // TZ counts hours west of UTC as positive: at 14 UTC, hour 20 gives 14 - 20 = -6, and the
    // local time is 14 + 6 = 20.
    if (hour) environment.push_back(zoneAt(*hour));
    environment.insert(environment.end(), {"LOG_LEVEL=3", "LOG_TAGS=login"});
    start(std::move(options), environment);
}

bool StartedClient::waitFor(std::string_view words) {
    constexpr int patience = 60'000;  // ms
    std::string said;
    // Searches all that was read so far, so words split between two reads are found. The minute
    // starts anew with each piece of output, and text read beyond the words is lost to the next
    // call.
    while (said.find(words) == said.npos) {
        pollfd waiting{.fd = log_, .events = POLLIN};
        char more[512];
        const ssize_t count = poll(&waiting, 1, patience) > 0 ? read(log_, more, sizeof more) : 0;
        if (count <= 0) return false;
        said.append(more, size_t(count));
    }
    return true;
}

std::optional<double> StartedClient::processorSeconds() const {
    clockid_t clock;
    timespec used;
    siginfo_t ended{};
    // WNOWAIT leaves an ended child to be reaped by waitpid later. si_pid stays 0 while it still
    // runs.
    if (!process_ || waitid(P_PID, id_t(process_), &ended, WEXITED | WNOHANG | WNOWAIT) != 0 || ended.si_pid) return {};
    if (clock_getcpuclockid(process_, &clock) != 0 || clock_gettime(clock, &used) != 0) return {};
    return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
}

std::optional<double> StartedClient::coresDuring(double seconds) const {
    const double from = engine::steadySeconds();
    const auto before = processorSeconds();
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    const auto after = processorSeconds();
    // Divides by the time that really passed, as a sleep may last longer than asked: 3 processor
    // seconds in 2 give 1.5 cores.
    return before && after ? std::optional((*after - *before) / (engine::steadySeconds() - from)) : std::nullopt;
}

// VmRSS is given in kB. Without that line, as for a process that has ended, the result is 0, which
// play ignores.
double StartedClient::heldMB() const {
    std::ifstream status("/proc/" + std::to_string(process_) + "/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::strtod(line.c_str() + 6, nullptr) / 1024;
    return 0;
}
