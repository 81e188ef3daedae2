#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/alliance/rules/board.h"
#include "state/alliance/rules/boardShields.h"
#include "state/chat/rules/chatErrors.h"
#include "state/kingdom/alliances.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"

namespace {
struct AllianceBoard : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    AllianceBoard() { client.command("cheat alliance OAS 5"); }

    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    int64_t own() const { return allianceIdOf(realm, realm.uid()); }
    static const chatDataMgr::List& rows(int64_t aid) { return gChatMgrs().getMgr<chatDataMgr>().getData(chatDataMgr::placeOfBoard(aid)); }
    void look(int64_t aid) {
        client.open("allianceChatView", {{"allianceId", aid}});
        client.wait(1);
    }
};
}  // namespace

/// Boards and chats may stand over each other; what comes in goes to the one that it is about.
TEST_F(AllianceBoard, EachKeepsItsOwnPosts) {
    const int64_t other = allianceNamed(realm, "SUN")->aid;
    const Uid writer = membersOf(realm, other).front();
    perform([&] { return writeOnBoard(realm, writer, own(), {.text = "The first of this day"}); });  // its date is a row too
    look(own());
    look(other);
    look(own());
    const size_t before = rows(own()).size(), beforeOther = rows(other).size();
    EXPECT_GT(before, 20u) << "a page, and the dates of its days";
    client.open("chatView");
    perform([&] { return writeOnBoard(realm, writer, own(), {.text = "Hello, neighbours"}); });
    client.wait(0.1f);
    EXPECT_EQ(rows(own()).front()->content, "Hello, neighbours");
    EXPECT_EQ(rows(own()).size(), before + 1);
    perform([&] { return deleteFromBoard(realm, realm.uid(), rows(own()).front()->chatId); });
    client.wait(0.1f);
    EXPECT_EQ(rows(own()).size(), before);
    EXPECT_EQ(rows(other).size(), beforeOther);

    client.command("back"), client.command("back");
    client.wait(0.5f);
    EXPECT_EQ(rows(own()).size(), before) << "the first one still shows them";
    client.command("back"), client.command("back");
    client.wait(0.5f);
    EXPECT_TRUE(rows(own()).empty());
}

TEST_F(AllianceBoard, WhomTheAllianceBlocksIsRefusedUntilHeIsLetInAgain) {
    const int64_t other = allianceNamed(realm, "SUN")->aid;
    const Uid visitor = membersOf(realm, other).front();
    const auto writes = [&] { return perform([&] { return writeOnBoard(realm, visitor, own(), {.text = "Hello"}); }); };
    for (const ShieldTarget& target : {ShieldTarget{.uid = visitor}, ShieldTarget{.aid = other}}) {
        const auto operate = [&](gAShieldListOperate operation) {
            return perform([&] { return operateShieldList(realm, realm.uid(), operation, target); });
        };
        EXPECT_EQ(operate(gAShieldListOperate::add), gErrDef::Err_None);
        EXPECT_EQ(writes(), chatErrors::silencedByAlliance);
        EXPECT_EQ(operate(gAShieldListOperate::del), gErrDef::Err_None);
        EXPECT_EQ(writes(), gErrDef::Err_None);
    }
}

/// The fields end where their counters do. What is refused stays there, to be sent again.
TEST_F(AllianceBoard, ALetterToAllIsKeptUntilItIsOnItsWay) {
    client.open("allianceGroupMailView");
    client.tap("Node_InputTitle/TextField");
    client.type("Twenty-eight letters so far.😀😀");
    EXPECT_EQ(client.text("Node_InputTitle/Text_leftNum"), "30/30");
    client.tap("Node_InputContent/TextField");
    client.type("At nine");
    client.command("cheat refuse reqSendAllianceAllMail");
    client.tap("btn_Send");
    client.wait(0.5f);
    EXPECT_EQ(client.text("Node_InputContent/TextField"), "At nine");
    client.tap("btn_Send");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("allianceGroupMailView"));
}
