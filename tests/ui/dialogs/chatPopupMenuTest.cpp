#include "ui/dialogs/chatPopupMenu.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/chatConst.h"
#include "base/records/scenes.h"
#include "state/chat/chatCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/openers.h"

using namespace chatConst::OpId;

TEST(ChatPopupMenu, ActionsStandFromTheLowestNumberDown) {
    TestClient client;
    int chosen = 0;
    const auto menu = VeskDShowPlayerOperatePanel("Layla", {OpViewInfo, OpSendEmail, OpCopy, OpReport, OpTranslate},
                                                  {.playerId = 7, .nickName = "Layla", .content = "hello"}, [&](int id) { chosen = id; });
    std::vector<std::pair<float, std::string>> column;
    for (const int id : {OpViewInfo, OpSendEmail, OpCopy, OpReport, OpTranslate})
        column.emplace_back(-menu->getBtnByTag(id)->position().y, menu->getBtnByTag(id)->title().text());
    std::ranges::sort(column);
    std::vector<std::string> titles;
    for (const auto& [place, title] : column) titles.push_back(title);
    EXPECT_THAT(titles, testing::ElementsAre("Translate", "View Profile", "Private Chat", "Copy", "Report"));
    EXPECT_EQ(menu->node().find("Panel_touch")->size().h, 435);

    client.wait(0.5f);
    client.tap("chatPopupMenu/Button_1");  // the lowest
    EXPECT_EQ(chosen, OpReport);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "chatReportView");
}

TEST(ChatPopupMenu, AWrittenPlaceIsKeptOnTheMap) {
    TestClient client;
    const auto menu = VeskDShowPlayerOperatePanel("Layla", {OpCoordinate, OpCoordinate}, {.coordinates = {{1500, 20}}});
    EXPECT_EQ(menu->getBtnByTag(OpCoordinate)->title().text(), "Go to X:1500 Y:20");
    std::optional<Tile> shown;
    VeskDAddMessage<MESSAGE_MAINSCEN_ONSHOW>(engine::ownerKey("test"), [&](auto& message) {
        if (const auto* target = std::get_if<MapTarget>(&message.otherData)) shown = target->tilePoint;
    });
    client.wait(0.5f);
    client.tap("chatPopupMenu/Button_1");
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
    EXPECT_EQ(shown, (Tile{1200, 20}));
    EXPECT_EQ(client.panels(), "");
}

TEST(ChatPopupMenu, ABlockedPlayerStaysSo) {
    TestClient client;
    constexpr Uid other = 200004;
    const auto choose = [&](int action) {
        VeskDShowPlayerOperatePanel("Layla", {action}, {.playerId = other, .nickName = "Layla"});
        client.wait(0.5f);
        client.tap("chatPopupMenu/Button_1");
        client.wait(0.5f);
    };
    const auto block = [&] {
        choose(OpShield);
        EXPECT_EQ(client.text("commonPromptBox/Text_msg"), "Block Layla?");
        client.tap("commonPromptBox/Button_yes");
        client.frames(2);
        EXPECT_THAT(VeskDGetCtrl<chatCtrl>().getShieldList(), testing::ElementsAre(other));
    };
    block();
    choose(OpShield);  // which lets him speak again, as does his profile
    EXPECT_TRUE(VeskDGetCtrl<chatCtrl>().getShieldList().empty());
    block();
    client.open("lordView", {{"uid", other}});
    client.tap("lordView/Button_3");
    client.frames(2);
    EXPECT_TRUE(VeskDGetCtrl<chatCtrl>().getShieldList().empty());
    choose(OpViewInfo);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "lordView lordView") << "it opens his profile too";
}
