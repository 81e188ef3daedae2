#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/chatConst.h"
#include "base/text/i18n.h"
#include "engine/net/localServer.h"
#include "engine/widget/widgets.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMgrs.h"

TEST(ChatReport, TellsTheServiceWhatWasSaidAndWhyButOnlyOnce) {
    std::mutex mutex;
    std::vector<std::string> complaints;
    LocalServer service([&](const std::string& request) {
        const std::lock_guard lock(mutex);
        complaints.push_back(request);
        return page("ok");
    });
    const auto heard = [&] {
        const std::lock_guard lock(mutex);
        return complaints.size();
    };
    setenv("GAME_COMPLAINT_ADDRESS", service.url("/complaint").c_str(), 1);
    TestClient client;
    const auto row = std::make_shared<ChatRecord>();
    row->chatChannel = gChatChannel::ALLIANCE;
    row->chatId = 77;
    row->playerId = 200003;
    row->content = "5%&x=1";
    const auto report = [&] {
        gChatMgrs().getMgr<chatMenuHandlerMgr>().onMenuClick(chatConst::OpId::OpReport, row);
        client.wait(0.5f);
        EXPECT_FALSE(engine::scene().find<engine::Button>("btn_go")->enabled()) << "no reason yet";
        client.tap("key:common_text_3661");
        client.tap("key:common_text_312");
        client.tap("btn_go");
        client.wait(0.5f);
        EXPECT_EQ(client.panels(), "");
    };
    report();
    frameUntil(heard, [] {});
    ASSERT_EQ(heard(), 1u);
    for (const char* field : {"bycomplainid=200003", "complaintype=2", "type=7", "message=5%25%26x%3D1"})
        EXPECT_THAT(complaints.front(), testing::HasSubstr(field));
    report();
    EXPECT_NE(client.command("texts").find(i18n("common_text_1454")), std::string::npos);
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_EQ(heard(), 1u);
    unsetenv("GAME_COMPLAINT_ADDRESS");
}
