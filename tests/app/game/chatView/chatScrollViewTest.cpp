#include "app/game/chatView/chatScrollView.h"

#include <gtest/gtest.h>

#include "app/common/core/settings.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/testClient.h"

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
    deliver(1);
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

TEST_F(ChatList, FiltersSmallCastlesAndBringsThemBack) {
    deliver({message(9), message(10), message(30)});
    show();
    const int all = list->scrollView.count();
    VeskDConfigSet(Config::chat_castleLv, 10);
    VeskDSendMessage(MESSAGE_CHAT_SET_SHIELD_MESSAGE{});
    client.frames(2);
    EXPECT_EQ(list->scrollView.count(), all - 1);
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
