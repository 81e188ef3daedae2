#pragma once
#include "state/kingdom/alliances.h"

// What an alliance is called, and what its officers may set.

/// Err_ALLIANCE_CREATE_INPUT_LENS, ..._IIIEGAL_CHARACTER, or the name's or abbreviation's own code for a shielded word or a taken one.
/// The alliance `by` may write its own with other capitals; 0 is a new one.
ErrCode checkAllianceName(const Realm& realm, std::string_view name, int64_t by = 0);
ErrCode checkAllianceAbbr(const Realm& realm, std::string_view abbr, int64_t by = 0);
/// The same as the answer to a request, whose code has to say which of the two is meant.
ErrCode refusalOfName(const Realm& realm, std::string_view name, int64_t by = 0);
ErrCode refusalOfAbbr(const Realm& realm, std::string_view abbr, int64_t by = 0);
/// A slogan or a notice; either may be empty.
ErrCode checkAllianceText(std::string_view text);
bool isRankTitle(std::string_view title);

std::vector<int> allianceLanguages();  // of this edition
std::vector<int64_t> flagsOfferedTo(const Realm& realm, int64_t aid);
/// In gold. A title's flag is part of its reward, and so is the way back to the alliance's own, which flies again when the title ends.
int64_t priceOfFlag(const Realm& realm, int64_t aid, int64_t flag);

ErrCode changeFlag(Realm& realm, Uid lord, int64_t flag);
ErrCode changeNotice(Realm& realm, Uid lord, const std::string& text);
ErrCode changeName(Realm& realm, Uid lord, const std::string& name);
ErrCode changeAbbr(Realm& realm, Uid lord, const std::string& abbr);
ErrCode changeRankTitles(Realm& realm, Uid lord, const std::map<int, std::string>& titles);
ErrCode changeLanguage(Realm& realm, Uid lord, int language);
ErrCode changeRecruitType(Realm& realm, Uid lord, std::string_view recruitType);
ErrCode changeJoinConditions(Realm& realm, Uid lord, int level, int64_t power);
ErrCode changeManifesto(Realm& realm, Uid lord, const std::string& text);
ErrCode changeTerritoryColor(Realm& realm, Uid lord, int index);
