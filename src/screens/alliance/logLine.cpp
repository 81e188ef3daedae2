/*
 * Turns one log entry into a sentence, a colour and an icon. logLineOf() chooses by the entry's
 * type and hands groups of similar types to a helper, which fills the placeholders of a text key;
 * most of them go through logSentence() for the common parameters. Notices are the exception:
 * their text is the content itself, and whether a hint about changing it follows depends on the
 * notice in force, the reader's rank and where the line is shown.
 */
#include "screens/alliance/logLine.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/mapDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceLog.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/strongholds/strongholds.h"
#include "state/descriptions/kingPacksRead.h"

namespace {
/// With the parameters that most sentences have: who, and where.
std::string logSentence(std::string_view key, const AllianceLog& entry, std::vector<TextParameter> more = {}) {
    // An entry without a position still fills x and y, with the coordinates of a default Tile.
    const Tile pos = entry.pos.value_or(Tile());
    more.insert(more.end(), {{"name", entry.user}, {"x", std::to_string(pos.x)}, {"y", std::to_string(pos.y)}});
    return i18n(key, more);
}

LogLine plunderLine(std::string_view once, std::string_view often, const AllianceLog& entry) {
    // The count decides the wording: a score of 1 takes `once`, a score of 3 takes `often` and
    // passes 3 as the count.
    return {logSentence(entry.score > 1 ? often : once, entry, {{"atk", formatPlayerName(entry.abbr, entry.atk)}, {"count", entry.score}}),
            LogLine::red, "icon_alliance_war"};
}

LogLine listingLine(std::string_view key, const AllianceLog& entry) {
    const bool isBlack = entry.bwtype == gAllianceBWListType::BLACK;
    return {logSentence(key, entry,
                        {{"point", entry.score},
                         {"alliance", formatPlayerName(entry.abbr, entry.aname)},
                         {"list", i18n(isBlack ? "common_text_1679" : "common_text_1680")}}),
            isBlack ? LogLine::red : LogLine::green, isBlack ? "icon_alliance_blacklist" : "icon_alliance_whitelist"};
}

// Text keys for the three cases that buildingLine() tells apart, and the colour they share.
struct BuildingWords {
    std::string_view withPoints, withoutPoints, ofResource;
    engine::Colour tone;
};

LogLine buildingLine(const BuildingWords& words, const AllianceLog& entry) {
    const std::string build = allianceDesRead::getBuildName(entry.bid);
    // No points at all is a different case from zero points: it selects the resource sentence and
    // its own icon. The test also has to come before `*entry.point` is read below.
    if (!entry.point) return {logSentence(words.ofResource, entry, {{"superRes", build}}), words.tone, "icon_alliance_mineral_enter"};
    const std::string_view icon = entry.bid == gAllianceBuilding::FLAG    ? "icon_alliance_territory_flag_03"
                                  : entry.bid == gAllianceBuilding::ALTAR ? "icon_alliance_beast_jtrk"
                                                                          : "icon_alliance_territory_build";
    // 50 points select `withPoints`, 0 points `withoutPoints`; both get the number as a parameter.
    return {logSentence(*entry.point > 0 ? words.withPoints : words.withoutPoints, entry, {{"build", build}, {"point", *entry.point}}),
            words.tone, icon};
}

LogLine siegeLine(std::string_view key, const AllianceLog& entry) {
    const bool isStronghold = entry.type == gMapObjTypeDef::stronghold;
    // The id is looked up among strongholds or among alliance buildings, depending on the type of
    // the map object.
    const std::string place = isStronghold ? strongholdName(entry.objId) : allianceDesRead::getBuildName(entry.objId);
    return {logSentence(key, entry,
                        {{"build", formatPlayerName(entry.defAbbr, place)},
                         {"alliance", formatPlayerName(entry.atkAbbr, entry.atkUser)},
                         {"type", i18n(entry.isAtkWin ? "common_text_291" : "common_text_290")}}),
            LogLine::red, "icon_alliance_territory_build"};
}

LogLine admissionLine(std::string_view key, const AllianceLog& entry) {
    // Doesn't use logSentence(), because these sentences name two people, cuser and uuser, and no
    // place.
    return {i18n(key, {{"cuser", entry.cuser}, {"uuser", entry.uuser}}), LogLine::green, "icon_alliance_join"};
}

LogLine giftLine(const AllianceLog& entry) {
    return {i18n("common_text_2724", {{"aalliance", entry.aAbbr},
                                      {"alord", entry.aName},
                                      {"balliance", entry.bAbbr},
                                      {"blord", entry.bName},
                                      {"giftName", i18n(kingPacksRead::getItem(entry.type).name)}}),
            LogLine::green, "icon_mail_adjunct"};
}

/// Whether this notice, or none, is the one that holds, and he may change it.
bool canChangeNotice(std::string_view notice) {
    // An older notice in the log differs from the current one and so can't be changed from there.
    // An empty string matches when no notice is set.
    return notice == VeskDGetCtrl<allianceMgr>().getNotice() && allianceDesRead::checkRank(gAllianceRank::R4);
}

/// Below the one that holds stands how to change it, where a tap does so.
std::string noticeText(const std::string& notice, bool isAboveMenu) {
    const std::string text = notice.empty() ? i18n("common_text_194") : notice;
    // Above the menu the hint appears only if asksForNotice(), because otherwise a tap there opens
    // the log. In the log itself it appears under the notice that is in force, for those who may
    // change it.
    if (isAboveMenu ? !asksForNotice() : !canChangeNotice(notice)) return text;
    return text + "\n" + i18n(notice.empty() ? "alliance_text_writeNotice" : "alliance_text_changeNotice");
}

LogLine beastLine(std::string_view key, const AllianceLog& entry) {
    return {logSentence(key, entry, {{"petname", alliancePetRead::getName(entry.beastType)}, {"Lvl", entry.beastLv}}), LogLine::green,
            "icon_alliance_beast_jtrk"};
}
}  // namespace

bool asksForNotice() {
    const auto& log = VeskDGetCtrl<allianceLog>().getLogList();
    // The size tests come first, so that `log[0]` and `data[0]` are read only when they exist. One
    // day with a single notice counts as nothing else to read; a second entry of whatever type
    // ends that.
    const bool isAlone = log.empty() || (log.size() == 1 && log[0].data.size() == 1 && log[0].data[0]->tp == gALogType::NOTICE);
    // Passing an empty notice asks two things at once: that none is set now, and that the rank
    // suffices.
    return isAlone && canChangeNotice("");
}

LogLine logLineOf(const AllianceLog& entry, bool isAboveMenu) {
    using namespace gALogType;
    switch (entry.tp) {
        case JOIN_ALLIANCE:
            return {logSentence("common_text_196", entry), LogLine::green, "icon_alliance_join"};
        case QUIT_ALLIANCE:
            // An empty cuser means that the member left by himself; otherwise the sentence names
            // who expelled him.
            return {logSentence(entry.cuser.empty() ? "common_text_197" : "alliance_society_expelledBy", entry, {{"cuser", entry.cuser}}),
                    LogLine::green, "icon_alliance_leave"};
        case CITY_PLUNDER:
            return plunderLine("common_text_198", "alliance_text_plunders", entry);
        case RES_POINT_PLUNDER:
            return plunderLine("common_text_199", "alliance_text_attacksOnField", entry);
        case TECHNOLOGY_REACH:
            return {logSentence("common_text_200", entry, {{"science", allianceDesRead::getScienceName(entry.tech)}}), LogLine::blue,
                    "icon_alliance_research"};
        case ROME_ACTIVITY:
            return {logSentence("common_text_1513", entry, {{"npc", i18n("common_text_1222")}}), LogLine::red, "icon_alliance_roman"};
        case ADD_ALLIANCE_BWLIST:
            return listingLine("common_text_1688", entry);
        case DEL_ALLIANE_BWLIST:
            return listingLine("common_text_1689", entry);
        case NOTICE:
            return {noticeText(entry.content, isAboveMenu), LogLine::green, "icon_alliance_notice"};
        case AGREE_APPLY_JOIN_ALLIANCE:
            return admissionLine("common_text_2049", entry);
        case AGREE_INVITE_JOIN_ALLIANCE:
            return admissionLine("common_text_2050", entry);
        case SET_BUILDING:
            return buildingLine({"alliance_text_13", "alliance_text_17", "common_text_2229", LogLine::green}, entry);
        case DEMOLISH_BUILDING:
            // Without a user there is nobody to name, so these words tell of a building that burnt
            // down.
            if (entry.user.empty())
                return buildingLine({"alliance_text_burntWithLand", "alliance_text_burntDown", {}, LogLine::red}, entry);
            return buildingLine({"alliance_text_14", "alliance_text_18", "common_text_2230", LogLine::red}, entry);
        case RECYCLING_BUILDING:
            // Both point cases share one key, so the sentence is the same with and without points.
            return buildingLine({"alliance_text_15", "alliance_text_15", "common_text_2231", LogLine::blue}, entry);
        case MODIFY_PERMISSION:
            return {i18n("common_text_2374"), LogLine::blue, "btn_allance_power"};
        case ALLIANCE_BUILD_BE_ATTACKED:
            return siegeLine("common_text_3107", entry);
        case ALLIANCE_BUILD_BE_MASSED:
            return siegeLine("common_text_3108", entry);
        case ALLIANCE_PLAYER_GIFT:
            return giftLine(entry);
        case ALLIANCE_BEAST_CALL:
            return beastLine("alliance_beast_text_24", entry);
        case ALLIANCE_TRIAL_BEAST:
            return beastLine("alliance_beast_text_25", entry);
        case ALLIANCE_KILL_BEAST:
            return beastLine("alliance_beast_text_26", entry);
        // A type not handled above still gets a general line, so the caller receives text and an
        // icon for it too.
        default:
            return {i18n("common_text_1437", {{"des", i18n("common_text_259")}}), LogLine::green, "icon_item_common"};
    }
}
