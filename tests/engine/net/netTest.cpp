#include "engine/net/net.h"

#include <gtest/gtest.h>

#include <mutex>
#include <semaphore>
#include <thread>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/store/files.h"
#include "localServer.h"

using namespace engine;

namespace {
using Server = LocalServer;

struct Net : testing::Test {
    Stage stage;
    Net() { setPlayerFolder(testing::TempDir()); }
    bool until(const std::function<bool()>& done, int frames = patience) {
        return frameUntil(
            done, [this] { stage.steps(); }, frames);
    }
};
}  // namespace

TEST_F(Net, EveryRequestGetsOneReplyInALaterStep) {
    Server server([](const std::string& request) {
        return request.starts_with("POST /missing") ? page("", "text/plain", "404 Not Found") : page(request);
    });
    std::vector<HttpReply> replies;
    const auto keep = [&](const HttpReply& reply) { replies.push_back(reply); };
    http({.url = server.url("/a"), .headers = {{"X-Kind", "test"}}, .form = {{"b", "1 2"}, {"a", "ü"}}}, ownerKey("test"), keep);
    EXPECT_TRUE(replies.empty());
    ASSERT_TRUE(until([&] { return !replies.empty(); }));
    EXPECT_TRUE(replies[0].ok());
    EXPECT_TRUE(replies[0].body.starts_with("GET /a?b=1%202&a=%C3%BC HTTP")) << replies[0].body;
    EXPECT_NE(replies[0].body.find("X-Kind: test"), std::string::npos);

    http({.url = server.url("/missing"), .method = "POST", .form = {{"a", "b"}}}, ownerKey("test"), keep);
    http({.url = "http://127.0.0.1:1/secret?key=hidden"}, ownerKey("test"), keep);
    http({.url = "file:///etc/passwd"}, ownerKey("test"), keep);
    ASSERT_TRUE(until([&] { return replies.size() == 4; }));
    for (size_t i = 1; i < 4; ++i) EXPECT_FALSE(replies[i].ok());
    for (const std::string& line : recentLog()) EXPECT_EQ(line.find("hidden"), std::string::npos) << line;
}

TEST_F(Net, AReplyAfterItsOwnersEndDoesNothing) {
    std::mutex held;
    held.lock();
    Server server([&](const std::string&) {
        const std::lock_guard wait(held);
        return page("late");
    });
    int heard = 0, other = 0;
    auto& owner = stage.root().add(create<Node>());
    http({.url = server.url("/")}, owner.id(), [&](const HttpReply&) { ++heard; });
    download(server.url("/b"), "late.txt", owner.id(), [&](bool, const std::string&) { ++heard; });
    http({.url = server.url("/")}, ownerKey("test"), [&](const HttpReply&) { ++other; });
    stage.steps();
    owner.remove();
    held.unlock();
    ASSERT_TRUE(until([&] { return other == 1 && readFile("late.txt"); }));
    stage.steps(5);
    EXPECT_EQ(heard, 0);
}

TEST_F(Net, AnswersAboveEightMegabytesAndSlowOnesAreRefused) {
    Server server([](const std::string& request) {
        if (request.starts_with("GET /slow")) std::this_thread::sleep_for(std::chrono::milliseconds(600));
        return page(std::string(request.starts_with("GET /slow") ? 10 : 9 << 20, 'x'));
    });
    std::vector<HttpReply> replies;
    http({.url = server.url("/large")}, ownerKey("test"), [&](const HttpReply& reply) { replies.push_back(reply); });
    http({.url = server.url("/slow"), .limit = 0.2f}, ownerKey("test"), [&](const HttpReply& reply) { replies.push_back(reply); });
    ASSERT_TRUE(until([&] { return replies.size() == 2; }));
    for (const HttpReply& reply : replies) {
        EXPECT_FALSE(reply.ok());
        EXPECT_FALSE(reply.error.empty());
        EXPECT_TRUE(reply.body.empty());
    }
}

TEST_F(Net, DownloadsRefuseNamesThatLeaveTheFolder) {
    int served = 0;
    Server server([&](const std::string&) {
        ++served;
        return page("bytes", "image/png");
    });
    std::vector<std::string> refused;
    const std::vector<std::string> names = {"../x.png", "a/../../x.png", "/tmp/x.png", "a//b.png", "a\\b.png",
                                            "x\n.png",  ".hidden.png",   "",           "a/./b.png"};
    for (const std::string& name : names)
        download(server.url("/x"), name, ownerKey("test"), [&](bool came, const std::string& file) {
            if (!came) refused.push_back(file);
        });
    ASSERT_TRUE(until([&] { return refused.size() == names.size(); }));
    EXPECT_EQ(served, 0);
}

TEST_F(Net, OnlyCompleteFilesOfTheRightKindCount) {
    Server server([](const std::string& request) {
        if (request.starts_with("GET /login")) return page("<html>", "text/html");
        if (request.starts_with("GET /short")) return page("half", "image/png", "200 OK", 5000);
        if (request.starts_with("GET /gone")) return page("none", "image/png", "404 Not Found");
        return page("picture", "image/png");
    });
    std::map<std::string, bool> came;
    for (const std::string path : {"login", "short", "gone", "good"})
        download(server.url("/" + path), "avatars/" + path + ".png", ownerKey("test"),
                 [&](bool ok, const std::string& file) { came[file] = ok; });
    ASSERT_TRUE(until([&] { return came.size() == 4; }));
    EXPECT_EQ(came,
              (std::map<std::string, bool>{
                  {"avatars/good.png", true}, {"avatars/gone.png", false}, {"avatars/login.png", false}, {"avatars/short.png", false}}));
    EXPECT_EQ(listFiles("avatars"), std::vector<std::string>{"good.png"});
    EXPECT_EQ(readFile("avatars/good.png"), "picture");
}

TEST_F(Net, ThreeDownloadsAtOnceTheNewestFirstEachOnce) {
    std::mutex mutex;
    std::counting_semaphore<> mayAnswer{0};
    std::vector<char> served;
    Server server([&](const std::string& request) {
        {
            const std::lock_guard lock(mutex);
            served.push_back(request[5]);
        }
        (void)mayAnswer.try_acquire_for(std::chrono::minutes(1));  // also after a failure
        return page("bytes");
    });
    const auto count = [&] {
        const std::lock_guard lock(mutex);
        return served.size();
    };
    int came = 0;
    for (const std::string name : {"a", "b", "c", "d", "e", "f", "d"})
        download(server.url("/" + name), name, ownerKey(name + std::to_string(came)), [&](bool ok, const std::string&) { came += ok; });
    ASSERT_TRUE(until([&] { return count() == 3; }));
    until([] { return false; }, 50);
    EXPECT_EQ(count(), 3u);
    mayAnswer.release();
    ASSERT_TRUE(until([&] { return count() == 4; }));
    EXPECT_EQ(served[3], 'd') << "asked again last, so it is the newest";
    mayAnswer.release(10);
    ASSERT_TRUE(until([&] { return came == 7; }));
    EXPECT_EQ(served.size(), 6u);
}

TEST_F(Net, ATcpClientHearsOfItsConnectionInLaterSteps) {
    Server server([](const std::string& request) { return "heard " + std::to_string(request.size()); });
    std::string events;
    const auto client = create<TcpClient>();
    const TcpEvents log{.connected = [&] { events += "connected "; },
                        .closed = [&] { events += "closed"; },
                        .failed = [&] { events += "failed"; },
                        .data = [&](std::string_view bytes) { events += std::string(bytes) + " "; }};
    const auto hasEnded = [&] { return events.ends_with("closed") || events.ends_with("failed"); };
    client->send("lost");
    client->connect("127.0.0.1", server.port, log);
    client->send("hello\r\n");
    client->send("\r\n");
    EXPECT_EQ(events, "");
    ASSERT_TRUE(until(hasEnded));
    EXPECT_EQ(events, "connected heard 9 closed");

    events.clear();
    client->connect("127.0.0.1", server.port, log);
    client->send(std::string(32'000'000, 'x') + "\r\n\r\n");
    ASSERT_TRUE(until(hasEnded));
    EXPECT_EQ(events, "connected heard 32000004 closed") << "more than the line takes at once";

    events.clear();
    client->connect("127.0.0.1", 1, log);
    ASSERT_TRUE(until(hasEnded));
    EXPECT_EQ(events, "failed");

    events.clear();
    client->connect("127.0.0.1", server.port, log);
    client->send("\r\n\r\n");
    client->close();
    until([] { return false; }, 50);
    EXPECT_EQ(events, "");
}
