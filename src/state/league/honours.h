#pragma once
#include "state/kingdom/periods.h"
#include "state/league/pinnacle.h"

// The hall of honour: what remains of a pinnacle season.

/// By the season's number: what was written there, once by each, and the praise that players gave.
struct SeasonHonours {
    static constexpr std::string_view name = "seasonHonours";
    std::map<int64_t, std::string> legions;  // by id
    std::map<Uid, std::string> stars;
    std::map<Uid, int64_t> praise;
    KEPT(legions, stars, praise)
};
struct PraiseGiven {
    static constexpr std::string_view name = "praiseGiven";
    Renewed<std::set<std::pair<int64_t, Uid>>, Period::Day> today;  // in which season, whom
    KEPT(today)
};

/// So many pinnacle seasons are over.
int seasonsInHall(const Realm& realm);
/// The legions of a gGloryRankTypeDef other than the stars'. None for a season that isn't over.
std::vector<GloryLegion> gloryOf(const Realm& realm, int type, int season);
std::vector<GloryPlayer> starsOf(const Realm& realm, int season);
/// Who belonged to it when the season ended, the strongest first.
std::vector<PlayerCard> gloryMembersOf(const Realm& realm, int64_t legion, int season);

ErrCode praiseStar(Realm& realm, Uid lord, Uid star, int season);
ErrCode declareForLegion(Realm& realm, Uid lord, int64_t legion, int season, const std::string& text);
ErrCode declareAsStar(Realm& realm, Uid lord, int season, const std::string& text);
/// Most of the simulated captains and stars write something as soon as the season is over.
void letVictorsSpeak(Realm& realm, int season);
