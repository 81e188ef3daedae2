#include "screens/chat/chatScrollView.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "state/chat/chatCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatThemeMgr.h"

namespace {
/// A list of the kingdom's chat that stands in the scene.
class ChatList : public testing::Test {
protected:
    ChatList() {
        client.wait(1);  // what the login brings
        store().cleanData(kingdom);
    }
    static chatDataMgr& store() { return gChatMgrs().getMgr<chatDataMgr>(); }

    ChatRecordRef message(int64_t castleLv = 20) {
        const auto record = std::make_shared<ChatRecord>();
        static_cast<ChatPlace&>(*record) = kingdom;
        record->chatId = ++lastId;
        record->content = "Message " + std::to_string(lastId);
        record->text = record->content;
        record->playerId = 200001;
        record->date = 1'800'000'000;
        record->direction = gChatDirection::left;
        record->serverMsg = engine::Value{{"castleLv", castleLv}};
        return record;
    }
    void deliver(std::vector<ChatRecordRef> rows, bool isHistory = false, bool isNeedScroll = false) {
        chatDataMgr::Delivery delivery;
        static_cast<ChatPlace&>(delivery) = kingdom;
        delivery.data = std::move(rows);
        delivery.isHistory = isHistory;
        delivery.isNeedScroll = isNeedScroll;
        store().addChatData(delivery);
    }
    void deliver(int count, bool isHistory = false) {
        std::vector<ChatRecordRef> rows;
        for (int i = 0; i < count; ++i) rows.push_back(message());
        deliver(std::move(rows), isHistory);
    }
    void show() {
        list = engine::create<chatScrollView>();
        engine::scene().add(engine::Ref<engine::Node>(&list->node()), 99);
        list->initWithChatChannel({kingdom});
        client.wait(0.5f);
    }
    float placeOf(const ChatRecordRef& record) const {
        for (const engine::Node* cell : list->scrollView.cells())
            if (const auto* row = dynamic_cast<const ChatRow*>(cell->children().front().get()); row && row->data() == record)
                return cell->toWorld({0, 0}).y;
        return -1;
    }
    /// Taps a part of the newest row, or presses it for long.
    void touchNewest(std::string_view part, float seconds = 0.1f) {
        const engine::Node& node = *list->scrollView.cell(0)->find(part);
        const engine::Vec2 at = node.toWorld({node.size().w / 2, node.size().h / 2});
        client.command("hold " + std::to_string(int(at.x)) + " " + std::to_string(int(at.y)) + " " + std::to_string(seconds));
        client.wait(1);
    }
    int newMessages() const {
        return list->node().find("btn_new_number")->visible() ? std::stoi(list->node().find<engine::Text>("txt_new_number")->text()) : 0;
    }
    bool isAtNewest() const { return list->scrollView.offset().y > -1; }

    const ChatPlace kingdom{gChatChannel::KINGDOM};
    TestClient client;
    int64_t lastId = 900'000;
    engine::Ref<chatScrollView> list;
};
}  // namespace

TEST_F(ChatList, HoldsNodesForWhatIsSeenOnly) {
    deliver(500);
    show();
    client.wait(2);
    EXPECT_GE(list->scrollView.count(), 500);
    EXPECT_LT(list->scrollView.cells().size(), 10u);
    EXPECT_TRUE(isAtNewest());
    int drawn = 0;
    for (const auto& record : store().getData(kingdom)) drawn += record->itemNode != nullptr;
    EXPECT_EQ(size_t(drawn), list->scrollView.cells().size());
}

TEST_F(ChatList, LeavesAReaderWhereHeReads) {
    deliver(40);
    show();
    for (int i = 0; i < 3; ++i) deliver(1);
    client.wait(0.5f);
    EXPECT_TRUE(isAtNewest()) << "who reads the newest sees the next one";
    EXPECT_EQ(newMessages(), 0);

    list->scrollView.setOffset({0, -1500});
    client.frames(2);
    const auto read = dynamic_cast<ChatRow&>(*list->scrollView.cells()[2]->children().front()).data();
    const float place = placeOf(read);
    deliver(3);
    client.wait(0.5f);
    EXPECT_NEAR(placeOf(read), place, 1);
    EXPECT_EQ(newMessages(), 3);
    deliver(20, true);
    client.wait(0.5f);
    EXPECT_NEAR(placeOf(read), place, 1) << "older ones change nothing either";

    deliver({message()}, false, true);
    client.wait(0.5f);
    EXPECT_TRUE(isAtNewest()) << "his own message is always shown";
    EXPECT_EQ(newMessages(), 0);
}

TEST_F(ChatList, RisesAsFarAsItsNewestRowNeeds) {
    constexpr float picker = 150;
    deliver(2);
    show();
    list->raise(picker, 0.1f);
    client.wait(0.5f);
    EXPECT_EQ(list->node().position().y, 0) << "both stand far above it";
    deliver(20);
    client.wait(1);
    EXPECT_EQ(list->node().position().y, picker) << "more came while it was open";
    list->raise(0, 0.1f);
    client.wait(0.5f);
    EXPECT_EQ(list->node().position().y, 0);
}

TEST_F(ChatList, FiltersSmallCastlesAndBringsThemBack) {
    const auto small = message(9), large = message(10);
    deliver({small, large, message(30)});
    show();
    const int all = list->scrollView.count();
    VeskDConfigSet(Config::chat_castleLv, 10);
    VeskDSendMessage(MESSAGE_CHAT_SET_SHIELD_MESSAGE{});
    client.frames(2);
    EXPECT_EQ(list->scrollView.count(), all - 1);
    EXPECT_EQ(list->firstShownFrom(small->chatId), large.get()) << "what is unread begins there";
    const auto own = message(1);
    own->isSelf = true;
    deliver({own});
    client.frames(2);
    EXPECT_EQ(list->scrollView.count(), all) << "his own are always shown";
    VeskDConfigSet(Config::chat_castleLv, 0);
    VeskDSendMessage(MESSAGE_CHAT_SET_SHIELD_MESSAGE{});
    client.frames(2);
    EXPECT_EQ(list->scrollView.count(), all + 1);
}

TEST_F(ChatList, WhatIsStillToBeMeasuredIsAboveWhatHeSees) {
    deliver(120);
    show();
    const auto oldest = store().getExistDataByChatId(kingdom, 900'001), newest = store().getExistDataByChatId(kingdom, 900'120);
    EXPECT_TRUE(list->isDataOutSideVisible(*oldest));
    EXPECT_FALSE(list->isDataOutSideVisible(*newest));
    client.wait(1);
    EXPECT_TRUE(list->isDataOutSideVisible(*oldest));
}

TEST_F(ChatList, GoesToAMessage) {
    deliver(60);
    show();
    const auto wanted = store().getExistDataByChatId(kingdom, 900'005);
    ASSERT_TRUE(wanted);
    EXPECT_TRUE(list->isDataOutSideVisible(*wanted));
    list->navigateToChatId(900'005);
    client.wait(0.5f);
    EXPECT_FALSE(list->isDataOutSideVisible(*wanted));
    EXPECT_GT(placeOf(wanted), 0);
    list->navigateToChatId(1);  // nobody knows it
}

TEST_F(ChatList, RowsAnswerWhatIsTapped) {
    show();
    const std::tuple<const char*, const char*, float, const char*> cases[] = {
        {"text", "contentNode", 0.1f, "chatMenu"},       {"text", "contentNode", 0.5f, "chatMenu"},
        {"text", "chatHeadNode", 0.1f, "lordView"},      {"clip", "contentNode", 0.1f, ""},
        {"clip", "contentNode", 0.5f, "chatMenu"},       {"packet1", "contentNode", 0.1f, "redPacket"},
        {"hero_share", "contentNode", 0.1f, "chatMenu"},
    };
    for (const auto& [kind, part, seconds, panel] : cases) {
        SCOPED_TRACE(std::string(kind) + " " + part + " " + std::to_string(seconds));
        client.command(std::string("cheat chat ") + kind);
        client.wait(1);
        touchNewest(part, seconds);
        EXPECT_EQ(client.panels(), panel);
        EXPECT_FALSE(client.sees("commonLoading")) << "nothing is awaited any more";
        while (!client.panels().empty()) {
            client.command("back");
            client.wait(0.5f);
        }
    }
}

TEST_F(ChatList, ALinkTakesTheTapForItself) {
    show();
    const auto tapLink = [&](const std::string& words) {
        VeskDGetCtrl<chatCtrl>().sendKingDomMessage({.text = words});
        client.wait(1);
        for (const auto& part : list->scrollView.cell(0)->find("contentNode")->children())
            if (const auto* text = dynamic_cast<const engine::Text*>(part.get()); text && !text->marks().empty()) {
                const engine::Rect link = text->marks().front().rect;
                const engine::Vec2 at = text->toWorld({link.x + link.w / 2, link.y + link.h / 2});
                client.command("tap " + std::to_string(int(at.x)) + " " + std::to_string(int(at.y)));
                return client.wait(1);
            }
        ADD_FAILURE() << "there is no link in " << words;
    };
    tapLink("k:70001 x:345 y:678");  // on a battlefield
    EXPECT_EQ(client.panels(), "") << "no strip opens";
    EXPECT_FALSE(client.sees("worldMapView")) << "nobody gets there";
    touchNewest("chatHeadNode");
    EXPECT_EQ(client.panels(), "lordView") << "the next tap counts again";
    client.command("back");
    client.wait(0.5f);
    client.open("bagView");
    client.wait(0.5f);
    tapLink("see you at 345:678");
    client.wait(2);
    EXPECT_TRUE(client.sees("worldMapView"));
    EXPECT_EQ(client.panels(), "");
}

TEST_F(ChatList, DrawsRowsAnewWhenTheirPicturesHaveCome) {
    client.command("cheat lackPicture chat_moving");
    show();
    client.command("cheat chat emoticon 2");
    client.wait(1);
    const auto waits = [&] {
        for (const auto& part : list->scrollView.cell(0)->find("contentNode")->children())
            if (const auto* image = dynamic_cast<const engine::Image*>(part.get())) return image->frame() == "chat_icon_img_loading.png";
        return false;
    };
    EXPECT_TRUE(waits());
    client.command("cheat lackPicture chat_moving");
    client.wait(1);
    EXPECT_FALSE(waits());
}

TEST_F(ChatList, RowsOutOfViewGetTheirBubblesToo) {
    constexpr int64_t oasis = 106;  // its picture is downloaded
    client.command("cheat lackPicture chat_bubble_oasis");
    std::vector<ChatRecordRef> rows;
    for (int i = 0; i < 40; ++i) rows.push_back(message()), rows.back()->bubbleId = oasis;
    deliver(rows);
    show();
    const auto haveIt = [&] { return std::ranges::count(rows, oasis, [](const ChatRecordRef& row) { return row->showBubbleId; }); };
    EXPECT_EQ(haveIt(), 0);
    client.command("cheat lackPicture chat_bubble_oasis");
    client.wait(1);
    EXPECT_EQ(haveIt(), 40);
}

TEST_F(ChatList, TheNewestMessageGrowsIntoView) {
    deliver(40);
    show();
    const auto& newest = store().getData(kingdom).front();
    newest->text = engine::Markup(std::string(400, 'm') + " " + std::string(400, 'm'));  // as a translation
    newest->itemNode->reInit();
    client.wait(1);
    EXPECT_TRUE(isAtNewest());
}

TEST_F(ChatList, LoadsOlderMessagesWhenItIsPulled) {
    client.command("cheat chat text 12");
    show();
    const auto notice = [&] { return list->node().find<engine::Text>("Text_notice")->text(); };
    const auto pull = [&] {
        list->scrollView.scrollTo(engine::ScrollView::Edge::Top);
        client.frames(3);
        const engine::Vec2 at = list->node().toWorld({320, 200});
        play::drag(at, {at.x, at.y + -400}, 0.3f);
        client.wait(1);
    };
    int pages = 0;
    for (; list->hasMore() && pages < 30; ++pages) {
        const int before = list->scrollView.count();
        pull();
        EXPECT_TRUE(!list->hasMore() || list->scrollView.count() > before);
        EXPECT_FALSE(client.sees("commonLoading"));
    }
    EXPECT_GT(pages, 2);
    EXPECT_GT(list->scrollView.count(), 100) << "two days of talk";
    EXPECT_EQ(notice(), i18n("common_text_085"));
    pull();  // in vain

    list->initWithChatChannel({{gChatChannel::KINGDOM, gChatSet::NOTICE}});
    client.wait(1);
    const int before = list->scrollView.count();
    pull();
    EXPECT_TRUE(!list->hasMore() || list->scrollView.count() > before) << "another list has a history of its own";
}

TEST_F(ChatList, TurnsDarkWithoutMoving) {
    deliver(60);
    show();
    list->scrollView.setOffset({0, -1500});
    client.frames(2);
    const auto drawn = [&](size_t cell) -> const ChatRow& {
        return dynamic_cast<ChatRow&>(*list->scrollView.cells()[cell]->children().front());
    };
    const auto read = drawn(2).data();
    const float place = placeOf(read);
    gChatMgrs().getMgr<chatThemeMgr>().changeToChatTheme(gChatTheme::dark);
    client.frames(2);
    EXPECT_EQ(read->showBubbleId, gBubbleId::BUBBLE_ID_OTHER_NIGHT);
    EXPECT_NEAR(placeOf(read), place, 1);
    list->scrollView.setOffset({0, -100});
    client.frames(2);
    EXPECT_EQ(drawn(1).data()->showBubbleId, gBubbleId::BUBBLE_ID_OTHER_NIGHT) << "also those out of view before";
}
