#include <fmt/format.h>
#include <gmock/gmock.h>
#include <openssl/hmac.h>

#include <filesystem>
#include <mutex>

#include "app/testClient.h"
#include "engine/dev/log.h"
#include "engine/net/localServer.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "screens/developer/consoleClient.h"
#include "screens/developer/replacementPackage.h"

using namespace testing;

namespace {
constexpr std::string_view packageKey = "key of the office", token = "0123456789abcdef0123456789abcdef";

std::string signedBy(std::string_view key, const std::string& archive) {
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(archive.data()), archive.size(), code, &length);
    std::string digits;
    for (unsigned i = 0; i < length; ++i) digits += fmt::format("{:02x}", code[i]);
    return digits + archive;
}

/// As the file services make them, with the system's own tar.
std::string archiveOf(const std::string& shell) {
    const std::string folder = testing::TempDir() + "package";
    std::filesystem::create_directories(folder);
    const std::string line = "cd " + folder + " && mkdir -p res/tables src && (" + shell + ") | cat";
    std::string bytes;
    FILE* made = popen(line.c_str(), "r");
    char buffer[4096];
    for (size_t got; (got = fread(buffer, 1, sizeof buffer, made)) > 0;) bytes.append(buffer, got);
    pclose(made);
    std::filesystem::remove_all(folder);
    return bytes;
}
const std::string soundArchive = "echo id,name > res/tables/fetched.csv; tar c --format=ustar res";

/// A phone in the office: all of its machines are one local server.
struct HotUpdate : Test {
    std::mutex mutex;
    std::vector<std::string> requests;
    std::function<std::string(const std::string& path)> answer = [](const std::string&) { return page(""); };
    LocalServer server{[this](const std::string& request) {
        const std::lock_guard lock(mutex);
        if (request.empty()) return std::string();  // who hung up before he had asked
        requests.push_back(request.substr(4, request.find(" HTTP") - 4));
        return answer(requests.back());
    }};
    TestClient client;

    HotUpdate() {
        setenv("GAME_BUILD_SERVER", server.url("").c_str(), 1);
        setenv("GAME_TABLE_SERVER", server.url("").c_str(), 1);
        setenv("GAME_BUILD_TOKEN", std::string(token).c_str(), 1);
        setenv("GAME_PACKAGE_KEY", std::string(packageKey).c_str(), 1);
        setenv("GAME_BUILD_FOLDER", "a&b/我", 1);
        setenv("GAME_CODE_MACHINES", ("office=127.0.0.1:" + std::to_string(server.port)).c_str(), 1);
        engine::setPlatform(engine::Platform::Android);
        client.command("cheat tutorials");
        client.open("cheatView");
    }
    ~HotUpdate() override {
        for (const char* setting :
             {"GAME_BUILD_SERVER", "GAME_TABLE_SERVER", "GAME_BUILD_TOKEN", "GAME_PACKAGE_KEY", "GAME_BUILD_FOLDER", "GAME_CODE_MACHINES"})
            unsetenv(setting);
        for (const char* folder : {"updatePersion", "updateTest"}) engine::removeFiles(folder);
        engine::setPlatform(engine::Platform::Desktop);
    }
    /// From now on, also while a request is being answered.
    void serve(std::function<std::string(const std::string& path)> next) {
        const std::lock_guard lock(mutex);
        answer = std::move(next);
    }
    std::vector<std::string> asked() {
        const std::lock_guard lock(mutex);
        return requests;
    }
    bool until(const std::function<bool()>& done, int frames = patience) {
        return frameUntil(
            done, [this] { client.frames(1); }, frames);
    }
    void press(const std::string& button) {
        client.tap("text:" + button);
        client.wait(0.6f);  // forms slide in
    }
    void startBuild() {
        press("更新入口");
        client.tap("Button_develop");
        client.tap("commonInputBox/Button_ok");
    }
};
}  // namespace

TEST(ReplacementPackage, HoldsOnlyFilesOfResAndIsRefusedWholeOtherwise) {
    struct Case {
        std::string what, shell;
        bool isTaken = false;
    };
    const Case cases[] = {
        {"a table", soundArchive, true},
        {"nothing", "tar c --format=ustar -T /dev/null"},
        {"code too", "touch res/a src/a.cpp; tar c --format=ustar res src"},
        {"a way out", "touch res/a b; tar c --format=ustar -P res/a res/../b"},
        {"an absolute path", "touch res/a; tar c --format=ustar -P $PWD/res/a"},
        {"a link", "ln -s /etc/passwd res/a; tar c --format=ustar res"},
        {"a second name of a file", "touch res/a; ln res/a res/b; tar c --format=ustar res"},
        {"a size beyond the end", "touch res/a; tar c --format=ustar res/a | LC_ALL=C sed -E '1s/^(.{124})0+/\\177777777777/'"},
        {"no end", "echo x > res/a; tar c --format=ustar res/a | head -c 1024"},
        {"another format", "echo x > res/a; cat res/a"},
        {"a part", "head -c 3000 /dev/zero > res/a; tar c --format=ustar res/a | head -c 1500"},
    };
    for (const auto& [what, shell, isTaken] : cases) {
        const std::string bytes = signedBy(packageKey, archiveOf(shell));
        const ReplacementPackage package = readReplacementPackage(bytes, packageKey);
        EXPECT_EQ(package.fault.empty(), isTaken) << what << ": " << package.fault;
        EXPECT_EQ(package.files.empty(), !isTaken) << what;
    }
    const std::string archive = archiveOf(soundArchive);
    EXPECT_FALSE(readReplacementPackage(signedBy("another", archive), packageKey).fault.empty());
    EXPECT_FALSE(readReplacementPackage(archive, packageKey).fault.empty());
    EXPECT_FALSE(readReplacementPackage(signedBy("", archive), "").fault.empty());
    EXPECT_FALSE(readReplacementPackage("", packageKey).fault.empty());
}

TEST_F(HotUpdate, WaitsForTheBuildOfAFolderAndFetchesIt) {
    const std::string package = signedBy(packageKey, archiveOf(soundArchive));
    int polls = 0;
    serve([&](const std::string& path) {
        if (path.starts_with("/src/")) return page(package);
        constexpr const char* results[] = {"{}", R"({"result":null})", R"({"result":"SUCCESS"})"};
        if (path.ends_with("tree=result")) return page(results[std::min(polls++, 2)]);
        return page("started");
    });
    startBuild();
    ASSERT_TRUE(until([&] { return client.sees("text:正在更新"); }));
    client.command("back");
    EXPECT_TRUE(client.sees("text:正在更新")) << "nobody can close it";
    ASSERT_TRUE(until([&] { return engine::readFile("updatePersion/res/tables/fetched.csv").has_value(); }));
    EXPECT_TRUE(until([&] { return !client.sees("text:正在更新"); }));

    const std::vector<std::string> sent = asked();
    ASSERT_EQ(sent.size(), 5u);
    EXPECT_THAT(sent[0], AllOf(HasSubstr("/buildWithParameters?token=" + std::string(token) + "&delay=0sec&cause="),
                               EndsWith("&FOLDERNAME=a%26b%2F%E6%88%91")));
    EXPECT_EQ(sent[4], "/src/a%26b%2F%E6%88%91");
    for (const std::string& line : engine::recentLog()) EXPECT_EQ(line.find(token), std::string::npos) << line;
}

TEST_F(HotUpdate, EndsTheWaitingWhenABuildFailsOrNobodyAnswers) {
    startBuild();
    for (const auto& [result, told] : std::map<std::string, std::string>{
             {page(R"({"result":"FAILURE"})"), "请检查输入名"}, {page("", "", "500 x"), "没有回答"}, {page("<html>"), "无法识别"}}) {
        serve([result](const std::string& path) { return path.ends_with("tree=result") ? result : page(""); });
        ASSERT_TRUE(until([&] { return client.sees("text:" + told); })) << told;
        EXPECT_TRUE(until([&] { return !client.sees("text:正在更新"); }));
        client.tap("commonPromptBox/Button_yes");
        client.tap("Button_develop");
        client.tap("commonInputBox/Button_ok");
    }
}

TEST_F(HotUpdate, OffersTheFoldersThatTheServerNames) {
    serve([](const std::string& path) { return page(path == "/getFolderList" ? " first dir , second\n" : ""); });
    press("更新入口");
    client.tap("Button_plan");
    ASSERT_TRUE(until([&] { return client.sees("DropBox_folder/text:first dir"); }));
    client.tap("commonPromptBox/Button_yes");
    ASSERT_TRUE(until([&] { return client.sees("commonFixPopWindow"); })) << "what came is no package";
    EXPECT_EQ(asked().back(), "/dataUpdate?first%20dir");

    client.tap("commonFixPopWindow/Button_ok");
    serve([](const std::string&) { return page(""); });
    client.tap("Button_plan");
    ASSERT_TRUE(until([&] { return asked().size() == 3; }));
    client.wait(0.5f);
    client.tap("commonPromptBox/Button_yes");
    until([] { return false; }, 100);
    EXPECT_EQ(asked().size(), 3u);
}

TEST_F(HotUpdate, FetchesOnlyCodeOnTheDesktop) {
    engine::setPlatform(engine::Platform::Desktop);
    press("更新入口");
    client.tap("Button_update");
    client.tap("Button_develop");
    client.tap("commonInputBox/Button_ok");
    client.wait(0.5f);
    client.tap("Button_closeUpdate");
    client.wait(0.6f);
    press("更新策划表");
    client.tap("Button_changeUser");
    client.tap("Button_closeChangeUser");
    client.wait(0.6f);
    until([] { return false; }, 100);
    EXPECT_THAT(asked(), IsEmpty());
    EXPECT_FALSE(client.sees("commonFixPopWindow"));

    press("更新代码");
    client.tap("Button_changeUser");
    ASSERT_TRUE(until([&] { return !asked().empty(); }));
    EXPECT_EQ(asked()[0], "/dataUpdate?%E6%9B%B4%E6%96%B0%E4%BB%A3%E7%A0%81%E6%B5%8B%E8%AF%95");
    EXPECT_TRUE(until([&] { return client.sees("commonFixPopWindow"); })) << "what came is no package";
}

TEST_F(HotUpdate, ClearsOneKindAndStartsAgain) {
    engine::writeFile("updatePersion/res/a", "1");
    engine::writeFile("updateTest/res/a", "1");
    press("更新入口");
    client.tap("Button_data");
    EXPECT_THAT(engine::listFiles("updatePersion"), IsEmpty());
    EXPECT_THAT(engine::listFiles("updateTest"), Not(IsEmpty()));
    client.wait(2.5f);
    EXPECT_TRUE(client.sees("cheatView"));
    client.wait(1);
    EXPECT_FALSE(client.sees("cheatView"));
}

namespace {
/// The tool at the other end of the local console client.
struct Tool {
    int listening = socket(AF_INET, SOCK_STREAM, 0), line = -1;
    int port = 0;
    Tool() {
        sockaddr_in at{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof at;
        bind(listening, reinterpret_cast<sockaddr*>(&at), size);
        listen(listening, 1);
        getsockname(listening, reinterpret_cast<sockaddr*>(&at), &size);
        port = ntohs(at.sin_port);
    }
    ~Tool() {
        hangUp();
        close(listening);
    }
    void answerCall() { line = accept(listening, nullptr, nullptr); }
    void hangUp() { close(std::exchange(line, -1)); }
    void say(std::string_view text) const { send(line, text.data(), text.size(), MSG_NOSIGNAL); }
    std::string heard() const {
        char buffer[100];
        const ssize_t got = recv(line, buffer, sizeof buffer, MSG_DONTWAIT);
        return got > 0 ? std::string(buffer, size_t(got)) : "";
    }
};
}  // namespace

TEST_F(HotUpdate, AToolOnThisMachineOpensScreensByName) {
    Tool tool;
    engine::create<consoleClient>()->testPythonSocket(tool.port);
    tool.answerCall();
    std::string heard;
    const auto hears = [&](std::string_view words) { return until([&] { return (heard += tool.heard()) == words; }); };
    EXPECT_TRUE(hears("I'm consoleClient-------")) << heard;
    for (const char* nothing : {"open", "open/", "show/bagView", "open/bagView\n"}) {
        tool.say(nothing);
        until([] { return false; }, 25);
        EXPECT_FALSE(client.sees("bagView")) << nothing;
    }
    client.wait(3);
    EXPECT_TRUE(hears("I'm consoleClient-------exit")) << heard;
    tool.say("open/bagView/more");
    EXPECT_TRUE(until([&] { return client.sees("bagView"); })) << "also after it asked for the end";
}

TEST_F(HotUpdate, TheLocalConsoleClientSaysNothingOnAClosedLine) {
    Tool tool;
    const engine::WeakRef<consoleClient> caller = [&] {
        const auto made = engine::create<consoleClient>();
        made->testPythonSocket(tool.port);
        return engine::WeakRef<consoleClient>(made);
    }();
    tool.answerCall();
    until([&] { return !tool.heard().empty(); });
    tool.hangUp();
    EXPECT_TRUE(until([&] { return !caller.get(); })) << "it ends with its line, and its timer with it";
}
