/*
 * Puts kingdom notices into words. Two entry points, kingdomNotice and customNotice, switch on the
 * same family of message types but cover different ones. A case usually collects values from
 * ServerWords, turns ids into names, and either fills the message's own text through words.say or
 * uses a fixed key through i18n. Types without a case are said as they came, except that
 * kingdomNotice answers "NA" for an empty text. The names given to values must match the
 * placeholders of the texts exactly, odd spellings included.
 */
#include "base/calendar.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/mapDef.h"
#include "base/text/format.h"
#include "base/text/textRules.h"
#include "state/alliance/allianceMgr.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/officeNames.h"
#include "state/descriptions/publicRead.h"
#include "state/descriptions/textParser.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/parser/chatTexts.h"

using namespace gSystemNoticeKingdomMsgTypeDef;

// Notices to a whole kingdom. Their values keep the names that the server gave them.

namespace {
// Gives the time of day alone, such as 09:05:00, so the date is lost.
std::string clockOf(int64_t time) { return dateText("%H:%M:%S", time); }
/// Chests and cauldrons have words for each class; the message has some for all.
std::string treasureNotice(const ServerWords& words, std::string_view kind, std::string_view end, const std::vector<TextParameter>& named) {
    // The key is put together from its parts: kind "chest", class 3 and end "End" give
    // "chat_notice_chest3End". Without a class, or when that key has no text, the message's own
    // words are filled with the same values.
    const auto type = numberOf(words.content()["class"]);
    const std::string key = type ? "chat_notice_" + std::string(kind) + std::to_string(*type) + std::string(end) : std::string();
    return hasText(key) ? i18n(key, named) : words.say(named);
}

/// Which side holds which building of the pyramid's battlefield.
std::string pyramidOccupied(const ServerWords& words) {
    // Indexed by build - 1, one entry for each build from 1 to 10. The first three share a
    // sentence, build 4 takes common_text_3213, and build 10 takes the last entry. A new build
    // needs its entry at the matching place.
    static constexpr std::string_view keys[] = {"common_text_3212", "common_text_3212", "common_text_3212", "common_text_3213",
                                                "common_text_3214", "common_text_3215", "common_text_3216", "common_text_3217",
                                                "common_text_3218", "pyramid_text_07"};
    const int64_t build = words.number("build");
    // Guards the array: 0, a negative number or 11 would read outside it. Such a build gives a
    // line that shows the raw value.
    if (build < 1 || build > int64_t(std::size(keys))) return "undefine! build = " + words.word("build");
    return i18n(keys[build - 1], {{"name", worldMapDefine::getPyramidWarCampName(int(words.number("name")))},
                                  {"build", worldMapDefine::getPyramidbuildingName(int(build), words.number("buildId"))},
                                  {"num", words.word("num")}});
}
// Serves both the attack on one building and the taking of all. A notice may therefore lack a name
// or a build, and those values are then left blank instead of being looked up. Unlike
// pyramidOccupied, it fills the message's own text.
std::string pyramidAttacked(const ServerWords& words) {
    const int build = int(words.number("build"));
    return words.say({{"name", words.has("name") ? worldMapDefine::getPyramidWarCampName(int(words.number("name"))) : ""},
                      {"build", build ? worldMapDefine::getPyramidbuildingName(build, words.number("buildId")) : ""},
                      {"time", words.word("time")}});
}

std::string atlantisFort(const ServerWords& words) {
    const std::string name =
        mapObjUtil::getBuildName(gMapObjTypeDef::mapTypeAtlantisWarBuilding, int(words.number("buildId")), words.number("buildId"));
    const int64_t kingdom = words.number("kid");
    // Without a positive kingdom number the sentence names only the building; otherwise the
    // holder's kingdom goes in as var.
    if (kingdom <= 0) return i18n("atlantiswar_text_0197", {{"buildName", name}});
    return i18n("atlantiswar_text_0194",
                {{"buildName", name}, {"var", serviceFunctions::getKingdomFormatName(words.word("kingdomName"), kingdom)}});
}

std::string nebulaOccupied(const ServerWords& words, std::string_view key) {
    // The buildId leads to a configuration entry, and its camp and buildtype give the two names.
    // The caller chooses the sentence by its key.
    const auto build = nebulaWarRead::getServerBuildConfig(words.number("buildId"));
    return i18n(key, {{"camp", nebulaWarRead::getWarCampName(build.camp)},
                      {"build", mapObjUtil::getBuildName(gMapObjTypeDef::nebulaWarBuilding, int(build.buildtype))},
                      {"name", words.word("name")},
                      {"team", words.lord("teamAbbr", "teamName")}});
}
}  // namespace

std::string chatDataParser::kingdomNotice(const ServerWords& words, int64_t kingdomMsgType) {
    switch (kingdomMsgType) {
        case world_new_treasure_box:
            return treasureNotice(words, "chest", "", {});
        case world_new_treasure_bowl:
            return treasureNotice(words, "bowl", "", {});
        case castle_occupy:
            // The abbreviation travels as its own value abr, so the name is built without one;
            // otherwise the text could show it twice.
            return words.say({{"abr", words.word("abr")}, {"nickName", words.lord("", "nickName", "sourceKid")}});
        case plunder_necklace: {
            // All values of the message are passed on, and only the equipment's name is added,
            // because the message carries it as the id eid.
            auto named = textParser::parseValues(words.content()["values"]);
            named.emplace_back("equipname", publicRead::getName(words.number("eid")));
            return words.say(named);
        }
        case get_necklace:
            return words.say({{"username", words.lord("abbr", "username")},
                              {"kindom", words.word("kindom")},
                              {"equipname", publicRead::getName(words.number("eid"))}});
        case castle_occupy_with_7:
        case castle_occupy_with_7_50:
            return words.say({{"time", words.word("time")}, {"alliance", words.lord("", "allianceName", "sourceKid")}});
        case atlantis_war_boss_will_end:
            // Two bosses have sentences of their own. Any other bossType falls through to the
            // message as it came.
            if (words.number("bossType") == gBossType::atlantisWarWlyn) return i18n("atlantiswar_text_0187");
            if (words.number("bossType") == gBossType::atlantisWarSd) return i18n("atlantiswar_text_0188");
            return words.sayAsItCame();
        case atlantis_war_own_fort_cmd_post:
            return atlantisFort(words);
        default:
            // An empty text is shown as "NA", so the notice doesn't become a blank line.
            return words.content().value("text", "").empty() ? "NA" : words.sayAsItCame();
    }
}

std::string chatDataParser::customNotice(const ServerWords& words, int64_t kingdomMsgType) {
    // Built once from the default keys for the cases that use nameAnd. Cases whose message keeps
    // the name, abbreviation or kingdom under other keys call words.lord themselves.
    const std::string name = words.lord();
    const auto nameAnd = [&](std::vector<TextParameter> more) {
        more.emplace_back("name", name);
        return words.say(more);
    };
    switch (kingdomMsgType) {
        case adjust_res: {
            // One resource fills two placeholders, resName and resNameOut. Without a resId both
            // read "not define".
            const std::string resource = words.has("resId") ? publicRead::getName(words.number("resId")) : "not define";
            return words.say({{"nickNameKing", words.word("nickNameKing")}, {"resName", resource}, {"resNameOut", resource}});
        }
        case new_officer:
            return words.say(
                {{"nickNameKing", words.word("nickNameKing")},
                 {"nickNameOther", words.word("nickNameOther")},
                 {"officialPos", words.has("officialPos") ? i18n(officeNameKey("kingdom", words.number("officialPos"))) : "not define"}});
        case world_treasure_box_end:
            // The time is offered to the class's own sentence and to the general one alike, since
            // treasureNotice passes the same values to either.
            return treasureNotice(words, "chest", "End", {{"time", clockOf(words.number("time"))}});
        case world_treasure_bowl_end:
            return treasureNotice(words, "bowl", "End", {{"time", clockOf(words.number("time"))}});
        case big_red_gift:
        case cash_red_gift: {
            const int64_t channel = words.number("channel");
            // Only channels 1 and 2 have names; any other number, including a missing one that
            // reads as 0, shows "unknown".
            return nameAnd({{"channel", channel == 1   ? i18n("common_text_069")
                                        : channel == 2 ? i18n("common_text_070")
                                                       : std::string("unknown")}});
        }
        case conquest_war_invade:
            // This value is spelled kingDomNum, but kingdomNum in the cases below. They are
            // different keys, and making them alike would leave a placeholder unfilled.
            return nameAnd({{"kingDomNum", words.word("kingDomNum")}});
        case radiance_war_gate:
            return nameAnd({{"kingdomNum", words.word("kingdomNum")}, {"x", words.word("x")}, {"y", words.word("y")}});
        case radiance_war_end_fail:
            // The name here is a kingdom's, not a player's. A number of 0 or less means that
            // nobody won the throne, and the text for a vacant one is used.
            return words.say({{"name", words.number("kingdomNum") > 0 ? words.word("kingdom") : i18n("chat_notice_vacantThrone")}});
        case flower_large_gift:
            // Sender and receiver have separate keys. A missing sndKID becomes 0, which is also
            // what getChatMailTitle passes for a player of the same kingdom.
            return words.say({{"nameSend", textParser::formatPlayerName(words.word("abbrSend"), words.word("nameSend"),
                                                                        numberOf(words.content()["sndKID"]).value_or(0))},
                              {"nameReceive", words.lord("abbrReceive", "nameReceive")},
                              {"num", words.word("num")}});
        case open_escort_buff_kingdom:
            return words.say({{"abbr", words.word("abbr")},
                              {"allianceName", words.word("allianceName")},
                              {"time", VeskDConverTimeStr(words.number("time"))}});
        case open_escort_buff_alliance:
            return words.say({{"time", VeskDConverTimeStr(words.number("time"))}});
        case open_group_buy_good:
            return words.say({{"name", words.has("itemId") ? publicRead::getName(words.number("itemId")) : ""},
                              {"itemNum", words.word("itemNum")},
                              {"num", words.word("num")},
                              {"gold", words.word("gold")}});
        case gSystemNoticeKingdomMsgTypeDef::monsterfiesta_refresh:
            return monsterFeast(words);
        case war_conquer_atk:
            return nameAnd({{"kingdomNum", words.word("kingdomNum")}});
        case war_conquer_def:
            // The kingdom number is made part of the defender's name, whereas the attacker's
            // notice above passes it as a separate value.
            return words.say({{"name", words.lord("abbr", "name", "kingdomNum")}});
        case auction_good_item_begin:
        case auction_good_item_will_end:
            return words.say({{"item", words.has("item") ? publicRead::getName(words.number("item")) : ""},
                              {"num", words.word("num")},
                              {"remainTime", words.word("remainTime")}});
        case monsterpalce_superaward_normal:
        case monsterpalce_superaward_elite:
            return nameAnd({});
        case pyramid_occupy_build:
            return pyramidOccupied(words);
        case pyramid_attack_build:
        case pyramid_occupy_all_build:
            return pyramidAttacked(words);
        case legendking_attack_build:
        case starking_attack_build:
            // The two wars share their values, and only the building's name depends on the message
            // type.
            return words.say({{"build", i18n(kingdomMsgType == starking_attack_build ? "kingstarbattle_text_64" : "common_text_4242")},
                              {"name", words.lord("abbr", "name", "kid")}});
        case marshal_online:
        case marshal_offline:
        case legendking_first_kill:
        case legendking_new_king:
        case legendking_will_end_early:
        case starking_first_kill:
        case starking_new_king:
        case starking_will_end_early:
            return words.say({{"name", words.lord("abbr", "name", "kid")}});
        case hegemon_attack_build:
        case hegemon_first_kill:
        case hegemon_new_king:
        case hegemon_will_end_early:
            return words.say(
                {{"build", hegemonRead::getNameBySubMaptype(words.number("subMapType"))}, {"name", words.lord("abbr", "name", "kid")}});
        case hegemon_build_will_begin: {
            // Two lookups can fail: the activity may have no building, or the building no name.
            // Both end as "NA".
            const auto build = hegemonRead::getBuildIdByActivityID(words.number("activityID"));
            const std::string buildName = build ? hegemonRead::getName(*build) : std::string();
            return words.say({{"build", buildName.empty() ? "NA" : buildName}});
        }
        case remains_war_occupation: {
            const int64_t team = words.number("teamId");
            // A teamId of 0 never counts as the player's own, even if getOwnTeamID also gives 0.
            // With 7 on both sides, remains_text_104 is used.
            const bool isOwn = team && team == VeskDGetCtrl<allianceMgr>().getOwnTeamID();
            // A notice without a camp is treated as camp 1.
            return i18n(isOwn ? "remains_text_104" : "remains_text_305",
                        {{"teamName", remainsWarRead::getCampName(words.has("camp") ? words.number("camp") : 1)}});
        }
        case nafu_luky_number:
            // This and the next two cases use fixed keys, so the text sent with the message is
            // ignored.
            return i18n("godGift_text_13",
                        {{"lord", words.word("name")}, {"num", words.word("luckyNumber")}, {"coin", words.number("luckyGold")}});
        case nafu_gold_pool_reach:
            return i18n("godGift_text_26", {{"var", words.number("gold")}});
        case yul_migrate_spec_invited_player_move_in:
            return i18n("announcement_acrossMove_text05", {{"var1", words.word("nickname")}});
        case parliament_king_publish_policy:
        case parliament_king_publish_decree:
        case parliament_trick_fail:
        case parliament_king_recall_official:
        case parliament_king_monitor:
        case parliament_king_allocate:
        case parliament_tax_from_kingdom:
        case parliament_tax_to_kingdom:
            // These types are listed so that they give empty words; without their cases, the
            // default would say them as they came.
            return {};
        case nebula_war_finish_occupy_build:
            return nebulaOccupied(words, "nebula_war_text_0181");
        case nebula_war_occupy_palace:
            return nebulaOccupied(words, "nebula_war_text_0182");
        default:
            return words.sayAsItCame();
    }
}

// The time is a bare hour, so "18" is shown as "18:00" in a second sentence. Without a time, the
// notice stands alone.
std::string chatDataParser::monsterFeast(const ServerWords& words) {
    const std::string notice = words.say();
    return words.has("time") ? notice + i18n("master_text_04", {{"hours", words.word("time") + ":00"}}) : notice;
}
