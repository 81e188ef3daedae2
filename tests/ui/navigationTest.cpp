/*
 * Leads a test client to kingdoms, city buildings, item sources, notices, chats and picture
 * reports, and checks what it is shown or told. The fixture listens to three messages and keeps
 * what they carried, so that a test can compare these values after a jump; the panel tests read
 * the names of the open panels instead. Some effects come only after a few frames, hence the waits
 * between a call and its check.
 */
#include "ui/navigation.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "engine/phone/phone.h"
#include "state/realm/realm.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/openers.h"
#include "ui/widgets/commonItemAward.h"

namespace {
// The listeners capture this and are registered under one owner key, so they must be removed
// before the fixture is gone. client comes first, so it is built before the listeners are added
// and outlives the other members.
struct Navigation : testing::Test {
    TestClient client;
    engine::OwnerId me = engine::ownerKey("test");
    std::optional<int64_t> moved, entered;
    // Sum of the bids heard, so one number tells both whether a message came and for which
    // building.
    int posted = 0;
    Navigation() {
        VeskDAddMessage<MESSAGE_WORLD_MAP_GOTO_TILEPOINT>(me, [this](const auto& message) { moved = message.kingdomID; });
        VeskDAddMessage<MESSAGE_MAINSCEN_ONSHOW>(me, [this](const auto& message) {
            if (const auto* target = std::get_if<MapTarget>(&message.otherData)) entered = target->kingdomID;
        });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND>(me, [this](const auto& message) { posted += int(message.bid); });
    }
    void show(int view) {
        VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{view});
        client.wait(1);
    }
    ~Navigation() override {
        VeskDRemoveMessageByTarget(me);
        // The platform is set outside the fixture and would otherwise carry over into the next
        // test.
        engine::setPlatform(engine::Platform::Desktop);
    }
};
}  // namespace

TEST_F(Navigation, AnotherKingdomIsMovedToEnteredOrRefused) {
    engine::setPlatform(engine::Platform::Android);  // nobody is an anchor
    constexpr int64_t home = 1, legend = 9998, ruins = 10000, devil = 30000, pyramid = 50000, radiance = 70000;
    // Moves sends the map to the wanted kingdom, Stays sends it to a tile of the current one,
    // Enters shows the main scene anew with the target, and Refused returns false with neither
    // message.
    enum Outcome { Moves, Stays, Enters, Refused };
    const struct {
        int64_t from, to;
        bool inPyramid;
        Outcome outcome;
    } cases[] = {
        {home, home, false, Moves},           {home, home, true, Enters},
        {home, home + 1, false, Moves},       {home, pyramid, false, Refused},
        {home, pyramid, true, Enters},        {home, radiance, false, Refused},
        {home, devil, false, Refused},        {home, devil, true, Enters},
        {home, legend, false, Enters},        {legend, home, false, Enters},
        {legend, legend + 1, false, Enters},  {devil, devil + 1, false, Moves},
        {pyramid, pyramid + 1, false, Stays}, {pyramid, pyramid + 1, true, Enters},
        {ruins, ruins + 1, false, Stays},     {home, 0, false, Refused},
        {home, 999, false, Refused},          {legend, 999, false, Refused},
    };
    for (const auto& [from, to, inPyramid, outcome] : cases) {
        show(VIEW_TYPE_MAP);
        SCOPED_TRACE(std::to_string(from) + " to " + std::to_string(to) + (inPyramid ? " anew" : ""));
        // Set and cleared only after show, so that whatever showing the map sends cannot count as
        // the result of the jump.
        worldMapDefine::currentMapKindomID = from;
        moved = entered = {};
        EXPECT_EQ(VeskDGotoWorldMapPoint({.kingdomID = to, .tilePoint = Tile{1, 2}}, {.inPyramid = inPyramid}), outcome != Refused);
        EXPECT_EQ(moved, outcome == Moves ? std::optional(to) : outcome == Stays ? std::optional(from) : std::nullopt);
        EXPECT_EQ(entered, outcome == Enters ? std::optional(to) : std::nullopt);
        EXPECT_EQ(worldMapDefine::currentMapKindomID, outcome == Refused || outcome == Stays ? from : to);
    }
    show(VIEW_TYPE_CITY);
    worldMapDefine::currentMapKindomID = home;
    entered = {};
    // From the city, a jump without a target enters the current kingdom, home, instead of moving a
    // map that is not shown.
    EXPECT_TRUE(VeskDGotoWorldMapPoint());
    EXPECT_EQ(entered, home);
    EXPECT_FALSE(VeskDIsAnchor());
}

TEST_F(Navigation, TheCityHearsOfItOnceItIsShown) {
    VeskDGotoCityBuild({.bid = 1});
    EXPECT_EQ(posted, 1);
    show(VIEW_TYPE_MAP);
    // From the map the message waits until the city is shown, so posted is still 1 right after the
    // call and 1 + 101 = 102 later.
    VeskDGotoCityBuild({.bid = 101});
    EXPECT_EQ(posted, 1);
    client.wait(1);
    EXPECT_EQ(posted, 102);
}

TEST_F(Navigation, ASourceOpensWhatYieldsTheItem) {
    static constexpr ItemId food100K = 300103;
    client.realm().give(food100K, 3);
    EXPECT_FALSE(VeskDJumpBySourceId(999));
    EXPECT_EQ(client.panels(), "");
    EXPECT_TRUE(VeskDJumpBySource({.useItem = food100K}));
    EXPECT_EQ(client.panels(), "itemSingleUse");
    VeskDJumpBySourceId(1);  // a guide leads there
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST_F(Navigation, ANoticeFromTheServerIsPlainText) {
    VeskDShowServerTip("News", "5 < 6 & <b>more</b>");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "commonServerTip");
    EXPECT_NE(client.command("texts").find("5 < 6 & <b>more</b>"), std::string::npos);
}

TEST_F(Navigation, APrivateChatOpensWithWhatWasSaid) {
    client.command("clock 900");  // a neighbour has written
    client.frames(2);
    auto& covers = gChatMgrs().getMgr<chatCoverMgr>();
    const auto all = covers.getChatCoverList(1, 20);
    // A mail cover has to be among the first 20 by now, which is what the clock command and the
    // two frames are for.
    const ChatRecordRef cover = *std::ranges::find(all, gChatChannel::MAIL, &ChatRecord::chatChannel);
    VeskDCreateChatView(cover->target, cover->nickName);
    client.frames(2);
    EXPECT_EQ(gChatMgrs().getMgr<chatDataMgr>().getExtraRealNum({gChatChannel::MAIL, gChatSet::TOTAL, cover->key}),
              covers.getNumInfoByKey(cover->key).num);
}

TEST_F(Navigation, APictureIsReportedAfterAQuestionAndNotTooOften) {
    std::vector<std::string> reported;
    engine::setPlatform(engine::Platform::Ios);
    // The handler refers to reported, a local, so it has to be taken away before the test ends.
    // Calls without a url are answered but not recorded.
    engine::provide("native", [&](std::string_view, const engine::Value& about) {
        if (about.value("url", "") != "") reported.push_back(about.value("url", ""));
        return true;
    });
    const auto report = [&](Uid player, std::string_view answer) {
        VeskDReportHeadImg(player, "url" + std::to_string(player));
        const bool asked = client.panels() == "commonPromptBox";
        if (asked) client.tap("commonPromptBox/" + std::string(answer));
        client.wait(0.5f);
        return asked;
    };
    // The rest of today plus 12 hours ends at noon tomorrow, far enough from midnight that 601
    // seconds later is still the same day.
    client.realm()->moveClock(serviceFunctions::getTodayRemainTime() + 12 * 3600);  // noon
    EXPECT_TRUE(report(1, "Button_close"));
    // Closing the question reported nothing and started no waiting time, so the same picture can
    // be asked about again at once.
    EXPECT_TRUE(report(1, "Button_yes"));
    EXPECT_FALSE(report(2, "Button_yes")) << "too soon";
    client.realm()->moveClock(601);
    EXPECT_FALSE(report(1, "Button_yes")) << "on the same day";
    EXPECT_TRUE(report(2, "Button_yes"));
    client.realm()->moveClock(31 * 86400);
    EXPECT_TRUE(report(1, "Button_yes")) << "the same day of another month";
    EXPECT_EQ(reported, (std::vector<std::string>{"url1", "url2", "url1"}));
    engine::setPlatform(engine::Platform::Desktop);
    engine::provide("native", nullptr);
}

TEST_F(Navigation, RewardCellsAreUsedAgain) {
    const auto cell = VeskDPopItemAward();
    cell->initData(300103, 5);
    // A cell given back loses its count and is the next one handed out, but only once: the second
    // pop must yield another.
    VeskDPushItemAward(cell);
    EXPECT_TRUE(cell->node().find<engine::Text>("Text_num")->text().empty());
    EXPECT_EQ(VeskDPopItemAward(), cell);
    EXPECT_FALSE(VeskDPopItemAward() == cell);
    VeskDClearItemwAwards();
}
