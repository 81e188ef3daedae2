#include "ui/chat/chatDataMgr.h"

#include <gmock/gmock.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/errDef.h"
#include "base/text/format.h"
#include "engine/text/language.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceMsg.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/lords.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/chat/chatTranslateMgr.h"
#include "ui/chat/chatUnReadMgr.h"
#include "ui/dialogs/chatPopupMenu.h"

using namespace gChatChannel;

namespace {
chatDataMgr& store() { return gChatMgrs().getMgr<chatDataMgr>(); }
bool isDate(const ChatRecordRef& row) { return row->dataType == gChatDataType::dataType_date; }
std::vector<int64_t> idsIn(const ChatPlace& place) {
    std::vector<int64_t> ids;
    for (const ChatRecordRef& row : store().getData(place))
        if (!isDate(row)) ids.push_back(row->chatId);
    return ids;
}
std::vector<std::string> datesIn(const ChatPlace& place) {
    std::vector<std::string> dates;
    for (const ChatRecordRef& row : store().getData(place))
        if (isDate(row)) dates.push_back(row->content);
    return dates;
}
}  // namespace

/// Page by page, each at its place: nothing is missing, nothing stands there twice.
TEST(ChatStore, CatchesUpWithAllThatIsUnread) {
    TestClient client;
    const ChatPlace kingdom{KINGDOM};
    client.frames(2);
    const std::vector<int64_t> all =
        pageOf(*client.realm().operator->(), client.realm()->read<Talk>(talkIn(KINGDOM, homeKingdom)).lines, 0, 500).ids;
    EXPECT_LT(idsIn(kingdom).size(), 30u);
    client.realm()->perform("test", [](Realm& realm) {
        realm.player<ChatReading>().upTo[KINGDOM] = 0;
        return gErrDef::Err_None;
    });
    auto& unread = gChatMgrs().getMgr<chatUnReadMgr>();
    unread.reqUnReadInfo(KINGDOM);
    client.frames(2);
    ASSERT_TRUE(unread.getUnReadInfo(KINGDOM));
    EXPECT_EQ(unread.getUnReadInfo(KINGDOM)->num, std::ssize(all));
    unread.requestAllHistoryData(kingdom, *unread.getUnReadInfo(KINGDOM));
    client.frames(10);
    EXPECT_EQ(idsIn(kingdom), all);
    const std::vector<std::string> dates = datesIn(kingdom);
    EXPECT_EQ(std::set(dates.begin(), dates.end()).size(), dates.size()) << "each day has one date";
}

/// However long he is there.
TEST(ChatStore, KeepsWhatHeCanScrollTo) {
    TestClient client;
    client.command("cheat chat text 2000");
    client.frames(2);
    const ChatPlace kingdom{KINGDOM};
    const std::vector<int64_t> kept = idsIn(kingdom), &all = client.realm()->read<Talk>(talkIn(KINGDOM, homeKingdom)).lines;
    EXPECT_GE(kept.size(), all.size());
    EXPECT_LT(kept.size(), all.size() + 250);
    EXPECT_EQ(kept.front(), all.back());
    EXPECT_FALSE(store().getExistDataByChatId(kingdom, all.front() - 1000)) << "nor is it remembered";
}

/// Who hasn't read his alliance's talk for long catches up, and in his next alliance, too.
TEST(ChatStore, CatchesUpInEachAlliance) {
    TestClient client;
    auto& unread = gChatMgrs().getMgr<chatUnReadMgr>();
    for (const char* alliance : {"OAS", "LEO"}) {
        SCOPED_TRACE(alliance);
        client.command("cheat alliance none");
        client.command("cheat alliance " + std::string(alliance));
        client.realm()->player<ChatReading>().upTo.erase(ALLIANCE);
        client.frames(2);
        unread.reqUnReadInfo(ALLIANCE);
        client.frames(2);
        std::vector<int64_t> all = client.realm()->read<Talk>(talkOfPlayer(*client.realm().operator->(), ALLIANCE)).lines;
        std::ranges::reverse(all);
        EXPECT_LT(idsIn({ALLIANCE}).size(), all.size());
        unread.requestAllHistoryData({ALLIANCE}, *unread.getUnReadInfo(ALLIANCE));
        client.frames(10);
        EXPECT_EQ(idsIn({ALLIANCE}), all);
    }
}

/// Somebody speaks while a page is on its way: his words stand there once.
TEST(ChatStore, ALatePageRepeatsNothing) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("clock 21600");  // his neighbours have written, and opened a room
    client.frames(2);
    const auto covers = gChatMgrs().getMgr<chatCoverMgr>().getChatCoverList(1, 20);
    for (const auto& [channel, request] : {std::pair(MAIL, "reqMoreMail"), std::pair(CHATROOM, "getChatRoomMsgs")}) {
        SCOPED_TRACE(request);
        const ChatRecordRef cover = *std::ranges::find(covers, channel, &ChatRecord::chatChannel);
        const ChatPlace place{channel, gChatSet::TOTAL, cover->key};
        store().cleanData(place);
        client.command("cheat late 3 " + std::string(request));
        gChatMgrs().getMgr<chatSendMgr>().requestHistory({{place, cover->target}});
        client.frames(2);
        client.realm()->perform("test", [&](Realm& realm) {
            const ChatWords words{.text = "Meanwhile"};
            if (channel == MAIL) return writeTo(realm, cover->target, realm.uid(), words);
            return speakInRoom(realm, realm.read<ChatRoom>(cover->target).owner, cover->target, words);
        });
        client.frames(2);
        EXPECT_EQ(idsIn(place).size(), 1u);
        client.command("clock 4");
        client.frames(2);
        std::vector<int64_t> all = visibleLines(*client.realm().operator->(), channel, cover->target);
        std::ranges::reverse(all);
        EXPECT_EQ(idsIn(place), all);
    }
}

/// Older messages of the day go under the date that stands there.
TEST(ChatStore, PagesOfOneDayShareItsDate) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("cheat chat text 60 alliance");
    client.frames(2);
    store().cleanData({ALLIANCE});
    for (size_t before = 0; before < 40; before = idsIn({ALLIANCE}).size()) {
        gChatMgrs().getMgr<chatSendMgr>().requestHistory({{ALLIANCE}});
        client.frames(2);
        ASSERT_GT(idsIn({ALLIANCE}).size(), before);
        EXPECT_EQ(datesIn({ALLIANCE}).size(), 1u);
        EXPECT_TRUE(isDate(store().getData({ALLIANCE}).back()));
    }
}

TEST(ChatStore, ADayBeginsWithItsDate) {
    TestClient client;
    client.command("cheat alliance OAS");
    const auto& rows = store().getData({ALLIANCE});
    const auto say = [&] {
        client.command("cheat chat text 1 alliance");
        client.frames(2);
        return isDate(rows[1]);
    };
    say();
    EXPECT_FALSE(say());
    client.command("clock 86400");
    EXPECT_TRUE(say());
    EXPECT_FALSE(say());
}

/// The leader deletes a day's only message, and another one comes.
TEST(ChatStore, ADateOutlastsItsMessages) {
    TestClient client;
    client.command("cheat alliance OAS 5");
    const int64_t alliance = VeskDGetCtrl<allianceMgr>().getOwnAid();
    store().openBoard(alliance);
    const auto& rows = store().getData(chatDataMgr::placeOfBoard(alliance));
    const auto write = [&] {
        VeskDGetCtrl<allianceMsg>().reqSendAllianceMsg(alliance, {.text = "Greetings"});
        client.frames(2);
    };
    write();
    VeskDGetCtrl<allianceMsg>().reqDeleteAllianceMsg(rows.front()->chatId);
    client.frames(2);
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_TRUE(isDate(rows.front()));
    write();
    EXPECT_EQ(rows.size(), 2u) << "one date";
}

TEST(ChatStore, AnotherLoginStartsAnew) {
    TestClient client;
    client.command("cheat chat text 30");
    client.frames(2);
    EXPECT_GT(idsIn({KINGDOM}).size(), 30u);
    gChatMgrs().reset();
    EXPECT_TRUE(store().getData({KINGDOM}).empty());
    client.command("cheat chat text");
    client.frames(2);
    EXPECT_EQ(idsIn({KINGDOM}).size(), 1u) << "it still hears";
}

TEST(ChatCovers, PinnedOnesComeFirstAndDeletedOnesGo) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("clock 21600");  // his neighbours have written, and opened a room
    client.frames(2);
    auto& covers = gChatMgrs().getMgr<chatCoverMgr>();
    const auto list = [&] { return covers.getChatCoverList(1, 20); };
    ASSERT_EQ(list().size(), 3u) << "two conversations and a room";
    EXPECT_GT(covers.getTotalNewNum(), 2);
    const std::string last = list().back()->key;
    covers.setTopInfoByKey(last, 1);
    EXPECT_EQ(list().front()->key, last);
    const auto all = list();
    const std::string mail = (*std::ranges::find(all, MAIL, &ChatRecord::chatChannel))->key;
    VeskDGetCtrl<mailCtrl>().removeMailList(gMailSetType::CHAT, mail);
    client.frames(2);
    EXPECT_EQ(list().size(), 2u);
    EXPECT_EQ(covers.getNumInfoByKey(mail).num, 0);
}

/// The realm knows its own lords' words in both languages, and no others.
TEST(ChatTranslation, TurnsKnownWordsIntoThePlayersLanguage) {
    TestClient client;
    const SmallTalk& words = *smallTalk("kingdom").front();
    auto& translate = gChatMgrs().getMgr<chatTranslateMgr>();
    const Uid lord = lordsOf(*client.realm().operator->()).front();
    const auto hear = [&](const std::string& text) {
        client.realm()->perform("test", [&](Realm& realm) { return speak(realm, lord, KINGDOM, {.text = text}); });
        client.frames(2);
        return store().getData({KINGDOM}).front();
    };
    const ChatRecordRef known = hear(words.ar), unknown = hear("qwerty");
    translate.reqTranslate({known, unknown}, false);
    EXPECT_EQ(known->netStatus, gChatNetStatus::translating);
    client.frames(2);
    EXPECT_EQ(known->text.plain(), words.en);
    translate.toggleTranslate(known);
    EXPECT_EQ(known->text.plain(), words.ar);
    EXPECT_EQ(unknown->netStatus, gChatNetStatus::translating);
    client.wait(6);
    EXPECT_EQ(unknown->netStatus, gChatNetStatus::normal);
    EXPECT_EQ(unknown->text.plain(), "qwerty");

    translate.toggleTranslate(known);
    EXPECT_EQ(known->text.plain(), words.en);
    engine::setLanguage("ar");
    store().refreshLanguage();
    engine::setLanguage("en");
    EXPECT_EQ(known->text.plain(), words.ar) << "a translation into another language goes";
}

/// These have no list of their own on any screen.
TEST(ChatMenus, NewsOfEscortsNameWhoWasThere) {
    TestClient client;
    client.command("cheat chat escortRobbery 1 escort");
    client.frames(2);
    ASSERT_FALSE(store().getData({ESCORTKINGDOM}).empty());
    const ChatRecordRef row = store().getData({ESCORTKINGDOM}).front();
    using chatConst::OpId::OpViewPlayer;
    const auto menu = chatFunctions::getMenuDataForEscortLog(*row);
    EXPECT_THAT(menu.operations, testing::ElementsAre(OpViewPlayer, OpViewPlayer));
    const auto panel = chatFunctions::ShowPlayerMenu(row);
    ASSERT_TRUE(panel);
    EXPECT_EQ(panel->getBtnByTag(OpViewPlayer)->title().text(), formatPlayerName(menu.players[0].abbr, menu.players[0].nickName));
}
TEST(ChatMenus, ATeamsBoardKeepsItsPosts) {
    TestClient client;
    client.command("cheat chat text 3 teamBoard");
    client.frames(2);
    const ChatPlace board{TEAMMSG, gChatSet::TOTAL, std::to_string(homeKingdom)};
    EXPECT_EQ(idsIn(board).size(), 3u);
    store().cleanData(board);
    VeskDGetCtrl<chatCtrl>().reqTeamMsgList(0, 20, TEAMMSG, homeKingdom);
    client.frames(2);
    EXPECT_EQ(idsIn(board).size(), 3u);
}
