/*
 * Drives the game's calls to the phone and the phone's calls back into the game against a
 * simulated phone. A test sets with behave() how one named phone method answers, makes the game's
 * call, lets client time pass so that the answer can arrive, and then reads panels, state or the
 * phone's log. Waiting is part of each such check, because answers come later than the call.
 * Messages and audio targets are bound to locals of the test, so they are taken off again before
 * it ends. The latency, stack and link tests at the end need no simulated phone.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/SDKDef.h"
#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "engine/net/localServer.h"
#include "engine/store/files.h"
#include "state/chat/voiceRoomCtrl.h"
#include "state/city/city.h"
#include "state/player/lord.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/voiceClips.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/phone/fabric.h"
#include "ui/phone/gameService.h"
#include "ui/phone/pingModule.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/sharing.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

namespace {
class PhoneServices : public testing::Test {
protected:
    // Members are made before this body runs, so the client already exists when the phone starts.
    // On the way out the destructor's body stops the phone before the client is destroyed.
    PhoneServices() { phone.start(engine::Platform::Android); }
    ~PhoneServices() override { phone.stop(); }
    SimulatedPhone& phone = SimulatedPhone::running();
    TestClient client;
};

TEST_F(PhoneServices, ALinkOpensItsScreenOnce) {
    const auto isOpen = [&] { return client.panels().find("bagView") != std::string::npos; };
    // A link with a host that names no screen has to be passed over without opening the bag.
    deepLinking::handlURL("oasis://open/nowhere");
    EXPECT_FALSE(isOpen());
    deepLinking::req4Link(true);
    // The link arrives with a query and a trailing line break, and neither may keep the host "bag"
    // from being recognised.
    engine::callFromPhone("DeepLinking_Android_CallBackisDeepLinking", "oasis://open/bag?from=mail\n");
    client.wait(0.5f);
    EXPECT_TRUE(isOpen());
}

TEST_F(PhoneServices, TheMusicIsSilentInAVoiceRoom) {
    AudioEngine::setMusicVolume(0.5f);
    // Joining depends on the realm's record of the player's room. The last part of this test
    // clears that record, and the same join then has to fail.
    client.realm()->player<VoiceRoom>().roomID = 12;
    auto& room = VoiceChatSDKManager::getInstance();
    room.joinChannel("12");
    client.wait(0.5f);
    EXPECT_EQ(room.voiceState, gVoiceState::inRoom);
    EXPECT_EQ(AudioEngine::getMusicVolume(), 0);
    // The two checks that follow come without a wait, so leaving must clear isInVoiceRoom and
    // bring the music back at once, not when the phone answers.
    room.leaveChannel();
    EXPECT_FALSE(room.isInVoiceRoom);
    EXPECT_GT(AudioEngine::getMusicVolume(), 0);

    client.wait(0.5f);
    room.joinChannel("12");
    client.wait(0.5f);
    // The answer to this leave comes only after the next join has begun. If it were taken as news
    // about the current stay, it would throw the player out of the room he has just entered.
    phone.behave("leaveChannel", SimulatedPhone::Late);
    room.leaveChannel();
    room.joinChannel("12");
    // Long enough for the late answer to arrive; a short wait would pass without testing anything.
    client.wait(45);
    EXPECT_EQ(room.voiceState, gVoiceState::inRoom) << "the phone's late word is about the time before";
    phone.behave("leaveChannel", SimulatedPhone::Once);
    room.leaveChannel();
    client.wait(0.5f);

    client.realm()->player<VoiceRoom>() = {};
    room.joinChannel("12");
    client.wait(0.5f);
    EXPECT_NE(room.voiceState, gVoiceState::inRoom) << "the realm has no such room";
}

TEST_F(PhoneServices, ASharedLinkTellsHowItEnded) {
    int shared = 0;
    VeskDAddMessage<MESSAGE_FACEBOOK_SHARE_SUCCESS>(engine::ownerKey("test"), [&](auto&) { ++shared; });
    userSDKManager::shareFacebookLinkContent("https://example.com");
    client.wait(0.5f);
    // The share above and this direct result together may count as one success only.
    engine::callFromPhone("userSDKManager_sdkFaceBookShareCallBack", "3");
    EXPECT_EQ(shared, 1);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(PhoneServices, WhoTakesAPictureOfTheScreenCanShareIt) {
    const auto isOpen = [&] { return client.panels().find("commonSharePic") != std::string::npos; };
    userSDKManager::login("{}");  // not through the phone's service
    client.wait(0.5f);
    engine::callFromPhone("UserSDKManager_ScreenShot_CallBack", "");
    client.wait(0.5f);
    EXPECT_FALSE(isOpen()) << "not before the login";
    // Confirming the prompt leads to a real login, after which the same screenshot callback has to
    // open the panel it left closed before.
    client.tap("commonPromptBox/Button_yes");
    client.wait(1);
    engine::callFromPhone("UserSDKManager_ScreenShot_CallBack", "");
    // A refused share must leave the panel open so that the player can try again; only the
    // successful one below closes it.
    phone.behave("shareImages", SimulatedPhone::Refuse);
    client.tap("commonSharePic/Button_share");
    client.wait(0.5f);
    EXPECT_TRUE(isOpen());
    phone.behave("shareImages", SimulatedPhone::Once);
    client.tap("commonSharePic/Button_share");
    client.wait(1);
    EXPECT_FALSE(isOpen());
    EXPECT_TRUE(engine::readFile("share.png"));
}

TEST_F(PhoneServices, AnErrorIsReportedInFullOnce) {
    fabric::allSet("while it is off", "here");
    EXPECT_EQ(phone.count("UserSDKManager.reportScriptErr"), 0);
    userSDKManager::setFabricEnable(true);
    // Text and place together identify an error. Three times "broken" at "here" make one report,
    // and "broken" at "there" makes the second.
    for (int i = 0; i < 3; ++i) fabric::allSet("broken", "here");
    fabric::allSet("broken", "there");
    EXPECT_EQ(phone.count("UserSDKManager.reportScriptErr"), 2);
    // The number and the text each go to the phone call for their type, and the empty value adds
    // to neither count.
    for (const engine::Value& value : {engine::Value(7), engine::Value("seven"), engine::Value()})
        fabric::postEvent2Fabric("event", "key", value);
    EXPECT_EQ(phone.count("UserSDKManager.postEvent2FabricByIntValue"), 1);
    EXPECT_EQ(phone.count("UserSDKManager.postEvent2FabricByStringValue"), 1);
    // The switch outlives the fixture, and this test's first check relies on finding it off.
    userSDKManager::setFabricEnable(false);
}

TEST_F(PhoneServices, AVoiceClipGoesOutAndComesBack) {
    std::vector<std::string> clips, remotes;
    int failures = 0;
    userSDKManager::stopCapture();
    client.wait(1);  // nobody listens yet
    // The handlers write into this test's locals by reference, so the target is emptied again at
    // the end.
    userSDKManager::setAudioTarget({
        .stopCapture = [&](const std::string& clip) { clips.push_back(clip); },
        .uploaded = [&](bool done, const std::string&, const std::string& remote) { done ? remotes.push_back(remote) : void(++failures); },
        .downloaded = [&](bool done, const std::string& clip, const std::string&) { done ? clips.push_back(clip) : void(++failures); },
    });
    userSDKManager::capture();
    // The first stop ends the recording and yields its name. The second has nothing to end, yet
    // still answers, with an empty name.
    userSDKManager::stopCapture();
    userSDKManager::stopCapture();
    client.wait(1);
    ASSERT_EQ(clips.size(), 2u);
    EXPECT_FALSE(clips[0].empty());
    EXPECT_EQ(clips[1], "") << "nothing was being recorded";

    using Phone = SimulatedPhone;
    // The uploads and failures are running totals, not counts per row. Twice adds two to the first
    // upload and makes 3. Never adds nothing, not even a failure after 60 seconds. Late still
    // shows 3 after one second; its answer arrives during the 60 seconds of the Refuse row, which
    // therefore ends at 4 uploads and 1 failure. Reordering rows or shortening waits changes the
    // expected numbers.
    struct {
        Phone::Manner manner;
        float seconds;
        size_t uploads;
        int failures;
    } cases[] = {
        {Phone::Once, 1, 1, 0}, {Phone::Twice, 1, 3, 0}, {Phone::Never, 60, 3, 0}, {Phone::Late, 1, 3, 0}, {Phone::Refuse, 60, 4, 1},
    };
    for (const auto& each : cases) {
        phone.behave("uploadRec", each.manner);
        userSDKManager::uploadRec(clips[0]);
        client.wait(each.seconds);
        EXPECT_EQ(remotes.size(), each.uploads) << each.manner;
        EXPECT_EQ(failures, each.failures) << each.manner;
    }
    // Fetching the first remote name has to give back the very clip name that was uploaded.
    userSDKManager::downloadRec(remotes[0]);
    client.wait(1);
    EXPECT_EQ(clips.back(), clips[0]);
    userSDKManager::setAudioTarget({});
}

TEST_F(PhoneServices, FriendsComePageByPage) {
    const engine::OwnerId test = engine::ownerKey("test");
    std::vector<SocialFriends> joined, all, next;
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED>(test, [&](auto& m) { joined.push_back(m.redata); });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS>(test, [&](auto& m) { all.push_back(m.redata); });
    VeskDAddMessage<MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS>(test, [&](auto& m) { next.push_back(m.redata); });
    for (const auto platform : {engine::Platform::Android, engine::Platform::Ios}) {
        // Both platforms share these lists and listeners, so leftovers of the first pass would
        // spoil the size checks of the second.
        joined.clear(), all.clear(), next.clear();
        phone.start(platform);
        // A refusal still has to produce one message, with an empty list, so that a listener is
        // not left waiting.
        phone.behave("getFBJoinedFriends", SimulatedPhone::Refuse);
        facebookFriendModule::getJoinedFriends();
        facebookFriendModule::getFBAllFriends();
        // With true the next page is asked for, and it comes as a message of its own type. Its
        // first friend must differ from the first one of the page before.
        facebookFriendModule::getFBAllFriends(true);
        client.wait(1);
        ASSERT_EQ(joined.size(), 1u);
        EXPECT_TRUE(joined[0].friendList.empty());
        ASSERT_EQ(all.size(), 1u);
        ASSERT_EQ(next.size(), 1u);
        EXPECT_NE(all[0].friendList.at(0).fID, next[0].friendList.at(0).fID);
    }
    VeskDRemoveMessageByTarget(test);
}

TEST_F(PhoneServices, AnUploadedPictureStartsThePause) {
    // A refused picture must not start the pause, and neither may a late one before its answer is
    // there.
    phone.behave("popSelectAvatarMenu", SimulatedPhone::Refuse);
    userSDKManager::popSelectAvatarMenu();
    client.wait(1);
    EXPECT_LE(userSDKManager::getAvatarLastTime().remaining, 0);
    phone.behave("popSelectAvatarMenu", SimulatedPhone::Late);
    userSDKManager::popSelectAvatarMenu();
    client.wait(1);
    EXPECT_LE(userSDKManager::getAvatarLastTime().remaining, 0);
    client.wait(41);
    const auto upload = userSDKManager::getAvatarLastTime();
    // The remaining time is in seconds, so this asks for more than six days, 518400 seconds.
    EXPECT_GT(upload.remaining, 6 * 86400);
    EXPECT_EQ(upload.status, 1);
    // Asks the service anew, so the pause must survive being overwritten by the service's own
    // answer.
    userSDKManager::updateColdDownTime();
    client.wait(1);
    EXPECT_GT(userSDKManager::getAvatarLastTime().remaining, 6 * 86400) << "the service remembers";
    // An answer that is no JSON, or JSON without an object, has to leave the last known pause
    // untouched.
    for (const char* unread : {"no answer", "null"}) engine::callFromPhone("userSDKManager_getAvatarLastTimeCallBack", unread);
    EXPECT_GT(userSDKManager::getAvatarLastTime().remaining, 6 * 86400);
}

TEST_F(PhoneServices, ThePhonesBoardLearnsWhatIsReached) {
    // Uploads, then reads the list from the newest log entry; an empty text means that no list has
    // been sent so far.
    const auto sent = [&] {
        achievementModule::upLoadList();
        return phone.count("AchievementModule.upDateGoogleAchiList") ? SimulatedPhone::argument(phone.log().back(), 0, "") : "";
    };
    client.realm()->player<City>().cells.front().lv = 4;
    EXPECT_EQ(sent(), "");
    // Level 12 passes the steps 5 and 10. The whole list of reached steps is sent each time, not
    // just what is new.
    client.realm()->player<City>().cells.front().lv = 12;
    EXPECT_EQ(sent(), "oasis.castle.5,oasis.castle.10");
    client.realm()->player<Lord>().highestPower = 600'000;
    EXPECT_EQ(sent(), "oasis.castle.5,oasis.castle.10,oasis.power.500k") << "though he has lost soldiers since";
}

TEST_F(PhoneServices, AReportsTipTellsItsRealResult) {
    for (const bool refused : {false, true}) {
        phone.behave("reportAvatar", refused ? SimulatedPhone::Refuse : SimulatedPhone::Once);
        userSDKManager::reportAvatar("/a.png");
        client.wait(0.5f);
        EXPECT_EQ(client.text("commonPromptTip"), i18n(refused ? "game_avatar_report_fail_tooltip" : "game_avatar_report_success_tooltip"));
        client.wait(4);
    }
}

/// Each event is told at the thresholds where an advertiser counts it.
TEST_F(PhoneServices, ThresholdsAreToldOnce) {
    using namespace gSDKDef::TDonEvent;
    // Looks only at log entries added by this call, keeps those of the event, and takes the target
    // out of the URL-encoded JSON. An entry without a target would show as 0.
    const auto told = [&](std::string_view event, std::vector<int64_t> values) {
        const size_t before = phone.log().size();
        for (const int64_t value : values) advertiseCollect::TriggerEvent(event, value);
        std::vector<int64_t> targets;
        for (size_t i = before; i < phone.log().size(); ++i)
            if (SimulatedPhone::argument(phone.log()[i], 0, "event") == event)
                targets.push_back(engine::Value::parse(engine::urlDecode(SimulatedPhone::argument(phone.log()[i], 1, "data")))
                                      ->value("target", int64_t{0}));
        return targets;
    };
    using Targets = std::vector<int64_t>;
    // Targets(12) is twelve zeros, so here the number of triggers counts and not their value: of
    // the counts 1 to 12, three are told.
    EXPECT_EQ(told(advertise_coin_btn, Targets(12)), (Targets{1, 5, 10}));
    EXPECT_EQ(told(advertise_cancel_pay, Targets(12)), (Targets{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    // 99999 lies below the first step, 290000 is still in the step of 250000, and 1800000 reaches
    // nothing beyond 1600000.
    EXPECT_EQ(told(advertise_fight_point, {99999, 250000, 290000, 300000, 1600000, 1800000}), (Targets{250000, 300000, 1600000}));
    // The repeated 3 and the lower 2 are not told again, and 26 passes no further step.
    EXPECT_EQ(told(advertise_castle_level, {3, 3, 2, 20, 25, 26}), (Targets{3, 20, 25}));
    client.realm().operator->()->moveClock(30 * 86400);
    // This is the thirteenth cancelled payment. A month later the count has not begun anew, or 1
    // would be told again.
    EXPECT_EQ(told(advertise_cancel_pay, Targets(1)), Targets{});
}

TEST(LatencyProbe, ReportsTheAverageOfThreeQuestionsOnce) {
    TestClient client;
    std::mutex mutex;
    std::vector<std::string> probes, reports;
    // The handler and the test share both lists, hence the lock. Each entry is cut before " HTTP",
    // so the last slash of a report is the one before its average. The second probe is answered
    // with an error.
    LocalServer server([&](const std::string& request) {
        const std::lock_guard lock(mutex);
        (request.starts_with("GET /?") ? probes : reports).push_back(request.substr(0, request.find(" HTTP")));
        return page("", "text/plain", probes.size() == 2 && reports.empty() ? "500 no" : "200 OK");
    });
    for (const char* host : {"GAME_LOGIN_HOST", "GAME_REPORT_HOST"}) setenv(host, server.url("").c_str(), 1);
    pingModule::start();
    const auto reported = [&] {
        const std::lock_guard lock(mutex);
        return reports.size();
    };
    frameUntil(reported, [&] { client.frames(1); });
    for (const char* host : {"GAME_LOGIN_HOST", "GAME_REPORT_HOST"}) unsetenv(host);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(std::set(probes.begin(), probes.end()).size(), 3u) << "no answer can come from a cache";
    const int average = std::atoi(reports[0].substr(reports[0].rfind('/') + 1).c_str());
    // The failed probe alone gives 30000 / 3 = 10000 milliseconds; the other two may add less than
    // 1000 to the average.
    EXPECT_GE(average, 10000) << "one of three failed, which counts as 30 seconds";
    EXPECT_LT(average, 11000);
}

TEST(ErrorReports, NameTheCallsOfAStack) {
    const auto frames = fabric::arrangeStrackInfo(
        "stack traceback:\n\t[C]: in function 'error'\n"
        "app/x/gameFunctions.scr:120: in function <app/x/gameFunctions.scr:98>\n"
        "app/y/main.scr:7: in main chunk\n(...tail calls...)\napp/z/a_b.scr:3: in function 'go'");
    struct {
        const char *file, *func, *funcline, *line;
    } expected[] = {
        {"[C]", "error", "", ""},
        {"gameFunctions.scr", "?", "98", "120"},
        {"main.scr", "main chunk", "", "7"},
        {"?", "(tail call)", "", ""},
        {"?", "go", "", "3"},
    };
    // Has to stop the test, because the loop runs to frames.size() and would read past the table
    // if there were more frames.
    ASSERT_EQ(frames.size(), std::size(expected));
    for (size_t i = 0; i < frames.size(); ++i) {
        EXPECT_EQ(frames[i].file, expected[i].file) << i;
        EXPECT_EQ(frames[i].func, expected[i].func) << i;
        EXPECT_EQ(frames[i].funcline, expected[i].funcline) << i;
        EXPECT_EQ(frames[i].line, expected[i].line) << i;
    }
}

// A second path piece costs the link its arguments, a second question mark ends them, and a text
// without a scheme leaves all three pieces empty.
TEST(DeepLinks, AreReadPieceByPiece) {
    struct {
        const char *url, *host, *param, *arguments;
    } cases[] = {
        {"a://b/c?x=1", "b", "c", "x=1"},
        {"a://b/c/more?x=1", "b", "c", ""},
        {"a://b/c?x=1?y=2", "b", "c", "x=1"},
        {"a", "", "", ""},
    };
    for (const auto& each : cases) {
        const auto link = deepLinking::readLink(each.url);
        EXPECT_EQ(link.host, each.host) << each.url;
        EXPECT_EQ(link.param, each.param) << each.url;
        EXPECT_EQ(link.argList, each.arguments) << each.url;
    }
    // Of a repeated name the last value wins, and a name without an equals sign gets an empty
    // value.
    EXPECT_EQ(deepLinking::splitTheArgList("a=1&b&a=3"), (std::map<std::string, std::string>{{"a", "3"}, {"b", ""}}));
}
}  // namespace
