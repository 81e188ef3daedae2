#include "ui/chat/parser/chatDataParser.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/chatroomDef.h"
#include "base/constants/escortDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/format.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatKinds.h"
#include "ui/chat/chatFunctions.h"

using engine::Value;
using namespace gChatDataType;

namespace {
constexpr Uid other = 200003;

/// A message as the kingdom delivers it.
Value message(const Value& content, const Value& more = {}) {
    Value all = {{"msgID", 7},
                 {"chatType", int64_t{gChatTypeDef::chat_kingDom_message}},
                 {"contentType", int64_t{gChatTypeDef::chat_content_text}},
                 {"from", other},
                 {"nickName", "Dune Fox"},
                 {"allianceName", "SUN"},
                 {"allianceId", 3},
                 {"date", 1'700'000'000},
                 {"content", content}};
    for (const auto& [field, value] : more.fields()) all.set(field, value);
    return all;
}
ChatRecordRef parse(const Value& from, int chatTypeUI = gChatTypeUI::kingdom) { return chatDataParser::wrapChatData(chatTypeUI, from); }
Value shared(std::string_view kind) {
    const ChatExample example = *chatExample(kind);
    return message(example.content, {{"contentType", example.contentType}, {"sysType", 1}});
}
std::vector<std::string> linksOf(const engine::Markup& text) {
    std::vector<std::string> links;
    for (const auto& piece : text.pieces())
        if (!piece.style.link.empty()) links.push_back(piece.style.link + " " + piece.style.custom);
    return links;
}
}  // namespace

TEST(ChatParser, TheFirstWrittenPlaceIsALink) {
    const std::pair<std::string, std::string> cases[] = {{"meet at 345:678", "x:345,y:678"},
                                                         {"at 12:30:45", ""},
                                                         {"at 12:30", "x:12,y:30"},
                                                         {"x:1500 y:20", "x:1200,y:20"},
                                                         {"Y: 40 X: 30", "x:30,y:40"},
                                                         {"k:7 x:100 y:200", "k:7,x:100,y:200"},
                                                         {"x:5 your y:9", ""},
                                                         {"1:2 and 3:4", "x:1,y:2"},
                                                         {"12:30:45 then x:1 y:2", "x:1,y:2"},
                                                         {"12:30:45 then 3:4", ""},
                                                         {"99999999999:5", "x:1200,y:5"}};
    for (const auto& [text, link] : cases) {
        const engine::Markup linked = chatDataParser::wrapTexCoord(text);
        EXPECT_EQ(linked.plain(), text);
        EXPECT_EQ(linksOf(linked), link.empty() ? std::vector<std::string>{} : std::vector{"coordinate " + link}) << text;
    }
    const auto place = chatDataParser::parseCoordinate("k:7,x:100,y:200");
    ASSERT_TRUE(place);
    EXPECT_EQ(*place, (TextCoordinate{7, 100, 200}));
}

TEST(ChatParser, WhoIsCalledKeepsHisPlaceBeforeANumber) {
    TestClient client;
    const std::pair<std::string, std::string> cases[] = {{"@ياسر 2700 gold", "@" + isolated("ياسر") + " 2700 gold"},
                                                         {"2 @ياسر\n3", "2 @" + isolated("ياسر") + "\n3"},
                                                         {"\u200e@ياسر 4", "\u200e@" + isolated("ياسر") + " 4"},
                                                         {"me@home @ 5", "me@home @ 5"}};
    for (const auto& [said, shown] : cases) EXPECT_EQ(parse(message(said))->text.plain(), shown);
}

TEST(ChatParser, ARowStandsOnItsSendersSide) {
    for (const char* language : {"en", "ar"}) {
        TestClient client(language);
        const bool isEnglish = language == std::string("en");
        const auto own = parse(message("hi", {{"from", client.realm()->uid()}})), theirs = parse(message("hi"));
        EXPECT_TRUE(own->isSelf && !theirs->isSelf);
        EXPECT_EQ(own->direction, isEnglish ? gChatDirection::right : gChatDirection::left);
        EXPECT_EQ(theirs->direction, isEnglish ? gChatDirection::left : gChatDirection::right);
        EXPECT_EQ(theirs->name, "[SUN] Dune Fox");
        EXPECT_EQ(parse(message("hi", {{"chatType", int64_t{gChatTypeDef::chat_alliance_message}}}))->name, "Dune Fox");
    }
}

TEST(ChatParser, WhatAMessageIsDecidesItsBubble) {
    TestClient client;
    using namespace gBubbleId;
    const auto packet = [](int kind) {
        return Value{{"textType", 2}, {"text", "!"}, {"redPacketInfo", Value{{"RID", 1}, {"redEnvelopesType", kind}}}};
    };
    const Value isPacket = {{"contentType", int64_t{gChatTypeDef::chat_content_red_packet}}, {"sysType", 1}};
    const Value isHorn = {{"chatType", int64_t{gChatTypeDef::chat_send_message_gold}}, {"sysType", 1}};
    const std::pair<Value, int> cases[] = {
        {message("hi"), BUBBLE_ID_NORMAL},
        {message("hi", {{"sysType", 1}}), BUBBLE_ID_SYSTEM},
        {message(packet(gRedEnvelopesType::GOLD_GIFT), isPacket), BUBBLE_ID_RED_PACKET},
        {message(packet(gRedEnvelopesType::RECHARGE_GOLD_GIFT), isPacket), BUBBLE_ID_SUPER_PACKET},
        {message(packet(gRedEnvelopesType::DROP_BOX_ACTIVITY), isPacket), BUBBLE_ID_DROP_BOX},
        {message("hi", isHorn), BUBBLE_ID_HORN},
        {shared("collect_torch_require"), BUBBLE_ID_COLLECT_SALARY},
    };
    for (const auto& [from, bubble] : cases) EXPECT_EQ(parse(from)->oriBubbleId, bubble) << from.json();
    EXPECT_EQ(parse(message("hi", {{"isKing", true}}))->headWearId, gHeadWearId::HEAD_ID_KING);
    EXPECT_EQ(parse(message("hi", {{"npcId", 5}}))->imgPlayer, "icon_mail_guidenpc.png");
}

TEST(ChatParser, EveryShareHasWhatOpensIt) {
    TestClient client;
    const std::pair<const char*, int64_t> cases[] = {{"boss_rally", dataType_rally},
                                                     {"player_rally", dataType_rally},
                                                     {"hero_share", dataType_hero_share},
                                                     {"pet_share", dataType_pet},
                                                     {"pos_share", dataType_pos_share},
                                                     {"arms_share", dataType_arms_share},
                                                     {"equip_create", dataType_equip_create},
                                                     {"starking_war_begin", dataType_starking},
                                                     {"king_of_glory", dataType_king_of_glory},
                                                     {"alliance_feast_share", dataType_feast_share},
                                                     {"open_escort_buff_alliance", dataType_open_escort_buff_alliance}};
    for (const auto& [kind, dataType] : cases) {
        const auto record = parse(shared(kind));
        EXPECT_EQ(record->dataType, dataType) << kind;
        const std::string number = std::to_string(dataType);
        ASSERT_FALSE(linksOf(record->text).empty()) << kind;
        EXPECT_EQ(linksOf(record->text).back(), number + " " + number) << kind;
    }
    EXPECT_TRUE(parse(shared("ann_campfire_position"))->checkSelfMap);
    EXPECT_EQ(parse(message("hi", {{"chatType", int64_t{gChatTypeDef::chat_camp_type}}}), gChatTypeUI::camp)->chatChannel,
              gChatChannel::CAMP);
}

TEST(ChatParser, OnlyAReportWithAMailBehindItShowsItsSign) {
    TestClient client;
    const auto showsMail = [](const Value& from) {
        const ChatRecordRef record = parse(from);
        return std::ranges::any_of(record->text.pieces(), [](const auto& piece) { return piece.box && piece.box->name == "iconMail"; });
    };
    Value report = shared("fightReport"), content = report["content"];
    EXPECT_FALSE(showsMail(report));
    content.set("mid", 1);
    report.set("content", content);
    EXPECT_TRUE(showsMail(report));
}

TEST(ChatParser, AShareReadsTheSameInEveryChannel) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("clock 21600");  // his neighbours have written, and opened a room
    ChatRecordRef row;
    VeskDAddMessage<MESSAGE_CHAT_SERVER_NEW_MESSAGE>(engine::ownerKey("test"), [&](auto& news) {
        row = chatDataParser::wrapChatData(gChatChannel2ChatTypeUI(news.chatChannel), news.data.back(), news.target);
    });
    const std::pair<std::string, std::string> cases[] = {{"fightReport", "I attacked [SUN] Dune Fox: Victory"},
                                                         {"pos_share", "Have a look at this place: Wheat Field"},
                                                         {"hero_prison_share", "A hero of [SUN] Dune Fox#12 is my captive: Zarqa"}};
    for (const auto& [kind, said] : cases)
        for (const std::string channel : {"kingdom", "alliance", "private", "room"}) {
            SCOPED_TRACE(kind + " in " + channel);
            row = nullptr;
            EXPECT_EQ(client.command("cheat chat " + kind + " 1 " + channel), "");
            ASSERT_TRUE(row);
            EXPECT_THAT(row->text.plain(), testing::HasSubstr(said));
            EXPECT_EQ(row->dataType, parse(shared(kind))->dataType);
        }
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST(ChatParser, PlayersWordsAreNoMarks) {
    TestClient client;
    const std::string words = "<b>bold</b> &amp;";
    EXPECT_EQ(parse(message(words))->text.plain(), words);
    const Value executed = noticeOf(gChatSysMsgType::hero_prison_execute, {{"name", words}, {"heroID", 1701}, {"quality", 3}});
    EXPECT_THAT(parse(message(executed, {{"sysType", 1}}))->text.plain(), testing::HasSubstr(words));
    EXPECT_EQ(parse(message("1\n2\n3\n4\n5\n6\n7\n8\n9\n0\n1"))->text.plain(), "12345678901");
}

TEST(ChatParser, ConversationsShowTheOtherSide) {
    TestClient client;
    const Value partner = {{"nickName", "Dune Fox"}, {"allianceAbbr", "SUN"}, {"aid", 0}, {"sourceKID", 12}};
    const auto mail = [&](Uid sender, Value data) {
        data.set("playerInfo", partner);
        return parse({{"mid", 9}, {"sender", sender}, {"time", 1'700'000'000}, {"data", data}}, gChatTypeUI::mail);
    };
    const auto words = mail(other, {{"contentType", gChatMailContentType::content_text}, {"content", "hi"}});
    EXPECT_EQ(words->name, "[SUN] Dune Fox");
    EXPECT_EQ(chatDataParser::getChatMailTitle(*words), "[SUN] Dune Fox#12");
    const auto own =
        mail(client.realm()->uid(), {{"contentType", gChatMailContentType::content_audio}, {"audioLen", 7}, {"content", "7''"}});
    EXPECT_TRUE(own->isSelf);
    EXPECT_NE(own->nickName, "Dune Fox");
    EXPECT_EQ(chatDataParser::getChatMailTitle(*own), "[SUN] Dune Fox#12");
    EXPECT_EQ(own->readStatus, gChatReadStatus::normal);
    const auto clip = mail(other, {{"contentType", gChatMailContentType::content_audio}, {"audioLen", 7}, {"content", "7''"}});
    EXPECT_EQ(clip->readStatus, gChatReadStatus::unread);
    const auto report =
        mail(other, {{"contentType", gMailNPCContentType::Content_Share_Mail}, {"values", chatExample("fightReport")->content}});
    EXPECT_EQ(report->content, "I attacked [SUN] Dune Fox: Victory");
    EXPECT_EQ(chatDataParser::getChatMailTitle(*report), "[SUN] Dune Fox#12");
}

TEST(ChatParser, RoomsTellWhatHappened) {
    TestClient client;
    const Uid me = client.realm()->uid();
    const auto event = [&](int kind, Uid by) {
        return parse({{"msgid", 3},
                      {"msgType", gChatRoomMsgType::SYSTEM},
                      {"t", "1700000000"},
                      {"data", Value{{"systemType", kind},
                                     {"newName", "Oasis"},
                                     {"opPlayer", Value{{"uid", by}, {"nickName", "Fox"}}},
                                     {"targetPlayers",
                                      Value::list({Value{{"uid", me}, {"nickName", "X"}}, Value{{"uid", 5}, {"nickName", "Ann"}}})}}}},
                     gChatTypeUI::chatRoom);
    };
    using namespace gChatRoomSystemType;
    EXPECT_EQ(event(ADD_MEMBER, other)->content, "Joined the room: \u2066you\u2069, \u2066Ann\u2069. Invited by: Fox");
    EXPECT_EQ(event(MODIFY_NAME, me)->content, "The room's new name: Oasis. By: you");
    EXPECT_EQ(event(DISMISS, me)->content, "");
    EXPECT_EQ(event(ADD_MEMBER, other)->date, 1'700'000'000) << "a time sent as text is that time";
    EXPECT_FALSE(parse({{"msgid", 3}, {"msgType", gChatRoomMsgType::NOTIFY_CLEAR}}, gChatTypeUI::chatRoom));
    const Value king = {{"uid", other}, {"nickName", "Fox"}, {"isKing", true}};
    const Value words = {{"chatType", gChatRoomChatType::TEXT}, {"content", "Peace!"}};
    const auto said = parse({{"msgid", 4}, {"msgType", gChatRoomMsgType::CHAT}, {"user", king}, {"data", words}}, gChatTypeUI::chatRoom);
    EXPECT_EQ(said->showBubbleId, gBubbleId::BUBBLE_ID_KING);
}

TEST(ChatParser, EscortNewsKnowWhoWasRobbed) {
    TestClient client;
    client.command("cheat alliance OAS");
    const int64_t own = VeskDGetCtrl<allianceMgr>().getOwnAid();
    const auto robbery = [&](int64_t robber, int64_t robbed) {
        return parse({{"channel", gEscortIntelChannel::ALLIANCE},
                      {"data", Value{{"intelType", gEscortIntelType::ESCORT_ROB},
                                     {"opPlayer", Value{{"nickName", "Fox"}, {"allianceId", robber}}},
                                     {"targetPlayers", Value::list({Value{{"nickName", "Ann"}, {"allianceId", robbed}}})}}}},
                     gChatTypeUI::escortAlliance);
    };
    EXPECT_TRUE(robbery(0, own)->isRobbed);
    EXPECT_EQ(robbery(0, own)->content, "Fox has robbed the caravan of our ally Ann!");
    EXPECT_FALSE(robbery(own, own)->isRobbed);
    EXPECT_EQ(robbery(own, own)->content, "Fox has robbed the caravan of Ann.");
    EXPECT_EQ(robbery(0, own)->chatChannel, gChatChannel::ESCORTALLIANCE);
}
