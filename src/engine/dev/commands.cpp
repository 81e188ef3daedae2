#include "engine/dev/commands.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/dev/log.h"
#include "engine/object/object.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr size_t longestLine = 4096;

struct Entry {
    std::string help;
    Command run;
};
auto& commands() {
    static auto& commands = *new std::map<std::string, Entry, std::less<>>;
    return commands;
}

std::vector<std::string> split(std::string_view line) {
    std::vector<std::string> words;
    bool quoted = false, inWord = false;
    for (const char& letter : line) {
        if (!inWord && (letter == '{' || letter == '[')) {
            words.emplace_back(&letter, line.data() + line.size());
            break;
        }
        if (letter == '"') {
            quoted = !quoted;
            if (!std::exchange(inWord, true)) words.emplace_back();
        } else if (!quoted && std::isspace(uint8_t(letter))) {
            inWord = false;
        } else {
            if (!std::exchange(inWord, true)) words.emplace_back();
            words.back() += letter;
        }
    }
    return words;
}

/// Looked at ten times a second within a step, so commands run where all else does.
class Console : public Object {
public:
    explicit Console(int port) : port(port), listening_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)) {
        const int yes = 1;
        setsockopt(listening_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        const sockaddr_in here{
            .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        open_ = bind(listening_, reinterpret_cast<const sockaddr*>(&here), sizeof here) == 0 && listen(listening_, 4) == 0;
        if (open_) scheduler().every(id(), 0.1f, [this](float) { look(); });
        else log(LogLevel::Warning, "console", "port " + std::to_string(port) + " is taken");
    }
    ~Console() override {
        scheduler().cancelAll(id());
        close(listening_);
        for (const auto& [client, text] : clients_) close(client);
    }
    bool isOpen() const { return open_; }
    const int port;

private:
    void look() {
        for (int client; (client = accept4(listening_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;)
            clients_.emplace_back(client, "");
        std::erase_if(clients_, [this](auto& entry) {
            const bool stays = read(entry.first, entry.second);
            if (!stays) close(entry.first);
            return !stays;
        });
    }
    bool read(int client, std::string& text) {
        char part[1024];
        const ssize_t size = recv(client, part, sizeof part, 0);
        if (size == 0 || (size < 0 && errno != EAGAIN)) return false;
        if (size > 0) text.append(part, size_t(size));
        for (size_t end; (end = text.find('\n')) != std::string::npos;) {
            const std::string line = text.substr(0, end);
            text.erase(0, end + 1);
            const std::string answer = runCommand(line) + "\n";
            if (send(client, answer.data(), answer.size(), MSG_NOSIGNAL) < 0) return false;
        }
        return text.size() <= longestLine;
    }

    int listening_;
    bool open_ = false;
    std::vector<std::pair<int, std::string>> clients_;  // and what they have sent of their next line
};
Ref<Console>& console() {
    static Ref<Console>& console = *new Ref<Console>;
    return console;
}
}  // namespace

void addCommand(std::string name, std::string help, Command run) { commands()[std::move(name)] = {std::move(help), std::move(run)}; }

bool hasCommand(std::string_view name) { return commands().contains(name); }

std::string runCommand(std::string_view line) {
    const std::vector<std::string> words = split(line);
    if (words.empty()) return {};
    if (words[0] == "help") {
        std::string list;
        for (const auto& [name, entry] : commands()) list += name + (entry.help.empty() ? "" : "  " + entry.help) + "\n";
        return list;
    }
    const auto found = commands().find(words[0]);
    if (found == commands().end()) return "no command " + words[0];
    const Command run = found->second.run;  // it may replace itself
    return run(std::span(words).subspan(1));
}

bool openConsole(int port) {
    if (console() && console()->port == port) return true;
    console() = create<Console>(port);
    if (!console()->isOpen()) console() = nullptr;
    return bool(console());
}
void closeConsole() { console() = nullptr; }
}  // namespace engine
