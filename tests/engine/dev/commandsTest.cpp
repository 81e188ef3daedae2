#include "engine/dev/commands.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <ifaddrs.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/dev/stage.h"

using namespace engine;

namespace {
int port = 0;
const std::string secret = "0123456789abcdef";

/// What the console answers to `text` sent to that address; nothing when nobody listens there, or when he hangs up.
std::string ask(Stage& stage, const std::string& text, in_addr_t address = htonl(INADDR_LOOPBACK)) {
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in at{.sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {address}, .sin_zero = {}};
    std::string answer;
    if (connect(client, reinterpret_cast<const sockaddr*>(&at), sizeof at) == 0) {
        send(client, text.data(), text.size(), MSG_NOSIGNAL);
        stage.steps(14);
        char part[4096];
        const ssize_t size = recv(client, part, sizeof part, MSG_DONTWAIT);
        if (size > 0) answer.assign(part, size_t(size));
    }
    close(client);
    return answer;
}

struct Commands : testing::Test {
    Stage stage;
    Commands() {
        addCommand("add", "two numbers", [](std::span<const std::string> words) {
            return words.size() == 2 ? std::to_string(std::stoi(words[0]) + std::stoi(words[1])) : "two numbers, please";
        });
        addCommand("say", "", [](std::span<const std::string> words) { return words.empty() ? "" : "<" + words[0] + ">"; });
        for (port = 20000 + getpid() % 20000; !openConsole(secret, port); ++port) {
        }
    }
    ~Commands() override { closeConsole(), stage.steps(); }
};
}  // namespace

TEST_F(Commands, RunsRegisteredOnesOnly) {
    EXPECT_EQ(ask(stage, secret + "\nadd 2 3\nadd 1\r\nsay \"two words\" x\n"), "5\ntwo numbers, please\n<two words>\n");
    EXPECT_EQ(ask(stage, secret + "\nrm -rf /\n"), "no command rm\n");
    EXPECT_EQ(ask(stage, secret + "\nadd 2 3"), "") << "no line yet";
    EXPECT_NE(ask(stage, secret + "\nhelp\n").find("add  two numbers"), std::string::npos);
    EXPECT_EQ(ask(stage, secret + "\n" + std::string(10000, 'x')), "");
    EXPECT_EQ(ask(stage, secret + "\nsay again\n"), "<again>\n");
}

TEST_F(Commands, WhoeverDoesNotBeginWithTheSecretIsHungUpOn) {
    bool isRun = false;
    addCommand("run", "", [&](auto) { return isRun = true, ""; });
    for (const std::string& beginning : {std::string(), std::string("run\n"), secret.substr(1), "x" + secret.substr(1), secret + "0",
                                         "POST / HTTP/1.1\r\nContent-Length: 40\r\n\r\n" + secret})
        EXPECT_EQ(ask(stage, beginning + "\nrun\nhelp\n"), "") << beginning;
    EXPECT_FALSE(isRun);
    EXPECT_TRUE(openConsole("another", port));
    EXPECT_EQ(ask(stage, secret + "\nsay hello\n"), "");
    EXPECT_EQ(ask(stage, "another\nsay hello\n"), "<hello>\n");
}

TEST_F(Commands, OnlyThisMachineIsHeard) {
    ifaddrs* all = nullptr;
    getifaddrs(&all);
    for (const ifaddrs* each = all; each; each = each->ifa_next) {
        if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET) continue;
        const in_addr_t address = reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr.s_addr;
        EXPECT_EQ(ask(stage, secret + "\nsay hello\n", address), address == htonl(INADDR_LOOPBACK) ? "<hello>\n" : "") << each->ifa_name;
    }
    freeifaddrs(all);
}

TEST_F(Commands, APortThatIsTakenIsNoFailure) {
    const int other = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in at{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof at;
    bind(other, reinterpret_cast<sockaddr*>(&at), size);
    listen(other, 1);
    getsockname(other, reinterpret_cast<sockaddr*>(&at), &size);
    EXPECT_FALSE(openConsole(secret, ntohs(at.sin_port)));
    stage.steps();
    close(other);
}
