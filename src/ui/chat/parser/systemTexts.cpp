#include "base/constants/chatLineDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "engine/text/language.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/kingPacksRead.h"
#include "state/descriptions/publicRead.h"
#include "state/heroes/heroltCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/parser/chatTexts.h"

using namespace gChatSysMsgType;

// System messages, shares among them, and the words that come with red packets.

namespace {
constexpr const char* notNamed = "unDefined";
std::string otherwise(std::string name, std::string_view fallback) { return name.empty() ? std::string(fallback) : name; }
std::string bossName(int64_t bossType) {
    const std::string key = worldMapDefine::getWorldBossName(int(bossType));
    return key.empty() ? key : i18n(key);
}
std::vector<TextParameter> place(const ServerWords& words, std::string_view x = "x", std::string_view y = "y") {
    return {{"k", words.word("mapId")}, {"x", words.word(x)}, {"y", words.word(y)}};
}

/// What a rally marches to.
std::string rallyGoal(const ServerWords& words) {
    using namespace gMapObjTypeDef;
    const int kind = int(words.number("mapObjType"));
    const int64_t type = words.number("buildType"), id = words.number("buildId");
    switch (kind) {
        case mapObjTypeLegendLord: {
            if (words.has("buildType")) return otherwise(hegemonRead::getNameBySubMaptype(type), i18n("common_text_4242"));
            return i18n(worldMapDefine::isKingStarMapId(words.number("mapId")) ? "kingstarbattle_text_64" : "common_text_4242");
        }
        case mapObjTypeBattery:
            return otherwise(featureName("battery", id), i18n("common_text_840"));
        case mapObjTypeCastale:
            return i18n("common_text_839");
        case mapObjTypeRemainsWar:
            return i18n("remains_name_04");
        case mapObjTypeFortress:
            return i18n("common_text_2859");
        case mapObjNewTrialCity:
            return i18n(type == gMapNewTrialBuildType::subMapTypeDVWBattery ? "common_text_840" : "devilvalley_text_48");
        case mapTypeATBuilding:
            return i18n("AncienTreasure_buildname_01");
        case mapObjTypeBattlefieldSite:
            return words.has("buildType") ? worldMapDefine::getPyramidbuildingName(int(type), id) : notNamed;
        case mapTypeAtlantisWarBuilding:
            return otherwise(mapObjUtil::getBuildName(kind, int(id), id), notNamed);
        case stronghold:
        case mapTypeRadianceWarPalace:
        case mapTypeRadianceWarGate:
        case mapTypeRadianceWarBeacon:
        case nebulaWarBuilding:
            return otherwise(mapObjUtil::getBuildName(kind, int(type), id), notNamed);
        default:
            return notNamed;
    }
}

std::string bossRally(const ServerWords& words) {
    const int64_t boss = words.number("bossType");
    const std::string name = bossName(boss);
    if (boss == gBossType::atlantisWarWlyn || boss == gBossType::atlantisWarSd) return i18n("atlantiswar_text_0264", {{"bossName", name}});
    return words.say({{"name", i18n("common_text_142")}, {"lv", words.word("lv")}, {"bossName", otherwise(name, notNamed)}});
}

std::string heroExecuted(const ServerWords& words) {
    const auto* hero = heroltCtrl::getHeroInfo(words.number("heroID"));
    return words.say({{"name", words.lord("abbr", "name", "kid")},
                      {"target", words.lord("targetAbbr", "targetName", "targetKid")},
                      {"hero", hero ? i18n(hero->herName) : "NA"},
                      {"quality", heroltCtrl::getHeroQuality2Word(int(words.number("quality")))}});
}

using Maker = std::string (*)(const ServerWords& words);
struct Kind {
    int64_t chatSysMsgType;
    Maker say;
};

const std::vector<Kind>& kinds() {
    using Words = const ServerWords&;
    static const Maker resource = [](Words words) {
        auto named = place(words);
        named.emplace_back("name", words.word("name"));
        named.emplace_back("superRes", allianceDesRead::getBuildName(words.number("superRes")));
        return words.say(named);
    };
    static const Maker treasure = [](Words words) { return words.say(place(words, "buildX", "buildY")); };
    static const Maker beast = [](Words words) { return words.say({{"PetName", alliancePetRead::getName(words.number("beastType"))}}); };
    static const Maker leagueTimes = [](Words words) {
        return words.say(
            {{"beginTime", VeskDConverTimeStr(words.number("beginTime"))}, {"endTime", VeskDConverTimeStr(words.number("endTime"))}});
    };
    static const Maker named = [](Words words) { return words.say({{"name", words.lord()}}); };
    static const std::vector<Kind> all{
        {res_placement, resource},
        {res_complete, resource},
        {remains_war_team_invite, named},
        {player_rally, named},
        {boss_rally, bossRally},
        {build_rally,
         [](Words words) {
             return words.say({{"name", rallyGoal(words)}});
         }},
        {ancient_treasure_build_rally, treasure},
        {ancient_treasure_building, treasure},
        {alliance_feast_share, [](Words) { return i18n("tips_place_feast_unionChat_desc"); }},
        {pet_upgrade_rank,
         [](Words words) {
             return i18n("common_text_2964", {{"rank", words.word("rank")}});
         }},
        {pet_reach_max_level, [](Words) { return i18n("common_text_2965"); }},
        {pet_share, [](Words) { return i18n("common_text_2966"); }},
        {hero_share, [](Words) { return i18n("hero_text_103"); }},
        {arms_share, [](Words) { return i18n("artifact_text_33"); }},
        {remains_war_share_settle_info,
         [](Words words) {
             const int64_t points = words.number("gradePoints");
             return i18n("remains_text_200",
                         {{"point", points}, {"title", remainsWarRead::getScoreName(remainsWarltCtrl::getRuinsWarGrade(points))}});
         }},
        {remains_war_share_season_info,
         [](Words words) {
             const auto division = numberOf(words["seasonInfo"]["segment"]);
             return i18n("remains_text_187", {{"title", remainsWarRead::getDanName(division.value_or(1))}});
         }},
        {pyramid_register_success, leagueTimes},
        {pyramid_post_season_time, leagueTimes},
        {share_voice_room,
         [](Words words) {
             return i18n("common_text_3298", {{"roomName", words.word("roomName")}});
         }},
        {alliance_treasure,
         [](Words words) {
             return i18n("allitreas_text_21",
                         {{"name", allianceTreasureltCtrl::getTreasureName(words.number("teasureID"), words.number("quality"))}});
         }},
        {alliance_official_appoint,
         [](Words words) {
             return i18n("alliance_office_text_23",
                         {{"name", words.word("name")}, {"office", allianceDesRead::getOfficialName(int(words.number("official")))}});
         }},
        {alliance_player_gift,
         [](Words words) {
             return words.say({{"aalliance", words.word("aAbbr")},
                               {"alord", words.word("aName")},
                               {"balliance", words.word("bAbbr")},
                               {"blord", words.word("bName")},
                               {"giftName", i18n(kingPacksRead::getItem(words.number("id")).name)}});
         }},
        {hero_prison_execute, heroExecuted},
        {alliance_counter_sys,
         [](Words words) {
             return words.has("uid") ? words.say({{"name1", words.lord()}, {"name2", words.word("member")}}) : words.unknown();
         }},
        {alliance_own_counter_sys,
         [](Words words) {
             return words.has("uid") ? words.say({{"name", words.lord("abbr", "nickName")}}) : words.unknown();
         }},
        {alliance_beast_rally, beast},
        {alliance_beast_call, beast},
        {alliance_beast_trial, beast},
        {gChatSysMsgType::monsterfiesta_refresh, chatDataParser::monsterFeast},
        {wrath_beast_rally,
         [](Words words) {
             return words.say({{"lv", words.word("lv")}, {"bossName", otherwise(bossName(words.number("bossType")), notNamed)}});
         }},
        {collect_torch_require,
         [](Words words) {
             return i18n("treasuremap_text_01", {{"name1", publicRead::getName(words.number("mapID"))},
                                                 {"name2", publicRead::getName(words.number("fragmentID"))}});
         }},
        // The server counts the campfire's tiles from 1.
        {ann_campfire_position,
         [](Words words) {
             const engine::Value& pos = words["pos"];
             const auto onMap = [&](const char* field) { return std::to_string(numberOf(pos[field]).value_or(1) - 1); };
             return words.say({{"x", onMap("x")}, {"y", onMap("y")}});
         }},
        {pos_share, [](Words words) { return chatDataParser::playerchatRoomSharePosData(words.content()["values"]); }},
        {hero_prison_share,
         [](Words words) {
             if (words.content()["values"].isNothing()) return words.unknown();
             return i18n("capture_heroes_text_01",
                         {{"var", words.lord("targetAbbr", "targetName", "targetKid")}, {"var1", i18n("common_name_01")}});
         }},
    };
    return all;
}
}  // namespace

std::string chatDataParser::systemMessage(const ServerWords& words, int64_t chatSysMsgType) {
    const auto* kind = findIn(kinds(), chatSysMsgType, &Kind::chatSysMsgType);
    return kind ? kind->say(words) : words.sayAsItCame();
}

std::string chatDataParser::redPacketWords(const ServerWords& words) {
    using namespace gRedEnvelopesType;
    const engine::Value& text = words.content()["text"];
    switch (words.content()["redPacketInfo"].value("redEnvelopesType", 0)) {
        case RED_PACKAGE_ACTIVITY: {
            const std::string gift = featureName("offer", words.number("giftid"));
            return gift.empty() ? gift : words.say({{"giftname", gift}});
        }
        case ICE_CRAZY_ACTIVITY:
        case GIFT_PACKAGE_ACTIVIT: {  // its sender wrote it in several languages
            if (text.fields().empty()) return words.unknown();
            return VeskCheckUtf8String(text.value(engine::language(), text.value("en", "undefined")));
        }
        case DROP_BOX_ACTIVITY:
            return words.say();
        default:
            return words.unknown();
    }
}
