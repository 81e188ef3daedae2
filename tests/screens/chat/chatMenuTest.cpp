#include "screens/chat/rows/chatMenu.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "state/alliance/allianceMgr.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMenuMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/phone/simulatedPhone.h"

using namespace chatConst::OpId;

namespace {
ChatRecordRef row(int chatChannel = gChatChannel::KINGDOM) {
    const auto record = std::make_shared<ChatRecord>();
    record->chatChannel = chatChannel;
    record->playerId = 200003;
    record->nickName = "Dune Fox";
    record->allianceId = 3;
    record->content = "hello";
    return record;
}
std::vector<int> offered(const ChatRecord& record) { return gChatMgrs().getMgr<chatMenuMgr>().getMenus(record); }

/// A strip with these buttons, its arrow at that point.
engine::Ref<chatMenu> strip(std::vector<int> menus, engine::Vec2 at = {320, 500}) {
    const auto menu = engine::create<chatMenu>();
    menu->show();
    menu->init({.menus = std::move(menus), .worldPos = at, .customData = row()});
    return menu;
}
engine::Rect windowOf(const chatMenu& menu) {
    const engine::Node& window = *menu.node().find("List_menus");
    const engine::Vec2 corner = window.toWorld({0, 0});
    return {corner.x, corner.y, window.size().w, window.size().h};
}
}  // namespace

TEST(ChatMenu, OffersWhatTheRowAllows) {
    TestClient client;
    client.command("cheat alliance OAS 5");
    const auto with = [](int channel, auto change) {
        const auto record = row(channel);
        change(*record);
        return offered(*record);
    };
    using namespace gChatChannel;
    using testing::ElementsAre;
    EXPECT_THAT(offered(*row()), ElementsAre(OpCopy, OpTranslate, OpShield, OpReport));
    EXPECT_THAT(with(KINGDOM, [](ChatRecord& it) { it.isShowTranslate = true, it.avatarUrl = "a"; }),
                ElementsAre(OpCopy, OpOriginText, OpShield, OpReport, OpReportHeadImg));
    EXPECT_THAT(with(KINGDOM, [](ChatRecord& it) { it.allianceId = 0; }), ElementsAre(OpCopy, OpTranslate, OpShield, OpReport, OpInvite));
    EXPECT_THAT(with(KINGDOM, [&](ChatRecord& it) { it.playerId = client.realm()->uid(); }), ElementsAre(OpCopy));
    EXPECT_THAT(with(KINGDOM, [](ChatRecord& it) { it.playerId = 0, it.isSysMsg = true, it.allianceId = 0; }), ElementsAre()) << "nobody";
    EXPECT_THAT(with(KINGDOM, [](ChatRecord& it) { it.isSysMsg = true, it.dataType = gChatDataType::dataType_rally; }),
                ElementsAre(OpCommonView, OpShield));
    EXPECT_THAT(with(KINGDOM, [](ChatRecord& it) { it.bubbleId = 9, it.customProperty.sysBubbleId = 9005101; }),
                ElementsAre(OpCopy, OpTranslate, OpShield, OpReport, OpBuy));
    EXPECT_THAT(offered(*row(ALLIANCE)), ElementsAre(OpCopy, OpTranslate, OpShield, OpReport, OpForbidLord));
    EXPECT_THAT(offered(*row(TEAM)), ElementsAre(OpCopy, OpTranslate, OpReport));
    EXPECT_THAT(with(ALLIANCEMSG, [](ChatRecord& it) { it.targetAllianceId = VeskDGetCtrl<allianceMgr>().getOwnAid(); }),
                ElementsAre(OpCopy, OpTranslate, OpShield, OpReport, OpShieldThisLord, OpShieldThisAlliance, OpDeleteMsg, OpViewAlliance));
    EXPECT_THAT(offered(*row(ALLIANCEMSG)), ElementsAre(OpCopy, OpTranslate, OpShield, OpReport, OpViewAlliance)) << "of others";
    EXPECT_THAT(offered(*row(ESCORTKINGDOM)), ElementsAre());
}

TEST(ChatMenu, ReportsBeforeItBlocksWhereOneReadsFromTheRight) {
    TestClient client("ar");
    EXPECT_THAT(offered(*row()), testing::ElementsAre(OpCopy, OpTranslate, OpReport, OpShield, OpJoin));
}

TEST(ChatMenu, StandsOnTheScreenAndPagesWhatIsTooLong) {
    TestClient client;
    const auto small = strip({OpCopy}, {10, 500});
    client.wait(0.5f);
    EXPECT_FLOAT_EQ(windowOf(*small).x, 40 + 30) << "away from the edge";
    EXPECT_FLOAT_EQ(windowOf(*small).y, 511) << "above the arrow";
    small->closePanel();
    client.wait(0.5f);

    const auto large = strip({OpCopy, OpTranslate, OpShield, OpReport, OpReportHeadImg, OpInvite});
    const auto sees = [&](const char* button) { return large->node().find(button)->visible(); };
    EXPECT_FLOAT_EQ(windowOf(*large).w, 400);
    EXPECT_TRUE(!sees("Button_left") && sees("Button_right"));
    client.wait(0.5f);
    for (int i = 0; i < 3 && sees("Button_right"); ++i) {
        client.tap("chatMenu/Button_right");
        client.wait(0.5f);
    }
    EXPECT_TRUE(sees("Button_left") && !sees("Button_right"));
}

TEST(ChatMenu, DoesWhatIsTappedAndGoes) {
    TestClient client;
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    strip({OpCopy});
    client.wait(0.5f);
    client.tap("chatMenu/Button_menu");
    EXPECT_EQ(phone.count("JavaUtils.copy"), 1);
    phone.stop();
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");

    strip({OpShield});
    VeskDSendMessage(MESSAGE_CHAT_CLOSE_MENU{gChatChannel::ALLIANCE});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "chatMenu") << "another channel's list moved";
    VeskDSendMessage(MESSAGE_CHAT_CLOSE_MENU{gChatChannel::KINGDOM});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}
