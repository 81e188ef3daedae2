#include <gtest/gtest.h>

#include "app/common/phone/audioEngine.h"
#include "app/common/phone/fabric.h"
#include "app/common/phone/gameService.h"
#include "app/common/phone/sharing.h"
#include "app/common/phone/simulatedPhone.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/phone/voiceRoom.h"
#include "app/records/platform.h"
#include "app/testClient.h"

namespace {
class PhoneServices : public testing::Test {
protected:
    PhoneServices() { phone.start(engine::Platform::Android); }
    ~PhoneServices() override { phone.stop(); }
    SimulatedPhone& phone = SimulatedPhone::running();
    TestClient client;
};

TEST_F(PhoneServices, ALinkOpensItsScreenOnce) {
    const auto isOpen = [&] { return client.panels().find("bagView") != std::string::npos; };
    deepLinking::handlURL("oasis://open/nowhere");
    EXPECT_FALSE(isOpen());
    deepLinking::req4Link(true);
    engine::callFromPhone("DeepLinking_Android_CallBackisDeepLinking", "oasis://open/bag?from=mail\n");
    client.wait(0.5f);
    EXPECT_TRUE(isOpen());
}

TEST_F(PhoneServices, TheMusicIsSilentInAVoiceRoom) {
    AudioEngine::setMusicVolume(0.5f);
    engine::provide("voiceRoomCtrl", [](std::string_view, const engine::Value&) { return 12; });
    auto& room = VoiceChatSDKManager::getInstance();
    room.joinChannel("12");
    client.wait(0.5f);
    EXPECT_EQ(room.voiceState, gVoiceState::inRoom);
    EXPECT_EQ(AudioEngine::getMusicVolume(), 0);
    room.leaveChannel();
    EXPECT_FALSE(room.isInVoiceRoom);
    EXPECT_GT(AudioEngine::getMusicVolume(), 0);
    engine::provide("voiceRoomCtrl", nullptr);
}

TEST_F(PhoneServices, ASharedLinkTellsHowItEnded) {
    int shared = 0;
    VeskDAddMessage<MESSAGE_FACEBOOK_SHARE_SUCCESS>(engine::ownerKey("test"), [&](auto&) { ++shared; });
    userSDKManager::shareFacebookLinkContent("https://example.com");
    client.wait(0.5f);
    engine::callFromPhone("userSDKManager_sdkFaceBookShareCallBack", "3");
    EXPECT_EQ(shared, 1);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(PhoneServices, AnErrorIsReportedInFullOnce) {
    fabric::allSet("while it is off", "here");
    EXPECT_EQ(phone.count("UserSDKManager.reportScriptErr"), 0);
    userSDKManager::setFabricEnable(true);
    for (int i = 0; i < 3; ++i) fabric::allSet("broken", "here");
    fabric::allSet("broken", "there");
    EXPECT_EQ(phone.count("UserSDKManager.reportScriptErr"), 2);
    userSDKManager::setFabricEnable(false);
}

TEST(DeepLinks, AreReadPieceByPiece) {
    struct { const char *url, *host, *param, *arguments; } cases[] = {
        {"a://b/c?x=1", "b", "c", "x=1"}, {"a://b/c/more?x=1", "b", "c", ""}, {"a://b/c?x=1?y=2", "b", "c", "x=1"}, {"a", "", "", ""},
    };
    for (const auto& each : cases) {
        const auto link = deepLinking::readLink(each.url);
        EXPECT_EQ(link.host, each.host) << each.url;
        EXPECT_EQ(link.param, each.param) << each.url;
        EXPECT_EQ(link.argList, each.arguments) << each.url;
    }
    EXPECT_EQ(deepLinking::splitTheArgList("a=1&b&a=3"), (std::map<std::string, std::string>{{"a", "3"}, {"b", ""}}));
}
}  // namespace
