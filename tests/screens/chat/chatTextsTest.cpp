#include "ui/chat/parser/chatTexts.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/chatClientDef.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/mailDef.h"
#include "base/constants/mapDef.h"
#include "screens/chat/chatLine.h"
#include "state/chat/chatKinds.h"

using engine::Value;
using namespace chatDataParser;

namespace {
/// An example whose values were changed.
std::string sayWith(std::string_view kind, const Value& values, const Value& more = {}) {
    Value content = chatExample(kind).value_or(ChatExample{}).content;
    content.set("values", values);
    for (const auto& [field, value] : more.fields()) content.set(field, value);
    return parseChatContentText(content);
}
}  // namespace

TEST(ChatTexts, EveryKindHasWordsInBothLanguages) {
    for (const char* language : {"ar", "en"}) {
        TestClient client(language);
        for (const std::string& name : chatExampleNames()) {
            const ChatExample example = *chatExample(name);
            const std::string words = parseChatContent({{"contentType", example.contentType}, {"content", example.content}}).plain();
            EXPECT_FALSE(words.empty()) << language << " " << name;
            EXPECT_EQ(words.find('{'), words.npos) << language << " " << name << ": " << words;
            EXPECT_EQ(words.find("_text_"), words.npos) << language << " " << name << ": " << words;
            EXPECT_NE(words, ServerWords::unknown()) << language << " " << name;
        }
        for (const ChatKind& kind : chatKinds())
            EXPECT_TRUE(chatExample(kind.name) || kind.name.starts_with("parliament_")) << kind.name << " has no example";
    }
}

TEST(ChatTexts, SayWhatTheirValuesMean) {
    TestClient client;
    const Value lord = {{"abbr", "SUN"}, {"name", "<b>Fox</b>"}, {"kid", 12}};
    const std::pair<std::string, std::string> cases[] = {
        {sayWith("castle_occupy", {{"abr", "SUN"}, {"nickName", "Fox"}, {"sourceKid", 0}}),
         "Fox of alliance SUN has taken the King's Castle."},
        {sayWith("castle_occupy", {{"abr", "SUN"}, {"nickName", "Fox"}, {"sourceKid", 12}}),
         "Fox#12 of alliance SUN has taken the King's Castle."},
        {sayWith("legendking_new_king", lord), "The new Legendary King: [SUN] <b>Fox</b>#12"},
        {sayWith("legendking_new_king", {{"name", "\xff\xfe"}}), "The new Legendary King: ???"},
        {sayWith("radiance_war_end_fail", {{"kingdom", "Oasis"}, {"kingdomNum", 3}}), "The Land of Radiance has closed. Its throne: Oasis"},
        {sayWith("monsterfiesta_refresh", {{"time", 20}}), "The monsters are feasting in the kingdom! They come back at 20:00 UTC."},
        {sayWith("pyramid_occupy_build", {{"build", 11}}), "undefine! build = 11"},
        {sayWith("world_new_treasure_box", {}, {{"class", 9}}), "A treasure chest has appeared in the kingdom. Look for it on the map!"},
        {parseChatContentText(noticeOf(gSystemNoticeKingdomMsgTypeDef::parliament_king_monitor)), ""},
        {sayWith("big_red_gift", {{"name", "Fox"}, {"channel", 3}}), "Fox gives away a big red packet! Look in this chat: unknown."},
        {sayWith("boss_rally", {{"bossType", 99}, {"lv", 5}}), "Rally: unDefined, level 5"},
        {sayWith("boss_rally", {{"bossType", 32}, {"lv", 5}}), "Rally against the Sea Dragon in Atlantis!"},
        {sayWith("build_rally", {{"mapObjType", 22}, {"buildType", 99}}), "Rally to take the Throne of Legends!"},
        {sayWith("build_rally", {{"mapObjType", 51}, {"buildId", 5}}), "Rally to take the Wolf's Oasis!"},
        {sayWith("build_rally", {{"mapObjType", 1}}), "Rally to take the unDefined!"},
        {sayWith("ann_campfire_position", {{"pos", {{"x", 10}, {"y", 20}}}}), "Our campfire burns at X:9 Y:19. Come and join us!"},
        {sayWith("alliance_counter_sys", {{"name", "Fox"}}), "Your version can't show this message."},
        {sayWith("remains_war_share_settle_info", {}), "My points in the War of the Ruins: 0. My title: Explorer of the Ruins"},
    };
    for (const auto& [said, expected] : cases) EXPECT_EQ(said, expected);
}

TEST(ChatTexts, FollowTheKindOfTheirContent) {
    TestClient client;
    using namespace gChatTextType;
    const int notice = gSystemNoticeKingdomMsgTypeDef::castle_occupy_with_7;
    const Value typed = {{"time", Value{{"trtype", 1}, {"trvalue", 3}}}, {"alliance", Value{{"trtype", 18}, {"trvalue", "Sunrise"}}}};
    const std::pair<Value, std::string> cases[] = {
        {{}, ""},
        {"chat_notice_castle_occupy", "chat_notice_castle_occupy"},
        {{{"textType", text_plain}, {"text", "hello"}}, "hello"},
        {{{"textType", text_id}}, "NA"},
        {{{"textType", 99}, {"text", "hello"}}, "Your version can't show this message."},
        {{{"textType", text_auto}, {"kingdomMsgType", notice}, {"values", typed}}, "Sunrise has held the King's Castle for 3 hours."},
        {{{"textType", text_auto}, {"values", typed}}, "Your version can't show this message."},
        {{{"textType", text_custom}, {"redPacketInfo", {{"redEnvelopesType", 5}}}, {"text", {{"en", "Ice!"}, {"ko", "-"}}}}, "Ice!"},
        {{{"textType", text_custom}, {"redPacketInfo", {{"redEnvelopesType", 5}}}, {"text", {{"ko", "-"}}}}, "undefined"},
        {{{"textType", text_custom}, {"redPacketInfo", {{"redEnvelopesType", 5}}}, {"text", "Ice!"}},
         "Your version can't show this message."},
    };
    for (const auto& [content, expected] : cases) EXPECT_EQ(parseChatContentText(content), expected) << content.json();
}

TEST(ChatTexts, ReportsAreToldByWhoSharesThem) {
    TestClient client;
    using namespace gMailSource;
    const Value fox = {{"allianceInfo", {{"abbr", "SUN"}}}, {"uinfo", {{"nickName", "Fox"}}}}, sami = {{"uinfo", {{"nickName", "Sami"}}}};
    const auto report = [&](int64_t source, Value body) -> Value {
        body.set("playerInfo1", sami), body.set("playerInfo2", fox);
        return {{"mailType", gMailType::BATTLE_REPORT}, {"source", source}, {"brief", body}};
    };
    const std::pair<Value, std::string> cases[] = {
        {report(ATTACT_CITY_VICTORY, {{"isSelfInAttack", true}, {"result", 0}}), "I attacked [SUN] Fox: Victory"},
        {report(ATTACT_CITY_VICTORY, {{"isSelfInAttack", false}, {"result", 0}}), "I defended against Sami: Defeat"},
        {report(ATTACT_CITY_VICTORY, {{"isSelfInAttack", true}, {"result", 2}}), "I attacked [SUN] Fox: Victory"},
        {report(ATTACT_CITY_VICTORY, {{"isSelfInAttack", false}, {"result", 2}}), "I defended against Sami: Victory"},
        {report(SCOUT_FORTRESS_SUCCESS, {}), "I have scouted Border Fortress."},
        {report(RESOURCE_HELP_REPORT, {}), "I share a fight report.(to be open)"},
        {{}, "I share a fight report.(to be open) error "},
        {{{"mailType", gMailType::BATTLE_REPORT},
          {"source", int64_t{ATTACT_CITY_VICTORY}},
          {"data", {{"battleInfo", {{"attacker", {{"uid", 7}}}}}, {"result", 1}, {"playerInfo2", fox}}}},
         "I attacked [SUN] Fox: Defeat"},
    };
    for (const auto& [mail, expected] : cases) EXPECT_EQ(parseChatFightReport(mail, 7), expected) << mail.json();
}

TEST(ChatTexts, PlacesAreNamed) {
    TestClient client;
    using namespace gMapObjTypeDef;
    const std::pair<Value, std::string> cases[] = {
        {{{"mapType", mapTypePlain}}, "Open Ground"},
        {{{"mapType", mapTypePlain}, {"markType", 1}}, "Attack Here"},
        {{{"mapType", mapObjTypePlayer}, {"name", "Fox"}}, "the city of Fox"},
        {{{"mapType", mapObjTypeResource}, {"subMapType", 2}}, "Wheat Field"},
        {{{"mapType", mapObjTypeAllianceBuild}, {"subMapType", 99}}, ""},
        {{{"mapType", mapObjTypeLegendLord}, {"mapId", 9998}}, "Throne of Stars"},
        {{{"mapType", mapObjTypeLegendLord}, {"mapId", 9999}}, "Throne of Legends"},
        {{{"mapType", mapTypeEndlessTrialsPortal}, {"x", 5}, {"y", 6}}, "Gate of Wind Mountain"},
    };
    for (const auto& [position, name] : cases)
        EXPECT_EQ(playerchatRoomSharePosData(position), i18n("position_share_02", {{"var", name}})) << position.json();
}

TEST(ChatTexts, StandInOneLineWithAMarkBetweenTheirLines) {
    TestClient client;
    const auto record = std::make_shared<ChatRecord>();
    record->content = " 1\n\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n";
    EXPECT_EQ(chatLine::words(record), "1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11");
    record->content = "الدروع\n\nقبل النوم";
    EXPECT_EQ(chatLine::words(record), "الدروع، قبل النوم");
}
