#include <gtest/gtest.h>

#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatMgr/chatSendMgr.h"
#include "app/testClient.h"

namespace {
const chatDataMgr::List& rowsOf(const ChatPlace& place) { return gChatMgrs().getMgr<chatDataMgr>().getData(place); }
}  // namespace

/// Its row stands there at once, and is the same one when the realm has it.
TEST(ChatSending, WordsShowAtOnceAndAreConfirmed) {
    TestClient client;
    const size_t before = rowsOf({gChatChannel::KINGDOM}).size();
    gChatMgrs().getMgr<chatSendMgr>().send({{gChatChannel::KINGDOM}}, {.text = "salam <b>all</b>"});
    const ChatRecordRef row = rowsOf({gChatChannel::KINGDOM}).front();
    EXPECT_EQ(row->netStatus, gChatNetStatus::sending);
    EXPECT_EQ(row->content, "salam <b>all</b>");
    const size_t sent = rowsOf({gChatChannel::KINGDOM}).size();
    EXPECT_GT(sent, before);
    client.frames(2);
    EXPECT_EQ(row->netStatus, gChatNetStatus::normal);
    EXPECT_GT(row->chatId, 0);
    EXPECT_EQ(rowsOf({gChatChannel::KINGDOM}).size(), sent);
}
