#include "base/constants/mailDef.h"
#include "base/constants/mapDef.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/richText.h"
#include "base/text/textRules.h"
#include "state/alliance/allianceDesRead.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/textParser.h"
#include "state/wars/endlessTrialsCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/chat/parser/chatTexts.h"

using engine::Value;

// What players share: reports, finds, results, places on the map.

// --- Reports

namespace {
/// The name of somebody in a report, or of what belongs to his alliance.
std::string nameIn(const Value& party, std::string_view building = {}) {
    const std::string name = building.empty() ? party["uinfo"].value("nickName", "") : std::string(building);
    return VeskCheckUtf8String(formatPlayerName(party["allianceInfo"].value("abbr", ""), name));
}
std::string getMapBuildName(const Value& object) {
    return mapObjUtil::getBuildName(object.value("mapType", 0), object.value("subMapType", 0), object.value("buildId", int64_t{0}));
}
bool getIsPlayerAttack(Uid player, const Value& battleInfo) { return battleInfo["attacker"].value("uid", Uid{0}) == player; }

std::string scouted(int64_t source, const Value& body) {
    using namespace gMailSource;
    const auto say = [](const std::string& name) { return i18n("common_text_933", {{"name", name}}); };
    switch (source) {
        case SCOUT_FORTRESS_SUCCESS:
            return say(i18n("common_text_2859"));
        case SCOUT_ALLIANCEBUILD_SUCCESS:
        case SCOUT_PYRAMIDBUILD_SUCCESS:
        case SCOUT_RADIANCE_BUILD_SUCCESS:
        case SCOUT_LEGENDLORD_SUCCESS: {
            const int64_t kingdom = body["uinfo"].value("kid", int64_t{0});
            return say((kingdom ? serviceFunctions::getKingdomFormatName(nameIn(body), kingdom) : nameIn(body)) + " " +
                       getMapBuildName(body["targetMapObj"]));
        }
        default:
            return say(nameIn(body));
    }
}

std::string attacked(int64_t source, const Value& body) {
    using namespace gMailSource;
    switch (source) {
        case ATTACK_ALLIANCEBUILD_SUCCESS:
        case ATTACK_ALLIANCEBUILD_FAILED:
            return nameIn(body["playerInfo2"], allianceDesRead::getBuildName(body.value("subMapType", int64_t{0})));
        case ATTACK_PYRAMIDBUILD_SUCCESS:
        case ATTACK_PYRAMIDBUILD_FAILED:
            return getMapBuildName(body);
        case ATTACK_LEGENDLORD_SUCCESS:
        case ATTACK_LEGENDLORD_FAILED:
        case ATTACK_RADIANCE_BUILD_SUCCESS:
        case ATTACK_RADIANCE_BUILD_FAILED:
            return nameIn(body["playerInfo2"], getMapBuildName(body));
        default:
            return nameIn(body["playerInfo2"]);
    }
}
}  // namespace

std::string chatDataParser::parseChatFightReport(const Value& report, Uid from) {
    static constexpr const char* untold = "I share a fight report.(to be open)";
    if (report.fields().empty()) return std::string(untold) + " error ";
    const int64_t kind = report.value("mailType", int64_t{0}), source = report.value("source", int64_t{0});
    if (kind != gMailType::BATTLE_REPORT && kind != gMailType::SCOUT_REPORT) return untold;
    const bool isBrief = !report["brief"].fields().empty();
    const Value& body = report[isBrief ? "brief" : "data"];
    if (gMailSetTypeFunc::checkIsScoutMailSource(source)) return scouted(source, body);
    if (!gMailSetTypeFunc::checkIsBattleMailSource(source)) return untold;

    constexpr int64_t attackerWon = 0, attackerLost = 1;  // anything else counts as a victory for both
    const bool isAttacker = isBrief ? body.value("isSelfInAttack", false) : getIsPlayerAttack(from, body["battleInfo"]);
    const bool isDefeat = body.value("result", int64_t{-1}) == (isAttacker ? attackerLost : attackerWon);
    return i18n(isAttacker ? "common_text_932" : "common_text_934",
                {{"name", isAttacker ? attacked(source, body) : nameIn(body["playerInfo1"])},
                 {"result", i18n(isDefeat ? "mail_text_14" : "mail_text_13")}});
}

// --- Finds and results

std::string chatDataParser::parsePyramidShare(const Value& dataItem) {
    constexpr int64_t top = 6;
    const Value& content = dataItem["content"];
    if (content.isNothing()) return {};
    const int64_t multiple = numberIn(content, "multiple"), floor = numberIn(content, "floor");
    return i18n(multiple <= 1  ? "common_text_1483"
                : floor == top ? "common_text_2612"
                               : "common_text_2610",
                {{"multiple", multiple}, {"item", itemDesRead::getName(numberIn(content, "item"))}, {"num", numberIn(content, "num")}});
}

std::string chatDataParser::parseEliminateGameShare(const Value& dataItem) {
    const Value& content = dataItem["content"];
    return content.isNothing() ? "" : i18n("common_text_2558", {{"step", numberIn(content, "totalUsedSteps")}});
}

std::string chatDataParser::parseRedPacket(const Value& dataItem) {
    const Value& content = dataItem["content"];
    return content.isNothing() ? "" : i18n("common_text_1788", {{"name", VeskCheckUtf8String(content["uinfo"].value("nickName", ""))}});
}

engine::Markup chatDataParser::parseDevilValleyShare(const Value& dataItem) {
    const Value& content = dataItem["content"];
    if (content.isNothing()) return {};
    const int challenge = int(numberIn(content, "challengeLv"));
    const std::string name = newTrialRead::getName(challenge);
    if (name.empty()) return i18n("common_text_1437", {{"des", ""}});
    return i18n_html("devilvalley_message_01", {{"name", name, {.colour = equipDesRead::getAttrColor(challenge)}}});
}

std::string chatDataParser::parseKingOfGlory(const Value& dataItem) {
    const Value &content = dataItem["content"], &reward = content["reward"];
    if (reward.items().empty()) return {};
    std::vector<std::string> names;  // they last as long as the text is being made
    std::vector<std::string> shown;
    for (const Value& each : reward.items()) {
        const std::string place = std::to_string(names.size() / 2 + 1);
        names.push_back("item" + place), names.push_back("num" + place);
        shown.push_back(itemDesRead::getName(each.value("id", ItemId{0})));
        shown.push_back(formatnumberthousands(each.value("count", int64_t{0})));
    }
    std::vector<TextParameter> named{{"value", numberIn(content, "power")}};
    for (size_t i = 0; i < names.size(); ++i) named.emplace_back(std::string_view(names[i]), shown[i]);
    return i18n("kingglory_text_02", named);
}

std::string chatDataParser::parsePartyShare(const Value& dataItem) {
    const Value& content = dataItem["content"];
    return content.isNothing() ? "" : i18n("feast_text_34", {{"feast", featureName("feast", numberIn(content, "partyLv"))}});
}

std::string chatDataParser::parseChristmasTreeShare(const Value& dataItem) {
    return dataItem["content"].isNothing() ? "" : i18n("christmas_tree_text_22");
}

// --- Places

namespace {
/// The key of a place's name, where the chat has words of its own for its kind.
std::string_view placeKey(int mapType, int subMapType) {
    using namespace gMapObjTypeDef;
    struct Named {
        int kind;
        std::string_view key;
    };
    static constexpr Named kinds[] = {{mapTypePlain, "position_share_03"},           {mapObjTypeEscort, "common_text_2465"},
                                      {mapObjTypeFortress, "common_text_2859"},      {mapObjTypeBattery, "common_text_840"},
                                      {mapObjTypeCastale, "common_text_839"},        {mapTypeFireTreasure, "activity_name_9001206"},
                                      {mapTypeWarTreasure, "activity_name_9001243"}, {mapTypeATBuilding, "activity_name_9001201"},
                                      {mapObjTypeCampsite, "position_share_05"},     {mapObjTypeRelics, "res_name_yiji"}};
    using namespace gWorldTypeServerDef;
    static constexpr Named buildings[] = {{subTypeAlliancePalace, "common_text_2902"},
                                          {subTypeAllianceAltar, "alliance_beast_text_31"},
                                          {subTypeAllianceFlag, "common_text_2903"},
                                          {subTypeAlliancePriPalace, "alliance_stronghold_text_009"}};
    static constexpr Named richFields[] = {{subMapTypeSuperResFood, "common_text_2127"},
                                           {subMapTypeSuperResWood, "common_text_2128"},
                                           {subMapTypeSuperResIron, "common_text_2129"},
                                           {subMapTypeSuperResMithril, "common_text_2130"},
                                           {subMapTypeSuperResCrystal, "alliance_build_name_05"}};
    static constexpr Named fields[] = {{subMapTypeResWood, "res_name_famuchang"},          {subMapTypeResFood, "res_name_nongtian"},
                                       {subMapTypeResGold, "res_name_jinkuang"},           {subMapTypeResIron, "res_name_tiekuangchang"},
                                       {subMapTypeResMithril, "res_name_miyinkuangchang"}, {subMapTypeResCrystal, "common_text_3969"}};
    const auto find = [](std::span<const Named> named, int kind) {
        const auto* found = findIn(named, kind, &Named::kind);
        return found ? found->key : std::string_view();
    };
    switch (mapType) {
        case mapObjTypeAllianceBuild:
            return find(buildings, subMapType);
        case mapObjTypeSuperResource:
            return find(richFields, subMapType);
        case mapObjTypeResource:
            return find(fields, subMapType);
        default:
            return find(kinds, mapType);
    }
}

/// The mountain that a portal leads to; the first for one that nobody knows.
int64_t mountainBehind(const Value& position) {
    for (const auto& portal : VeskDGetCtrl<endlessTrialsCtrl>().getProtalInfo())
        if (position["x"] == portal.x && position["y"] == portal.y) return portal.mountain;
    return 1;
}

std::string placeName(const Value& position) {
    using namespace gMapObjTypeDef;
    const auto number = [&](const char* field) { return numberIn(position, field); };
    const int mapType = int(number("mapType")), subMapType = int(number("subMapType"));
    if (!position["markType"].isNothing()) return featureName("mapMark", number("markType"));
    switch (mapType) {
        case mapObjTypePlayer:
            return i18n("devilvalley_text_45", {{"name", VeskCheckUtf8String(position.value("name", ""))}});
        case mapTypeEndlessTrialsPortal:
            return featureName("mountain", mountainBehind(position));
        case mapTypeMine:
            return allianceStrongholdMineRead::getMineName(subMapType);
        case stronghold:
            return mapObjUtil::getBuildName(mapType, 0, subMapType);
        case mapObjTypeLegendLord:
            if (worldMapDefine::isKingStarMapId(number("mapId"))) return i18n("kingstarbattle_text_64");
            break;
        case mapObjTypeAllianceBuild:
        case mapObjTypeSuperResource:
        case mapObjTypeResource: {
            const std::string_view key = placeKey(mapType, subMapType);
            return key.empty() ? std::string() : i18n(key);
        }
    }
    const std::string_view key = placeKey(mapType, subMapType);
    return key.empty() ? mapObjUtil::getBuildName(mapType, subMapType, number("mapId")) : i18n(key);
}
}  // namespace

std::string chatDataParser::playerchatRoomSharePosData(const Value& position) {
    return i18n("position_share_02", {{"var", placeName(position)}});
}
