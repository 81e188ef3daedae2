#include "engine/dev/commands.h"

#include <arpa/inet.h>
#include <openssl/crypto.h>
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
        for (const Caller& caller : callers_) close(caller.line);
    }
    bool isOpen() const { return open_; }
    const int port;
    std::string secret;

private:
    struct Caller {
        int line;
        std::string text;  // what he has sent of his next line
        bool isTrusted = false;
    };

    void look() {
        for (int line; (line = accept4(listening_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) callers_.push_back({line, ""});
        std::erase_if(callers_, [this](Caller& caller) {
            const bool stays = listenTo(caller);
            if (!stays) close(caller.line);
            return !stays;
        });
    }
    bool listenTo(Caller& caller) {
        char part[1024];
        const ssize_t size = recv(caller.line, part, sizeof part, 0);
        if (size == 0 || (size < 0 && errno != EAGAIN)) return false;
        if (size > 0) caller.text.append(part, size_t(size));
        for (size_t end; (end = caller.text.find('\n')) != std::string::npos;) {
            const std::string line = caller.text.substr(0, end);
            caller.text.erase(0, end + 1);
            if (caller.isTrusted ? !answer(caller, line) : !isSecret(line)) return false;
            caller.isTrusted = true;
        }
        return caller.text.size() <= (caller.isTrusted ? longestLine : secret.size());
    }
    static bool answer(const Caller& caller, const std::string& command) {
        const std::string text = runCommand(command) + "\n";
        return send(caller.line, text.data(), text.size(), MSG_NOSIGNAL) >= 0;
    }
    /// Takes as long for every text of the right length.
    bool isSecret(std::string_view text) const {
        return !secret.empty() && text.size() == secret.size() && CRYPTO_memcmp(text.data(), secret.data(), secret.size()) == 0;
    }

    int listening_;
    bool open_ = false;
    std::vector<Caller> callers_;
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

bool openConsole(std::string secret, int port) {
    if (!console() || console()->port != port) console() = create<Console>(port);
    if (console()->isOpen()) console()->secret = std::move(secret);
    else console() = nullptr;
    return bool(console());
}
void closeConsole() { console() = nullptr; }
}  // namespace engine
