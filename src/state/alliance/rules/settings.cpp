#include "state/alliance/rules/settings.h"

#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/wholeDefine.h"
#include "base/records/chat.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "base/text/util_utf8.h"
#include "engine/text/unicode.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceSetting.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/chronicle.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/price.h"
#include "state/alliance/rules/standing.h"
#include "state/chat/rules/happenings.h"
#include "state/city/cityltCtrl.h"
#include "state/constantRead.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/population.h"
#include "state/realm/existing.h"

namespace {
bool hasLength(std::string_view text, LengthLimit limit) {
    const auto letters = int(SubStringGetTotalIndex(text));
    return letters >= limit.min && letters <= limit.max;
}

bool isPlainLetterOrDigit(char32_t letter) { return serviceFunctions::isEnAlphabet(letter) || (letter >= '0' && letter <= '9'); }

/// Letters and digits of any script; no punctuation, picture or invisible mark.
bool isLetterOrDigit(char32_t letter) {
    constexpr std::pair<char32_t, char32_t> scripts[] = {{0xc0, 0xd6},     {0xd8, 0xf6},     {0xf8, 0x24f},   {0x391, 0x52f},
                                                         {0x620, 0x669},   {0x66e, 0x6d3},   {0xe01, 0xe59},  {0x1e00, 0x1eff},
                                                         {0x3041, 0x30ff}, {0x4e00, 0x9fff}, {0xac00, 0xd7a3}};
    return isPlainLetterOrDigit(letter) ||
           std::ranges::any_of(scripts, [&](const auto& script) { return letter >= script.first && letter <= script.second; });
}

struct NameRule {
    LengthLimit length;
    bool (*allows)(char32_t letter);
    ErrCode shielded, taken;
    std::string AllianceRecord::*old;
};

ErrCode checkByRule(const Realm& realm, std::string_view text, int64_t by, const NameRule& rule) {
    if (!VeskDIsUtf8String(text)) return gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER;
    if (!hasLength(text, rule.length)) return gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS;
    if (!serviceFunctions::isMatchPerfectly(text, rule.allows) || text.starts_with(' ') || text.ends_with(' '))
        return gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER;
    if (shieldedWordsltCtrl::hasShieldedWord(text)) return rule.shielded;
    const AllianceRecord* holder = allianceNamed(realm, text);
    const bool isOwnAnew = holder && holder->aid == by && holder->*rule.old != text;  // with other capitals
    return holder && !isOwnAnew ? rule.taken : gErrDef::Err_None;
}

bool isOfTitle(int64_t flag) { return flag >= allianceDesRead::bestAllianceFlag; }
int64_t titleEnd(const AllianceStanding& standing, int64_t flag) {
    return flag == allianceDesRead::bestAllianceFlag ? standing.bestUntil : standing.mobiBestUntil;
}

void fly(Realm& realm, int64_t aid, int64_t flag);
const Event titleEnds("allianceTitleEnds", [](Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    if (!alliance || !isOfTitle(alliance->flag)) return;
    const AllianceStanding& standing = realm.read<AllianceStanding>(aid);
    const bool isHeldAgain = realm.now() < titleEnd(standing, alliance->flag);
    fly(realm, aid, isHeldAgain ? alliance->flag : standing.ownFlag);
});
void fly(Realm& realm, int64_t aid, int64_t flag) {
    constexpr int64_t untilWonAgain = 1;  // the next mobilization is decided as this title ends
    AllianceRecord& alliance = changeAlliance(realm, aid);
    AllianceStanding& standing = realm.of<AllianceStanding>(aid);
    if (!isOfTitle(alliance.flag)) standing.ownFlag = alliance.flag;
    if (isOfTitle(flag)) titleEnds.at(realm, titleEnd(standing, flag) + untilWonAgain, aid);
    alliance.flag = flag;
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS{});
}
/// Earlier releases let it fly for ever, and forgot the alliance's own: its first one follows.
const AtLogin limitFlags("titlesFlags", [](Realm& realm) {
    for (const int64_t aid : alliancesOf(realm, kingdomOf(realm, realm.uid()))) {
        const int64_t flag = existing(findAlliance(realm, aid)).flag;
        if (!isOfTitle(flag) || titleEnds.when(realm, aid)) continue;
        if (const AllianceRecord* first = populationOf(realm).alliance(aid)) realm.of<AllianceStanding>(aid).ownFlag = first->flag;
        fly(realm, aid, flag);
    }
});

AllianceRecord& changeAllianceOf(Realm& realm, Uid lord) { return changeAlliance(realm, allianceIdOf(realm, lord)); }

ErrCode announceSetting(Realm& realm, Uid lord, AllianceSetting setting) {
    postToAlliance(realm, allianceIdOf(realm, lord), MESSAGE_ALLIACNE_SETTINGS_SUCCESS{setting});
    return gErrDef::Err_None;
}
ErrCode announceName(Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    const AllianceRecord& alliance = *findAlliance(realm, aid);
    const std::string name = formatPlayerName(alliance.abbr, alliance.fullName);
    realm.postTo(lord, MESSAGE_MAINSCEN_MESSAGEINFO{i18n("alliance_society_renamed", {{"name", name}})});
    tellOfNewName(realm, aid);
    return announceSetting(realm, lord, AllianceSetting::Name);
}
}  // namespace

ErrCode checkAllianceName(const Realm& realm, std::string_view name, int64_t by) {
    return checkByRule(realm, name, by,
                       {gConstValue::ALLIANCE_NAME_LENGTH, [](char32_t letter) { return letter == ' ' || isLetterOrDigit(letter); },
                        gErrDef::Err_ALLIANCE_NAME_ILLEGAL, gErrDef::Err_ALLIANCE_NAME_HAVE, &AllianceRecord::fullName});
}

ErrCode checkAllianceAbbr(const Realm& realm, std::string_view abbr, int64_t by) {
    return checkByRule(realm, abbr, by,
                       {gConstValue::ALLIANCE_ABBR_LENGTH, isLetterOrDigit, gErrDef::Err_ALLIANCE_ABBR_ILLEGAL,
                        gErrDef::Err_ALLIANE_ABBR_HAVE, &AllianceRecord::abbr});
}

ErrCode refusalOfName(const Realm& realm, std::string_view name, int64_t by) {
    const ErrCode err = checkAllianceName(realm, name, by);
    if (err == gErrDef::Err_ALLIANCE_CREATE_INPUT_LENS) return gErrDef::Err_ALLIANCE_NAME_LENGTH;
    return err == gErrDef::Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER ? gErrDef::Err_ALLIANCE_NAME_ILLEGAL : err;
}

ErrCode refusalOfAbbr(const Realm& realm, std::string_view abbr, int64_t by) {
    const ErrCode err = checkAllianceAbbr(realm, abbr, by);
    return !err || err == gErrDef::Err_ALLIANE_ABBR_HAVE ? err : gErrDef::Err_ALLIANCE_ABBR_ILLEGAL;
}

ErrCode checkAllianceText(std::string_view text) {
    if (text.empty()) return gErrDef::Err_None;
    if (!VeskDIsUtf8String(text) || shieldedWordsltCtrl::hasShieldedWord(text)) return allianceErrors::textIllegal;
    return hasLength(text, gConstValue::ALLIANCE_MANIFESTO_LENGTH) ? gErrDef::Err_None : allianceErrors::textLength;
}

bool isRankTitle(std::string_view title) {
    const auto allows = [](char32_t letter) {
        return letter == ' ' || isPlainLetterOrDigit(letter) || (letter >= 0x80 && letter <= 0x6ff);
    };
    return VeskDIsUtf8String(title) && hasLength(title, gConstValue::ALLIANCE_RANK_NAME_LENGTH) &&
           serviceFunctions::isMatchPerfectly(title, allows) && !shieldedWordsltCtrl::hasShieldedWord(title);
}

std::vector<int> allianceLanguages() {
    using namespace gLanguage;
    if (IsArClient()) return {ARAB, EN, FA, TR, FR, DE};
    return {EN, ARAB, int(KO), DE, FR, TR, ES, RU, IT, PT, ZH_CN, int(JA)};
}

std::vector<int64_t> flagsOfferedTo(const Realm& realm, int64_t aid) {
    std::vector<int64_t> flags;
    for (int64_t flag = 1; flag < allianceDesRead::bestAllianceFlag; ++flag) flags.push_back(flag);
    const AllianceStanding& standing = realm.read<AllianceStanding>(aid);
    if (realm.now() < standing.bestUntil) flags.push_back(allianceDesRead::bestAllianceFlag);
    if (realm.now() < standing.mobiBestUntil) flags.push_back(allianceDesRead::mobiBestAllianceFlag);
    return flags;
}

int64_t priceOfFlag(const Realm& realm, int64_t aid, int64_t flag) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    const bool isWayBack = alliance && isOfTitle(alliance->flag) && flag == realm.read<AllianceStanding>(aid).ownFlag;
    return isOfTitle(flag) || isWayBack ? 0 : gConstValue::ALLIANCE_MODIFY_FLAG_COST_GOLD;
}

ErrCode changeFlag(Realm& realm, Uid lord, int64_t flag) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_FLAG)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    if (!std::ranges::count(flagsOfferedTo(realm, aid), flag) || flag == existing(findAlliance(realm, aid)).flag)
        return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = takeAllianceFee(realm, lord, priceOfFlag(realm, aid, flag))) return err;
    fly(realm, aid, flag);
    return gErrDef::Err_None;
}

ErrCode changeNotice(Realm& realm, Uid lord, const std::string& text) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::EDIT_NOTICE)) return err;
    if (const ErrCode err = checkAllianceText(text)) return err;
    const bool isBlank = std::ranges::all_of(engine::toUtf32(text), engine::isBlank);
    writeAllianceLog(realm, allianceIdOf(realm, lord), {.tp = gALogType::NOTICE, .content = isBlank ? std::string() : text});
    return gErrDef::Err_None;
}

ErrCode changeName(Realm& realm, Uid lord, const std::string& name) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_NAME)) return err;
    if (const ErrCode err = refusalOfName(realm, name, allianceIdOf(realm, lord))) return err;
    if (const ErrCode err = takeAllianceFee(realm, lord, gConstValue::ALLIANCE_MODIFY_ALLIANCE_NAME_GOLD)) return err;
    changeAllianceOf(realm, lord).fullName = name;
    return announceName(realm, lord);
}

ErrCode changeAbbr(Realm& realm, Uid lord, const std::string& abbr) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_ABBR)) return err;
    if (const ErrCode err = refusalOfAbbr(realm, abbr, allianceIdOf(realm, lord))) return err;
    if (const ErrCode err = takeAllianceFee(realm, lord, gConstValue::ALLIANCE_MODIFY_ALLIANCE_ABBT_GOLD)) return err;
    changeAllianceOf(realm, lord).abbr = abbr;
    postToAlliance(realm, allianceIdOf(realm, lord), MESSAGE_LORDINFO_UPDATE_BASE{});
    postToAlliance(realm, allianceIdOf(realm, lord), MESSAGE_CHAT_HEARS_MORE{.isPrivateOnly = true});  // it stands over their talks
    return announceName(realm, lord);
}

ErrCode changeRankTitles(Realm& realm, Uid lord, const std::map<int, std::string>& titles) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_RANK_NAME)) return err;
    for (const auto& [rank, title] : titles) {
        if (rank < gAllianceRank::R1 || rank > gAllianceRank::OFFICIAL) return gErrDef::Err_ILLEGAL_PARAMS;
        if (!isRankTitle(title)) return allianceErrors::textIllegal;
    }
    for (const auto& [rank, title] : titles) realm.of<AllianceStanding>(allianceIdOf(realm, lord)).rankNames[rank] = title;
    return announceSetting(realm, lord, AllianceSetting::RankNames);
}

ErrCode changeLanguage(Realm& realm, Uid lord, int language) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_LANGUAGE)) return err;
    if (!std::ranges::count(allianceLanguages(), language)) return gErrDef::Err_ILLEGAL_PARAMS;
    changeAllianceOf(realm, lord).language = language;
    return announceSetting(realm, lord, AllianceSetting::Language);
}

ErrCode changeRecruitType(Realm& realm, Uid lord, std::string_view recruitType) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_RECRUIT)) return err;
    const bool isPrivate = recruitType == std::string_view(gARecruit::private_);
    if (!isPrivate && recruitType != std::string_view(gARecruit::public_)) return gErrDef::Err_ILLEGAL_PARAMS;
    changeAllianceOf(realm, lord).isPrivate = isPrivate;
    return announceSetting(realm, lord, AllianceSetting::Recruitment);
}

ErrCode changeJoinConditions(Realm& realm, Uid lord, int level, int64_t power) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_RECRUIT)) return err;
    const bool isLevel = level == 0 || cityltCtrl::level(BUILDID::CASTLE, level);
    if (!isLevel || power < 0 || power > allianceSetting::mostJoinPower) return gErrDef::Err_ILLEGAL_PARAMS;
    AllianceRecord& alliance = changeAllianceOf(realm, lord);
    alliance.joinLevel = level;
    alliance.joinPower = power;
    return announceSetting(realm, lord, AllianceSetting::Recruitment);
}

ErrCode changeManifesto(Realm& realm, Uid lord, const std::string& text) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::MODIFY_MANIFESTO)) return err;
    if (const ErrCode err = checkAllianceText(text)) return err;
    changeAllianceOf(realm, lord).manifesto = text;
    return announceSetting(realm, lord, AllianceSetting::Manifesto);
}

ErrCode changeTerritoryColor(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkPermission(realm, lord, gAPermission::ALLIANCE_TERRITORY_COLOR)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    const std::optional<int> old = realm.read<AllianceStanding>(aid).territoryColor;
    if (index < 1 || index > std::ssize(allianceDesRead::landcolor()) || index == old) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = takeAllianceFee(realm, lord, old ? constantRead::getConstValue("ALLIANCE_TERRITORY_COLOR_COST", 1000) : 0))
        return err;
    realm.of<AllianceStanding>(aid).territoryColor = index;
    return announceSetting(realm, lord, AllianceSetting::TerritoryColor);
}
