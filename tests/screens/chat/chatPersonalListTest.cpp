#include "screens/chat/chatPersonalList.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/input/touch.h"
#include "engine/list/virtualList.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/alliances.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatMgrs.h"

namespace {
/// Three conversations, outside the chat window.
class Conversations : public testing::Test {
protected:
    Conversations() {
        client.wait(1);
        for (const Uid partner : {200001, 200002, 200003}) VeskDGetCtrl<mailCtrl>().sendChatMail(partner, {.text = "Peace"});
        client.command("clock 60");  // they have answered
        client.wait(1);
        open();
    }
    void open() {
        if (list) list->node().remove();
        list = engine::create<chatPersonalList>();
        list->setChatDelegate([this](const ChatChannelInfo& info) { opened = info; });
        engine::scene().add(engine::Ref<engine::Node>(&list->node()), 99);
        client.wait(1);
    }
    engine::Node& row(int index) { return *list->node().find<engine::VirtualList>("Size_ScrollView")->cell(index); }
    engine::Node& slides(int index) { return *row(index).find("layout_item"); }
    float slid(int index) { return row(index).toWorld({0, 0}).x - slides(index).toWorld({0, 0}).x; }
    void swipe(int index, float way, float seconds = 0.2f) {
        const engine::Vec2 at = slides(index).toWorld({400, 60});
        play::drag(at, {at.x - way, at.y}, seconds);
        client.wait(0.6f);
    }
    void tapAt(engine::Vec2 point) { client.command("tap " + std::to_string(int(point.x)) + " " + std::to_string(int(point.y))); }
    std::vector<ChatRecordRef> covers() { return gChatMgrs().getMgr<chatCoverMgr>().getChatCoverList(1, 20); }

    TestClient client;
    engine::Ref<chatPersonalList> list;
    std::optional<ChatChannelInfo> opened;
};
}  // namespace

TEST_F(Conversations, SlideOpenFromAThirdOfTheWayOn) {
    ASSERT_GE(covers().size(), 2u);
    swipe(0, 70);
    EXPECT_NEAR(slid(0), 0, 1);
    swipe(0, 90);
    EXPECT_NEAR(slid(0), 235, 1);
    swipe(1, 90);
    EXPECT_NEAR(slid(0), 0, 1) << "one stands open at most";
    EXPECT_NEAR(slid(1), 235, 1);
    EXPECT_FALSE(opened) << "a swipe opens no conversation";
}

TEST_F(Conversations, ReadInThePlayersLanguage) {
    const SmallTalk& words = *smallTalk("kingdom").front();
    client.realm()->perform("test", [&](Realm& realm) { return writeTo(realm, 200002, realm.uid(), {.text = words.ar}); });
    client.wait(1);
    EXPECT_EQ(row(0).find<engine::Text>("text_content")->text(), words.en);
}

TEST_F(Conversations, BearTheirPartnersPresentNameWhenTheListIsOpenedAgain) {
    constexpr Uid partner = 200002;
    const auto titles = [this] {
        std::string all;
        for (int i = 0; i < list->node().find<engine::VirtualList>("Size_ScrollView")->count(); ++i)
            all += row(i).find<engine::Text>("label_title")->text() + "|";
        return all;
    };
    client.realm()->perform("test", [](Realm& realm) -> ErrCode {
        if (allianceIdOf(realm, partner)) removeMember(realm, partner);
        foundAlliance(realm, partner, "ZZZ", "The Sleepers");
        return 0;
    });
    client.wait(1);
    EXPECT_EQ(titles().find("[ZZZ]"), std::string::npos);
    open();
    EXPECT_NE(titles().find("[ZZZ]"), std::string::npos) << titles();
}

TEST_F(Conversations, OpenWhatWasTapped) {
    const ChatRecordRef wanted = covers().at(1);
    tapAt(slides(1).toWorld({300, 60}));
    client.frames(3);
    ASSERT_TRUE(opened);
    EXPECT_EQ(opened->key, wanted->key);
    EXPECT_FALSE(opened->titleName.empty());
}

TEST_F(Conversations, ArePinnedAndDeleted) {
    const size_t count = covers().size();
    const int last = int(count) - 1;
    const ChatRecordRef pinned = covers().back();
    swipe(last, 200);
    tapAt(row(last).find("btnSetTop")->toWorld({30, 30}));
    client.wait(0.5f);
    EXPECT_EQ(covers().front()->key, pinned->key) << "pinned ones come first";
    swipe(0, 200);
    tapAt(row(0).find("btnDelete")->toWorld({30, 30}));
    client.wait(0.5f);
    EXPECT_NE(covers().front()->key, pinned->key);
    EXPECT_EQ(covers().size(), count - 1);
}

TEST_F(Conversations, ComeAPageAtATime) {
    for (Uid partner = 200010; partner < 200045; ++partner) VeskDGetCtrl<mailCtrl>().sendChatMail(partner, {.text = "Peace"});
    client.wait(1);
    open();
    const auto& rows = *list->node().find<engine::VirtualList>("Size_ScrollView");
    const int first = rows.count();
    EXPECT_GE(first, 20);
    EXPECT_LT(first, 30);
    const auto pull = [&](float way) {
        list->node().find<engine::VirtualList>("Size_ScrollView")->scrollTo(engine::ScrollView::Edge::Bottom);
        client.frames(3);
        const engine::Vec2 at = list->node().toWorld({320, 200});
        play::drag(at, {at.x, at.y + way}, 0.3f);
        client.wait(1);
    };
    pull(40);
    EXPECT_EQ(rows.count(), first) << "not far enough";
    pull(300);
    EXPECT_GT(rows.count(), first);
}

TEST_F(Conversations, AllComeAfterAnOldOneIsNoLongerPinned) {
    for (Uid partner = 200010; partner < 200045; ++partner) VeskDGetCtrl<mailCtrl>().sendChatMail(partner, {.text = "Peace"});
    client.wait(1);
    auto& held = gChatMgrs().getMgr<chatCoverMgr>();
    const std::string oldest = held.getChatCoverList(1, chatCoverMgr::maxNum).back()->key;
    VeskDGetCtrl<mailCtrl>().reqSetChatTop(oldest);
    client.wait(1);
    held.reset();  // as when he comes back
    VeskDGetCtrl<mailCtrl>().reqCoverList();
    client.wait(1);
    VeskDGetCtrl<mailCtrl>().reqCancelChatTop(oldest);
    client.wait(1);
    for (int page = 0; page < 3; ++page) {
        held.reqChatCoverList(int(held.getChatCoverList(1, chatCoverMgr::maxNum).size()) + 1, 20);
        client.wait(1);
    }
    EXPECT_EQ(std::ssize(held.getChatCoverList(1, chatCoverMgr::maxNum)), held.getTotalNum());
}
