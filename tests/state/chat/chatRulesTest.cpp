#include <gmock/gmock.h>

#include <numeric>

#include "app/testClient.h"
#include "base/constants/activityDef.h"
#include "base/constants/chatClientDef.h"
#include "base/constants/chatroomDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/i18n.h"
#include "state/alliance/rules/board.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/chatDataModuleAPI.h"
#include "state/chat/chatroomCtrl.h"
#include "state/chat/liveRoom/liveRoom.h"
#include "state/chat/mailCtrl.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/happenings.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/rooms.h"
#include "state/chat/rules/speaking.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

using namespace gChatChannel;

namespace {
struct ChatRules : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();
    const std::vector<Uid> lords = others();
    const Uid fox = lords[0], ali = lords[1], sami = lords[2];

    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    ErrCode say(Uid lord, int channel = KINGDOM) {
        return perform([&] { return speak(realm, lord, channel, {.text = "salam"}); });
    }
    const Talk& kingdomTalk() const { return realm.read<Talk>(talkIn(KINGDOM, homeKingdom)); }
    std::vector<int64_t> heard() const { return pageOf(realm, kingdomTalk().lines, 0, 500).ids; }
    std::vector<Uid> others() const {
        std::vector<Uid> all = lordsOf(realm);
        std::erase(all, player);
        return all;
    }
    /// From the end: the first of them are his friends.
    Uid oneWho(bool isAlly) const {
        return *std::find_if(lords.rbegin(), lords.rend(), [&](Uid lord) { return areAllies(realm, lord, player) == isAlly; });
    }
    int64_t goldOf(Uid lord) const { return countOf(realm, lord, gIDDef::GOLD); }
};
}  // namespace

TEST_F(ChatRules, AGiftGoesInPortionsAndItsRestComesBack) {
    client.realm().give(gIDDef::GOLD, 1000);
    const int64_t before = goldOf(player);
    int64_t rid = 0;
    ASSERT_EQ(perform([&] { return sendPacket(realm, player, {.chatChannel = KINGDOM, .sum = 100, .portions = 5}, &rid); }), 0);
    EXPECT_EQ(goldOf(player), before - 100);
    const std::vector<int64_t> portions = realm.read<ChatPacket>(rid).portions;
    EXPECT_EQ(portions.size(), 5u);
    EXPECT_EQ(std::accumulate(portions.begin(), portions.end(), int64_t{0}), 100);
    EXPECT_GT(std::ranges::min(portions), 0);

    EXPECT_EQ(perform([&] { return claimPacket(realm, fox, rid); }), 0);
    EXPECT_EQ(perform([&] { return claimPacket(realm, fox, rid); }), chatErrors::alreadyClaimed);
    EXPECT_EQ(perform([&] { return claimPacket(realm, ali, rid); }), 0);
    const RedPacket packet = describePacket(realm, rid);
    EXPECT_EQ(packet.left, 3);
    client.command("clock " + std::to_string(span::day));
    const int64_t taken = packet.log[0].count + packet.log[1].count;
    EXPECT_EQ(goldOf(player), before - taken);
    EXPECT_EQ(deedCount(realm, player, gDeed::SPEND, gIDDef::GOLD), taken);
    EXPECT_EQ(perform([&] { return claimPacket(realm, sami, rid); }), chatErrors::packetOver);
}

TEST_F(ChatRules, AGiftToAnAllianceIsForItsMembers) {
    client.command("cheat alliance OAS");
    client.command("cheat chat packet1 1 alliance");
    const int64_t rid = packetIn(realm.read<ChatLine>(realm.read<Talk>(talkOfPlayer(realm, ALLIANCE)).redPackets.back()));
    EXPECT_EQ(perform([&] { return claimPacket(realm, oneWho(false), rid); }), chatErrors::noPacket);
    EXPECT_EQ(perform([&] { return claimPacket(realm, player, rid); }), 0);
}

TEST_F(ChatRules, LordsGiveOneInFourHours) {
    client.command("habits giveToKingdom");
    for (int i = 0; i < 48; ++i) client.command("clock 1800");
    const std::vector<int64_t>& given = kingdomTalk().redPackets;
    ASSERT_GT(given.size(), 2u);
    for (size_t i = 1; i < given.size(); ++i)
        EXPECT_GE(realm.read<ChatLine>(given[i]).date - realm.read<ChatLine>(given[i - 1]).date, 4 * span::hour);
}

TEST_F(ChatRules, FiveDropBoxesADayAreOpenedAndNoneByASmallCastle) {
    const auto openOne = [&] {
        int64_t rid = 0;
        EXPECT_EQ(perform([&] { return sendPacket(realm, ali, {KINGDOM, gRedEnvelopesType::DROP_BOX_ACTIVITY, 0, 50, 5}, &rid); }), 0);
        return perform([&] { return claimPacket(realm, player, rid); });
    };
    client.command("cheat activity " + std::to_string(gActivityTimeActivityID::DROP_BOX_ACTIVITY) + " open");
    client.command("cheat city 5");
    EXPECT_EQ(openOne(), chatErrors::tooSmallForBoxes);
    client.command("cheat city 6");
    for (int day = 0; day < 2; ++day) {
        for (int box = 1; box <= 5; ++box) EXPECT_EQ(openOne(), 0) << box;
        EXPECT_EQ(openOne(), chatErrors::enoughBoxesToday);
        client.command("clock 86400");
    }
    int64_t left = 0;
    perform([&] { return sendPacket(realm, ali, {KINGDOM, gRedEnvelopesType::DROP_BOX_ACTIVITY, 0, 50, 5}, &left); });
    EXPECT_EQ(describePacket(realm, left).getStatus, gUserRedEnvelopesStatus::NOT_GET);
    client.command("cheat activity " + std::to_string(gActivityTimeActivityID::DROP_BOX_ACTIVITY) + " close");
    EXPECT_EQ(describePacket(realm, left).getStatus, gUserRedEnvelopesStatus::CANNOT_GET) << "its event is over";
}

/// The sign for a waiting packet stands for one that he sees and may open.
TEST_F(ChatRules, OnlyWhatThePlayerMayOpenWaitsForHim) {
    std::optional<bool> waits;
    VeskDAddMessage<MESSAGE_CHAT_SERVER_UN_READ_BACK>(engine::ownerKey("test"), [&](auto& answer) { waits = answer.redPacket != 0; });
    const auto isWaiting = [&] {
        waits.reset();
        chatDataModuleAPI::reqPromptInfo(KINGDOM);
        client.frames(2);
        return waits.value();
    };
    const auto send = [&](Uid lord, int kind) {
        int64_t rid = 0;
        EXPECT_EQ(perform([&] { return sendPacket(realm, lord, {KINGDOM, kind, 0, 50, 5}, &rid); }), 0);
        return rid;
    };
    client.realm().give(gIDDef::GOLD, 1000);
    const int64_t own = send(player, gRedEnvelopesType::GOLD_GIFT);
    EXPECT_EQ(perform([&] { return claimPacket(realm, player, own); }), chatErrors::noPacket);
    const int64_t box = send(ali, gRedEnvelopesType::DROP_BOX_ACTIVITY);
    EXPECT_EQ(perform([&] { return claimPacket(realm, player, box); }), chatErrors::boxesOver);
    EXPECT_TRUE(hasText(realm.read<ChatLine>(kingdomTalk().redPackets.back()).content.value("text", "")));
    EXPECT_FALSE(isWaiting());
    send(fox, gRedEnvelopesType::GOLD_GIFT);
    EXPECT_TRUE(isWaiting());
    client.command("cheat mapMode atlantis");
    EXPECT_FALSE(isWaiting());
    client.command("cheat mapMode home");
    EXPECT_TRUE(isWaiting());
    VeskDGetCtrl<chatCtrl>().shieldUser(fox);
    EXPECT_FALSE(isWaiting());
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

/// What falls out of the talk leaves nothing behind, a gift only once it has ended.
TEST_F(ChatRules, ATalkKeepsItsNewestLines) {
    client.command("cheat chat packet1");
    const int64_t gift = kingdomTalk().redPackets.back(), rid = packetIn(realm.read<ChatLine>(gift));
    client.command("cheat chat text 600");
    EXPECT_EQ(kingdomTalk().lines.size(), Talk::most);
    EXPECT_TRUE(kingdomTalk().redPackets.empty());
    EXPECT_FALSE(realm.has<ChatLine>(gift));
    EXPECT_TRUE(realm.has<ChatPacket>(rid));
    client.command("clock " + std::to_string(span::day));
    EXPECT_FALSE(realm.has<ChatPacket>(rid));
}

TEST_F(ChatRules, WhoWritesWasThere) {
    client.command("cheat alliance OAS");
    client.command("clock 21600");
    const std::vector<Uid> writers = partnersOf(realm, player);
    EXPECT_GE(writers.size(), 2u);
    for (const Uid lord : writers) {
        const int64_t letter = realm.read<Talk>(talkBetween(lord, player)).lines.back();
        EXPECT_LE(awayFor(realm, lord), realm.now() - realm.read<ChatLine>(letter).date + 1) << lord;
    }
}

TEST_F(ChatRules, WhoIsBlockedIsNotHeard) {
    auto& chat = VeskDGetCtrl<chatCtrl>();
    say(lords[0]);
    const int64_t line = kingdomTalk().lines.back();
    EXPECT_EQ(heard().front(), line);
    for (int i = 0; i < 50; ++i) chat.shieldUser(lords[size_t(i)]);
    client.frames(2);
    EXPECT_EQ(chat.getShieldList().size(), 50u);
    EXPECT_NE(heard().front(), line);
    int told = 0;
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(engine::ownerKey("test"), [&](auto&) { ++told; });
    say(lords[0]);
    perform([&] { return writeTo(realm, lords[61], lords[62], {.text = "between us"}); });
    client.frames(2);
    EXPECT_EQ(told, 0);
    say(lords[60]);
    client.frames(2);
    EXPECT_GT(told, 0);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
    chat.shieldUser(lords[50]);
    client.frames(2);
    EXPECT_EQ(chat.getShieldList().size(), 50u);
    EXPECT_EQ(std::ranges::count(heard(), line), 1) << "the first gave way";
}

TEST_F(ChatRules, StrangersAreHeardOnlyInPublicIfThePlayerSaysSo) {
    client.command("cheat alliance OAS");
    const Uid ally = oneWho(true), stranger = oneWho(false);
    for (const Uid lord : {ally, stranger}) perform([&] { return writeTo(realm, lord, player, {.text = "hello"}); });
    const auto readable = [&](Uid lord) { return !visibleLines(realm, MAIL, lord).empty(); };
    EXPECT_TRUE(readable(ally) && readable(stranger));
    realm.player<Lord>().strangersShielded = true;
    EXPECT_TRUE(readable(ally));
    EXPECT_FALSE(readable(stranger));
    say(stranger);
    EXPECT_EQ(heard().front(), kingdomTalk().lines.back());
    EXPECT_EQ(perform([&] { return writeTo(realm, player, stranger, {.text = "Who are you?"}); }), 0);
    EXPECT_EQ(visibleLines(realm, MAIL, stranger).size(), 2u) << "whoever is written to is no stranger";
}

TEST_F(ChatRules, WordsThatAreSentAgainStandThereOnce) {
    const size_t before = kingdomTalk().lines.size();
    for (const bool isAgain : {false, true})
        EXPECT_EQ(perform([&] { return speak(realm, player, KINGDOM, {.text = "hello", .chatIndex = 7, .isAgain = isAgain}); }), 0);
    EXPECT_EQ(kingdomTalk().lines.size(), before + 1);
    EXPECT_EQ(perform([&] { return speak(realm, player, KINGDOM, {.text = "hello", .chatIndex = 8, .isAgain = true}); }), 0);
    EXPECT_EQ(kingdomTalk().lines.size(), before + 2) << "the first one was lost";
    EXPECT_EQ(perform([&] { return speak(realm, player, KINGDOM, {.text = "hello", .chatIndex = 8}); }), 0);
    EXPECT_EQ(kingdomTalk().lines.size(), before + 2) << "or only slower than the second";
    EXPECT_EQ(perform([&] { return speak(realm, player, KINGDOM, {.text = "Anybody here?", .chatIndex = 7, .isAgain = true}); }), 0);
    EXPECT_EQ(kingdomTalk().lines.size(), before + 3) << "each login counts from 1";
}

TEST_F(ChatRules, WordsAreCheckedWhereverTheyAreWritten) {
    for (const char* cheat : {"city 30", "alliance OAS", "onAir 1"}) client.command("cheat " + std::string(cheat));
    perform([&] { return createRoom(realm, player, {fox, ali}, ""); });
    const int64_t room = roomsOf(realm, player).front(), aid = allianceIdOf(realm, player);
    const struct {
        std::string_view where;
        std::function<ErrCode(const std::string& text)> write;
    } places[] = {
        {"kingdom", [&](const auto& text) { return speak(realm, player, KINGDOM, {.text = text}); }},
        {"alliance", [&](const auto& text) { return speak(realm, player, ALLIANCE, {.text = text}); }},
        {"board", [&](const auto& text) { return writeOnBoard(realm, player, aid, {.text = text}); }},
        {"letter", [&](const auto& text) { return writeTo(realm, player, fox, {.text = text}); }},
        {"room", [&](const auto& text) { return speakInRoom(realm, player, room, {.text = text}); }},
        {"live room",
         [&](const auto& text) { return sayInLiveRoom(realm, player, {.kind = gChatTypeDef::chat_content_dj_text, .text = text}); }},
    };
    for (const auto& [where, write] : places)
        for (const auto& [length, letter, answer] : {std::tuple(2, ' ', chatErrors::noWords),
                                                     {gChatMaxLength::normalChatLength, 'a', ErrCode(gErrDef::Err_None)},
                                                     {gChatMaxLength::normalChatLength + 1, 'a', chatErrors::tooLong}})
            EXPECT_EQ(perform([&] { return write(std::string(size_t(length), letter)); }), answer) << where << ", " << length;
}

TEST_F(ChatRules, AMuteLeavesConversationsAndBoardsOpen) {
    client.command("cheat alliance OAS");
    client.command("cheat mute 60");
    EXPECT_EQ(say(player), chatErrors::muted);
    EXPECT_EQ(say(player, ALLIANCE), chatErrors::muted);
    EXPECT_EQ(perform([&] { return writeTo(realm, player, fox, {.text = "hello"}); }), 0);
    EXPECT_EQ(perform([&] { return writeOnBoard(realm, player, allianceIdOf(realm, player), {.text = "hello"}); }), 0);
    client.command("clock 61");
    EXPECT_EQ(say(player), 0);
}

TEST_F(ChatRules, WhoSaysTheSameToEverybodyOverAndOverIsMuted) {
    const auto sayAgain = [&](int times) {
        for (int time = 0; time < times; ++time) EXPECT_EQ(say(player), 0);
    };
    sayAgain(4);
    EXPECT_EQ(perform([&] { return speak(realm, player, KINGDOM, {.text = "hello"}); }), 0);
    sayAgain(4);
    client.command("clock 61");
    sayAgain(5);
    EXPECT_EQ(say(player), chatErrors::muted);
    client.command("clock 601");
    sayAgain(1);
}

TEST_F(ChatRules, ALetterToSeveralReachesAllOrNobody) {
    for (const Uid nobody : {player, Uid{1}}) VeskDGetCtrl<mailCtrl>().sendMultipleChatMail({fox, nobody}, {.text = "hello"});
    client.frames(2);
    EXPECT_TRUE(visibleLines(realm, MAIL, fox).empty());
}

TEST_F(ChatRules, ARoomBelongsToItsMembers) {
    int64_t crid = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {fox, ali}, "", &crid); }), 0);
    for (const Uid member : {player, fox, ali})
        EXPECT_THAT(realm.read<ChatRoom>(crid).crName, testing::HasSubstr(cardOf(realm, member).nickName)) << "it is named after all";
    const auto speakThere = [&](Uid lord) { return perform([&] { return speakInRoom(realm, lord, crid, {.text = "hi"}); }); };
    EXPECT_EQ(VeskDGetCtrl<chatroomCtrl>().getChatRooms().size(), 1);
    EXPECT_EQ(speakThere(fox), 0);
    EXPECT_EQ(speakThere(sami), chatErrors::notInRoom);
    EXPECT_EQ(perform([&] { return expelFromRoom(realm, fox, crid, ali); }), chatErrors::notOwner);
    EXPECT_EQ(perform([&] { return leaveRoom(realm, player, crid); }), 0);
    EXPECT_EQ(realm.read<ChatRoom>(crid).owner, fox) << "the next member follows him";
    EXPECT_EQ(speakThere(player), chatErrors::notInRoom);
    EXPECT_EQ(speakThere(ali), 0);
    EXPECT_TRUE(visibleLines(realm, CHATROOM, crid).empty()) << "he hears no more of it";
    client.frames(2);
    for (const ChatRoomInfo& room : VeskDGetCtrl<chatroomCtrl>().getChatRooms()) EXPECT_NE(room.crid, crid) << "he has left";
}

TEST_F(ChatRules, AnAlliesClipIsNewUntilItWasHeard) {
    client.command("cheat alliance OAS");
    const ChatWords clip{.kind = gChatTypeDef::chat_content_audio, .audioLen = 5, .audioId = "a"};
    ASSERT_EQ(perform([&] { return speak(realm, oneWho(true), ALLIANCE, clip); }), 0);
    const int64_t id = realm.read<Talk>(talkIn(ALLIANCE, allianceIdOf(realm, player))).lines.back();
    const auto told = [&](std::string_view what) { return chatMessage(realm, id, realm.read<ChatLine>(id)).value(what, 0); };
    EXPECT_EQ(told("chatType"), gChatTypeDef::chat_alliance_message);
    EXPECT_EQ(told("status"), gMsgStatus::UNREAD);
    perform([&] { return hearClip(realm, player, id); });
    EXPECT_EQ(told("status"), gMsgStatus::READ);
}

TEST_F(ChatRules, AnAlliancesNoticesNameWhomTheyMean) {
    client.command("cheat alliance OAS");
    const int64_t aid = allianceIdOf(realm, player);
    const Uid ally = oneWho(true), enemy = oneWho(false);
    const auto lineOf = [&](const std::function<void()>& tell) {
        perform([&] { return tell(), ErrCode{0}; });
        return realm.read<ChatLine>(realm.read<Talk>(talkIn(ALLIANCE, aid)).lines.back());
    };
    const auto named = [&](const ChatLine& line, std::string_view who) { return line.content["values"].value(who, ""); };
    const std::string name = cardOf(realm, ally).nickName;
    EXPECT_EQ(named(lineOf([&] { tellOfPost(realm, aid, ally, 1); }), "name"), name);
    EXPECT_EQ(named(lineOf([&] { tellOfNewMember(realm, aid, ally, false); }), "name"), name);
    const ChatLine attack = lineOf([&] { tellOfEnemy(realm, aid, enemy, ally); });
    EXPECT_EQ(named(attack, "name"), cardOf(realm, enemy).nickName);
    EXPECT_EQ(named(attack, "member"), name);
    EXPECT_EQ(lineOf([&] { tellCallForHelp(realm, ally, {}); }).speaker.uid, ally);
}

TEST_F(ChatRules, ARoomIsNamedAfterAsManyAsFitAndCountsTheOthers) {
    int64_t crid = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {lords.begin(), lords.begin() + 19}, "", &crid); }), 0);
    const std::string name = realm.read<ChatRoom>(crid).crName;
    const auto named = std::ranges::count(name, ',') + 1;
    EXPECT_GT(named, 1);
    EXPECT_THAT(name, testing::EndsWith("+" + std::to_string(20 - named)));
    EXPECT_THAT(name, testing::HasSubstr(cardOf(realm, lords[size_t(named) - 2]).nickName)) << "the last of them";
}

TEST_F(ChatRules, OlderWordsOfARoomComeInPages) {
    int64_t crid = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {fox, ali}, "", &crid); }), 0);
    for (int i = 0; i < 4; ++i) perform([&] { return speakInRoom(realm, fox, crid, {.text = std::to_string(i)}); });
    const std::vector<int64_t> lines = visibleLines(realm, CHATROOM, crid);
    std::vector<std::tuple<int64_t, size_t, bool>> pages;  // the newest line of each, how many, and whether there are older ones
    VeskDAddMessage<MESSAGE_CHAT_SERVER_LOAD_SUCCESS>(engine::ownerKey("test"), [&](auto& answer) {
        pages.emplace_back(answer.data.front().value("msgid", int64_t{0}), answer.data.size(), answer.more == true);
    });
    for (const auto& [begin, count] : {std::pair(1, 2), {3, 2}, {3, 3}, {5, 3}}) {
        VeskDGetCtrl<chatroomCtrl>().getChatRoomMsgs(crid, begin, count);
        client.frames(2);
    }
    ASSERT_EQ(lines.size(), 5);
    EXPECT_THAT(pages, testing::ElementsAre(std::tuple(lines[4], 2, true), std::tuple(lines[2], 2, true), std::tuple(lines[2], 3, false),
                                            std::tuple(lines[0], 1, false)));
    VeskDGetCtrl<chatroomCtrl>().reqChatRoomDelCover({crid});
    client.frames(2);
    EXPECT_TRUE(visibleLines(realm, CHATROOM, crid).empty());
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(ChatRules, AnOwnerPutsOutWhomHeNamesAndPinsHisRoom) {
    int64_t crid = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {fox, ali, sami}, "", &crid); }), 0);
    VeskDGetCtrl<chatroomCtrl>().reqDelMember(crid, ali);
    VeskDGetCtrl<mailCtrl>().reqSetChatTop(conversationKey(CHATROOM, crid));
    client.frames(2);
    EXPECT_THAT(realm.read<ChatRoom>(crid).members, testing::ElementsAre(player, fox, sami));
    const auto& notice = realm.read<ChatLine>(latestLine(realm, CHATROOM, crid)).content;
    EXPECT_EQ(notice["targetPlayers"].items().front().value("uid", Uid{0}), ali);
    EXPECT_TRUE(VeskDGetCtrl<mailCtrl>().getTopInfo().contains(conversationKey(CHATROOM, crid)));
}

TEST_F(ChatRules, ARoomWithoutAWordForAMonthIsGivenUp) {
    int64_t silent = 0, lively = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {fox, ali}, "", &silent); }), 0);
    ASSERT_EQ(perform([&] { return createRoom(realm, player, {fox, sami}, "", &lively); }), 0);
    client.command("clock 1296000");
    ASSERT_EQ(perform([&] { return speakInRoom(realm, fox, lively, {.text = "hi"}); }), 0);
    EXPECT_THAT(roomsOf(realm, player), testing::ElementsAre(silent, lively)) << "half a month";
    client.command("clock 1468800");
    EXPECT_THAT(roomsOf(realm, player), testing::ElementsAre(lively));
    EXPECT_FALSE(realm.has<Talk>(talkIn(CHATROOM, silent)));
}

TEST_F(ChatRules, WhoWasPutOutOfARoomHearsNoMore) {
    int64_t crid = 0;
    ASSERT_EQ(perform([&] { return createRoom(realm, fox, {player, ali}, "", &crid); }), 0);
    const auto speakThere = [&] { return perform([&] { return speakInRoom(realm, ali, crid, {.text = "hi"}); }); };
    EXPECT_EQ(speakThere(), 0);
    EXPECT_EQ(perform([&] { return expelFromRoom(realm, fox, crid, player); }), 0);
    const std::vector<int64_t> heard = visibleLines(realm, CHATROOM, crid);
    EXPECT_EQ(heard.size(), 3u) << "how it began, what Ali said, and that he was put out";
    EXPECT_EQ(speakThere(), 0);
    EXPECT_EQ(visibleLines(realm, CHATROOM, crid), heard);
    EXPECT_EQ(perform([&] { return addToRoom(realm, fox, crid, {player}); }), 0);
    EXPECT_GT(visibleLines(realm, CHATROOM, crid).size(), heard.size());
}
