/*
 * Runs the web requests of the notice, gift bag and picture services against a local server that
 * records each request and replies with whatever the test has put into answer. Addresses and keys
 * reach the game through environment variables set by the fixture. Requests finish only while
 * frames run, so a test starts one, waits with until(), and then looks at the callbacks, panels or
 * files. The request list is shared with the server's handler and guarded by a mutex.
 */
#include "base/text/format.h"
#include "ui/phone/sideServices.h"
#include "ui/phone/userSDKManager.h"

#include <gmock/gmock.h>
#include <png.h>

#include "app/loginFlow.h"
#include "app/testClient.h"
#include "base/http.h"
#include "engine/dev/stage.h"
#include "engine/net/localServer.h"
#include "engine/net/net.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "state/realm/realm.h"
#include "ui/panels/panelManager.h"

namespace {
struct SideServices : testing::Test {
    engine::Stage stage;
    std::mutex mutex;
    std::vector<std::string> requests;
    std::function<std::string(const std::string&)> answer = [](const std::string&) { return page(""); };
    // Declared last because its handler uses the mutex, the list and the answer: it starts after
    // they exist and is destroyed before them. The lock also covers the call of answer, so replies
    // are made one at a time.
    LocalServer server{[this](const std::string& request) {
        const std::lock_guard lock(mutex);
        requests.push_back(request);
        return answer(request);
    }};
    SideServices() {
        engine::setPlayerFolder(testing::TempDir());
        // The server is a member and already running here, so its address is known. The last
        // argument replaces a value that is already set.
        for (const char* name : {"GAME_NOTICE_TEST_ADDRESS", "GAME_GIFT_BAG_ADDRESS"}) setenv(name, server.url("").c_str(), 1);
        setenv("GAME_NOTICE_KEY", "0123456789abcdef0123456789abcdef", 1);
        setenv("GAME_GIFT_BAG_KEY", "secret", 1);
    }
    size_t count() {
        const std::lock_guard lock(mutex);
        return requests.size();
    }
    // Returns whether the condition came true within the given frames. With a condition that is
    // never true it simply runs the frames, which gives something unwanted the time to show up.
    bool until(const std::function<bool()>& done, int frames = patience) {
        return frameUntil(
            done, [this] { stage.steps(); }, frames);
    }
    // Skips the four characters of the blank line that ends the headers; the request must contain
    // one.
    static std::string body(const std::string& request) { return request.substr(request.find("\r\n\r\n") + 4); }
};
}  // namespace

TEST_F(SideServices, RequestsHandOnJsonTextsAndFailures) {
    // A POST gets its own body back with blanks around it, so the texts below also show that
    // replies are trimmed.
    answer = [](const std::string& request) {
        if (request.starts_with("POST")) return page("  " + body(request) + "\n");
        return request.starts_with("GET /207") ? page(R"({"a":7})", "text/plain", "207 x") : page("", "text/plain", "208 x");
    };
    std::vector<std::string> texts;
    const auto keep = [&](const std::string& text) { texts.push_back(text); };
    // The method is accepted in small letters. The form keeps its order, b before a, and the blank
    // in "1 2" is sent as %20.
    VeskDHttpRequestText(keep, server.url("/"), {.method = "post", .postData = HttpOptions::Form{{"b", "1 2"}, {"a", "x"}}});
    ASSERT_TRUE(until([&] { return texts.size() == 1; }));
    VeskDHttpRequestText(keep, server.url("/"), {.method = "POST", .postData = "a whole body"});
    ASSERT_TRUE(until([&] { return texts.size() == 2; }));
    EXPECT_EQ(texts, (std::vector<std::string>{"b=1%202&a=x", "a whole body"}));

    std::vector<engine::Value> values;
    std::vector<int> failures;
    const auto value = [&](const engine::Value& value) { values.push_back(value); };
    const auto failed = [&](const engine::HttpReply& reply) { failures.push_back(reply.status); };
    // A GET carries no body, so postData must not turn up in the request. Status 207 counts as
    // success here, while 208 goes to errCallBack.
    VeskDHttpRequest(value, server.url("/207"), {.method = "get", .postData = "ignored", .errCallBack = failed});
    ASSERT_TRUE(until([&] { return values.size() == 1; }));
    EXPECT_EQ(values[0].value("a", 0), 7);
    EXPECT_EQ(requests.back().find("ignored"), std::string::npos);
    // The echoed text cannot be parsed. That is still a success of the request, so the value
    // callback is called with an empty value instead of errCallBack.
    VeskDHttpRequest(value, server.url("/"), {.method = "POST", .postData = "no json", .errCallBack = failed});
    ASSERT_TRUE(until([&] { return values.size() == 2; }));
    EXPECT_TRUE(values[1].isNothing());
    VeskDHttpRequest(value, server.url("/208"), {.errCallBack = failed});
    ASSERT_TRUE(until([&] { return failures.size() == 1; }));
    // Nothing is expected to listen on this port. A request that gets no reply at all is reported
    // with status 0.
    VeskDHttpRequest(value, "http://127.0.0.1:1/", {.errCallBack = failed});
    ASSERT_TRUE(until([&] { return failures.size() == 2; }));
    EXPECT_EQ(failures, (std::vector<int>{208, 0}));
    EXPECT_EQ(values.size(), 2u);
}

TEST_F(SideServices, ANoticeShowsWhenTheServiceHasOne) {
    TestClient client("ar");
    std::string status = R"({"status":0})", notice = "{}";
    answer = [&](const std::string& request) { return page(request.starts_with("POST /api/send/unit ") ? status : notice, "text/html"); };
    VeskDPostCheckMaintain(17, 1000);
    ASSERT_TRUE(until([&] { return count() == 1; }));
    // Runs on for 50 frames, since a needless request for the notice would come only after the
    // status had been read.
    until([] { return false; }, 50);
    EXPECT_EQ(count(), 1u) << "there is none";

    status = R"({"status":1})";
    VeskDPostCheckMaintain(17, 1000);
    // One request from before plus two now: the status, then the notice that it announces.
    ASSERT_TRUE(until([&] { return count() == 3; }));
    EXPECT_TRUE(requests[2].starts_with("GET /game/eventnotice/notice?appid=")) << requests[2];
    EXPECT_NE(requests[2].find("&kid=17&lang=ar "), std::string::npos);
    until([] { return false; }, 50);
    EXPECT_EQ(client.panels(), "") << "JSON is no notice";

    std::string opened;
    // Stands in for the browser: it notes the address and returns true through the comma operator.
    engine::provide("browser", [&](std::string_view, const engine::Value& about) { return opened = about.value("url", ""), true; });
    // Of the two links in the first row the https one is opened, with the quotes inside it kept. A
    // javascript address and a missing tag both open nothing, though the button still works.
    const std::pair<std::string, std::string> links[] = {
        {R"(<meta name="_link" value="http://a/"/><meta name="_link" value="https://b/?x="y"/>)", R"(https://b/?x="y)"},
        {R"(<meta name="_link" value="javascript:alert"/>)", ""},
        {"", ""},
    };
    for (const auto& [text, link] : links) {
        opened.clear();
        // The title must stay out of the shown text, the tags vanish and the entity becomes a
        // plain character.
        notice = "<head>" + text + "<title>Unseen</title></head><p>Back <b>soon</b> &amp; better";
        VeskDHttpMaintainReq(17, 1000);
        ASSERT_TRUE(until([&] { return client.panels() == "commonMaintainView"; })) << text;
        EXPECT_THAT(stage.texts(), testing::IsSupersetOf({utcTimeText(1000), std::string("Back soon & better")}));
        client.tap("Button_ok");
        EXPECT_EQ(opened, link);
        // The wait above compares the whole panel list, so a panel left from one row would satisfy
        // the next row too early.
        VeskDRemoveAllPanelFromManager();
        client.wait(0.5f);
    }
    engine::provide("browser", nullptr);

    loginFlow::showLoginView();  // every login asks
    EXPECT_TRUE(until([&] { return client.panels() == "commonMaintainView"; }));
}

TEST_F(SideServices, AGiftBagReportIsSignedAndNeverIncomplete) {
    TestClient client;  // a new player: level 1, kingdom 1
    userSDKManager::setAccount({});
    // Without an account id no report may go out. The single request counted below carries gid=6,
    // so it is not this one.
    VeskDPostGiftUIOpen(5);
    userSDKManager::setAccount({"me"});
    VeskDPostGiftUIOpen(6);
    ASSERT_TRUE(until([&] { return count() == 1; }));
    const std::string uid = std::to_string(client.realm()->uid());
    // The time and the game id are taken from the request itself, as the test cannot know them
    // beforehand; 11 is the length of "createtime=" and the time has ten digits.
    const std::string sent = body(requests[0]), time = sent.substr(sent.find("createtime=") + 11, 10),
                      game = sent.substr(sent.find("game=") + 5, sent.find("&gid") - sent.find("game=") - 5);
    EXPECT_TRUE(requests[0].starts_with("POST /index.php?m=api&c=GiftBag&a=Index "));
    // The fields are in alphabetical order with the sign last. The sign is the MD5 of the bare
    // values in that same order, followed by the key: "61mac1" is gid 6, level 1, platform mac and
    // serverid 1. Changing the order of the fields changes the sign.
    EXPECT_EQ(sent, "click=1&createtime=" + time + "&game=" + game + "&gid=6&level=1&platform=mac&serverid=1&uid=" + uid +
                        "&usercenterid=me&sign=" + engine::md5("1" + time + game + "61mac1" + uid + "mesecret"));
}

TEST_F(SideServices, APictureOfAFriendIsShownInTheMiddle) {
    const std::vector<uint8_t> grey(12 * 8, 128);
    png_image image{.version = PNG_IMAGE_VERSION, .width = 12, .height = 8, .format = PNG_FORMAT_GRAY};
    png_alloc_size_t length = 0;
    // Called without a buffer, libpng only works out the length; the second call writes into a
    // text of that size.
    png_image_write_to_memory(&image, nullptr, &length, 0, grey.data(), 0, nullptr);
    std::string bytes(length, 0);
    png_image_write_to_memory(&image, bytes.data(), &length, 0, grey.data(), 0, nullptr);
    // The three digits after "GET /" become the status, so each address below chooses its own
    // reply.
    answer = [&](const std::string& request) { return page(bytes, "image/png", request.substr(5, 3) + " x"); };

    auto& parent = stage.root().add(engine::create<engine::Node>());
    parent.setSize({100, 60});
    VeskDGetHTTPPic(server.url("/206"), "friend.png", &parent, engine::Size{40, 30});
    ASSERT_TRUE(until([&] { return parent.children().size() == 1; }));
    const engine::Node& shown = *parent.children()[0];
    // The middle of a parent of 100 by 60. The picture takes the size asked for, not its own 12 by
    // 8.
    EXPECT_EQ(shown.position(), engine::Vec2(50, 30));
    EXPECT_EQ(shown.size(), (engine::Size{40, 30}));
    EXPECT_EQ(engine::readFile("friend.png"), bytes);
    // Status 207 is not enough for a picture, and a name that leads out of the folder is turned
    // down. Only the third call adds a child, which makes two.
    VeskDGetHTTPPic(server.url("/207"), "other.png", &parent);
    VeskDGetHTTPPic(server.url("/200"), "../other.png", &parent);
    VeskDGetHTTPPic(server.url("/200"), "friend.png", &parent);
    ASSERT_TRUE(until([&] { return parent.children().size() == 2; }));
    until([] { return false; }, 50);
    EXPECT_EQ(parent.children().size(), 2u);
    EXPECT_FALSE(engine::readFile("other.png"));
}
