/*
 * Works out who is honoured for a finished pinnacle season, and takes the praise and the words
 * that are written about it. The rankings are made anew at each call from the PinnacleSeason
 * record, which is only read here; what is added later goes to SeasonHonours under the season's
 * number, while PraiseGiven keeps whom a player has praised today. finalOrder sorts the finalists
 * and whoShone picks the stars from them, so the list of stars, the praise and the stars'
 * declarations agree on who is one. Which seasons count as finished is decided by seasonsInHall.
 */
#include "state/league/honours.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "state/alliance/rules/settings.h"
#include "state/chat/rules/smallTalk.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/league/league.h"
#include "state/league/leagueErrors.h"

namespace {
// Seasons count from 1, so while the hall is empty and seasonsInHall is 0, no number passes.
bool isOver(const Realm& realm, int season) { return season >= 1 && season <= seasonsInHall(realm); }

const PinnacleSeason::Portrait& portraitIn(const PinnacleSeason& season, int64_t legion) { return valueIn(season.portraits, legion); }

/// The champion first; of those who lost in one round the stronger one.
std::vector<int64_t> finalOrder(const PinnacleSeason& season) {
    std::vector<int64_t> order = season.finalists;
    // The power is negated because the sort is ascending: at equal places 900 becomes -900 and
    // comes before -700. Full ties keep the order of the finalists.
    std::ranges::stable_sort(order, {},
                             [&](int64_t id) { return std::pair(pinnaclePlaceOf(season, id), -portraitIn(season, id).power()); });
    return order;
}

using MemberPower = std::pair<Uid, int64_t>;
std::vector<MemberPower> strongestFirst(const PinnacleSeason::Portrait& legion) {
    std::vector<MemberPower> members(legion.members.begin(), legion.members.end());
    // Members of equal power keep the portrait's order, so the first one, who becomes a star, is
    // the same at every call.
    std::ranges::stable_sort(members, std::greater{}, &MemberPower::second);
    return members;
}

// A player with the legion he fought for and his power at that time, both from the season's
// portrait. Where he belongs today plays no part.
struct Star {
    Uid uid = 0;
    int64_t legion = 0, power = 0;
};
/// The best of each legion in the bracket, and every player who belongs to one.
std::vector<Star> whoShone(const Realm& realm, int season) {
    std::vector<Star> stars;
    // Through this isStar, and with it praise and declarations of stars, also refuses a season
    // that isn't over.
    if (!isOver(realm, season)) return stars;
    const PinnacleSeason& past = realm.read<PinnacleSeason>(season);
    for (const int64_t id : finalOrder(past)) {
        bool hasBest = false;
        // The exchange lets the first member in whoever he is; after him only those with an
        // account pass. If of the powers 90, 80 and 70 only the last has an account, 90 and 70 are
        // stars.
        for (const auto& [member, power] : strongestFirst(portraitIn(past, id)))
            if (!std::exchange(hasBest, true) || realm.hasAccount(member)) stars.push_back({member, id, power});
    }
    return stars;
}
bool isStar(const Realm& realm, Uid lord, int season) {
    const auto stars = whoShone(realm, season);
    return std::ranges::count(stars, lord, &Star::uid) != 0;
}

GloryLegion gloryLegion(const Realm& realm, int64_t id, int season) {
    const PinnacleSeason& past = realm.read<PinnacleSeason>(season);
    const PinnacleSeason::Portrait& portrait = portraitIn(past, id);
    GloryLegion legion;
    legion.legionId = id;
    legion.legionIndex = placeOfLegion(id);
    legion.legionName = portrait.title;
    legion.aid = allianceOfLegion(id);
    legion.abbr = portrait.abbr;
    legion.kid = portrait.kid;
    legion.flag = portrait.flag;
    legion.kingname = portrait.king;
    legion.power = portrait.power();
    // Places count from 1. 0 means not in the list, as the pinnacleRank of an entrant that missed
    // the bracket.
    const auto placeIn = [&](const std::vector<int64_t>& order) {
        const auto found = std::ranges::find(order, id);
        return found == order.end() ? 0 : int(found - order.begin()) + 1;
    };
    legion.joinRank = placeIn(past.entrants);
    legion.pinnacleRank = placeIn(finalOrder(past));
    legion.editNum = int(realm.read<SeasonHonours>(season).legions.count(id));
    constexpr size_t best = 3;
    for (const PlayerCard& card : gloryMembersOf(realm, id, season)) {
        if (legion.top3Member.size() == best) break;
        legion.top3Member.push_back({card, int(legion.top3Member.size()) + 1});
    }
    return legion;
}

std::vector<int64_t> glorious(const Realm& realm, int type, int season) {
    constexpr size_t rows = 10, strongest = 4;
    const PinnacleSeason& past = realm.read<PinnacleSeason>(season);
    std::vector<int64_t> order = finalOrder(past);
    // Without the min a short list would be filled up with legions of id 0.
    const auto best = [](std::vector<int64_t> legions, size_t most) {
        legions.resize(std::min(legions.size(), most));
        return legions;
    };
    switch (type) {
        case gGloryRankTypeDef::ADVANCE_16_LEGION:
            return order;
        case gGloryRankTypeDef::POWER_TOP_4_LEGION: {
            std::vector<int64_t> entrants = past.entrants;
            // All entrants compete here by the power in their portraits, so one that missed the
            // bracket can still be listed.
            std::ranges::stable_sort(entrants, std::greater{}, [&](int64_t id) { return portraitIn(past, id).power(); });
            return best(std::move(entrants), strongest);
        }
        case gGloryRankTypeDef::DARK_HORSE_RANK: {
            // Who came further than the regular season promised.
            std::map<int64_t, int> gained;
            // The index among the entrants less the one in the final order: twelfth before and
            // fourth at the end gives 11 - 3 = 8. It is kept by id because the order itself is
            // shortened and sorted next.
            for (size_t place = 0; place < order.size(); ++place)
                gained[order[place]] = int(std::ranges::find(past.entrants, order[place]) - past.entrants.begin()) - int(place);
            std::erase_if(order, [&](int64_t id) { return gained[id] <= 0; });
            std::ranges::stable_sort(order, std::greater{}, [&](int64_t id) { return gained[id]; });
            return best(std::move(order), rows);
        }
        case gGloryRankTypeDef::NEWBIE_LEGION: {
            // In season 1 every entrant is new. Those outside the bracket all get the index
            // order.size() in the sort below, so they tie and stay in the order of the entrants.
            std::vector<int64_t> newcomers = past.entrants;
            for (int earlier = 1; earlier < season; ++earlier)
                std::erase_if(newcomers,
                              [&](int64_t id) { return std::ranges::count(realm.read<PinnacleSeason>(earlier).entrants, id) != 0; });
            // Who came furthest first, then those who never reached the bracket.
            std::ranges::stable_sort(newcomers, {}, [&](int64_t id) { return std::ranges::find(order, id) - order.begin(); });
            return best(std::move(newcomers), rows);
        }
        default:
            return {};
    }
}

// An empty text must not be stored: the callers see from the mere entry that something was
// declared, and would refuse a real one later.
ErrCode checkDeclaration(const std::string& text) { return text.empty() ? gErrDef::Err_ILLEGAL_PARAMS : checkAllianceText(text); }

const Habit praisingAllies("praiseStar", {.who = Circle::Allies, .every = 20min}, [](Realm& realm, Uid lord) {
    const int season = seasonsInHall(realm);
    std::vector<Star> stars = whoShone(realm, season);
    std::erase_if(stars, [&](const Star& star) { return allianceOfLegion(star.legion) != allianceIdOf(realm, lord); });
    // The answer is dropped. If the dice pick the lord himself or one he has praised today,
    // praiseStar refuses and this turn passes without praise.
    if (!stars.empty()) praiseStar(realm, lord, realm.dice().pick(stars).uid, season);
});
}  // namespace

int seasonsInHall(const Realm& realm) {
    // A season enters the hall with the NOT_OPEN step, not with FINISH: if the current number is 3
    // and the track is in another state, two are over.
    return pinnacleSeasonNo(realm) - (leagueState(realm, LeagueTrack::Pinnacle) == gPinnacleSeasonState::NOT_OPEN ? 0 : 1);
}

std::vector<PlayerCard> gloryMembersOf(const Realm& realm, int64_t legion, int season) {
    std::vector<PlayerCard> members;
    for (const auto& [member, power] : strongestFirst(portraitIn(realm.read<PinnacleSeason>(season), legion))) {
        members.push_back(cardOf(realm, member));  // by the name and the picture by which he is known now
        // The power comes from the portrait, whatever cardOf put there, so that the numbers agree
        // with the order of the list.
        members.back().totalFc = power;
    }
    return members;
}

std::vector<GloryLegion> gloryOf(const Realm& realm, int type, int season) {
    std::vector<GloryLegion> legions;
    // Asked first because glorious reads the season's record without checking.
    if (isOver(realm, season))
        for (const int64_t id : glorious(realm, type, season)) legions.push_back(gloryLegion(realm, id, season));
    return legions;
}

std::vector<GloryPlayer> starsOf(const Realm& realm, int season) {
    std::vector<GloryPlayer> stars;
    const SeasonHonours& honours = realm.read<SeasonHonours>(season);
    for (const auto& [uid, legion, power] : whoShone(realm, season)) {
        const PinnacleSeason::Portrait& portrait = portraitIn(realm.read<PinnacleSeason>(season), legion);
        const PlayerCard card = cardOf(realm, uid);
        // Dice of his own for each star, seeded by player and season, so his number is the same
        // whenever the list is opened and doesn't depend on the other stars.
        Dice dice(realm.seed(), "praise", uid, season);
        // A star without an account starts with the rolled praise, and what players gave is added:
        // 300 rolled and 2 given show 302. The rolled part isn't stored.
        stars.push_back({.uid = uid,
                         .nickName = card.nickName,
                         .abbr = portrait.abbr,
                         .kid = portrait.kid,
                         .legionName = portrait.title,
                         .legionId = legion,
                         .totalFc = power,
                         .iconID = card.iconID,
                         .avatar = card.avatar,
                         .praiseNum = (realm.hasAccount(uid) ? 0 : dice.roll(20, 900)) + valueIn(honours.praise, uid),
                         .seasonNum = season,
                         .editNum = int(honours.stars.count(uid))});
    }
    return stars;
}

ErrCode praiseStar(Realm& realm, Uid lord, Uid star, int season) {
    if (lord == star || !isStar(realm, star, season)) return gErrDef::Err_ILLEGAL_PARAMS;
    // The key is season and star together, so someone who shone in two seasons can be praised for
    // both on one day.
    if (realm.read<PraiseGiven>(lord).today.at(realm.now()).contains({season, star})) return leagueErrors::praised;
    realm.of<PraiseGiven>(lord).today.change(realm.now()).insert({season, star});
    ++realm.of<SeasonHonours>(season).praise[star];
    return gErrDef::Err_None;
}

ErrCode declareForLegion(Realm& realm, Uid lord, int64_t legion, int season, const std::string& text) {
    const PinnacleSeason& past = realm.read<PinnacleSeason>(season);
    // Having entered is enough; the legion needn't have reached the bracket.
    if (!isOver(realm, season) || !std::ranges::count(past.entrants, legion)) return gErrDef::Err_ILLEGAL_PARAMS;
    // The rights are those of today, so one who became captain after the season may write for it.
    if (legionRightsOf(realm, lord, legion) < gLegionRights::CAPTAIN) return gErrDef::ERR_NO_PERMISSION;
    if (realm.read<SeasonHonours>(season).legions.contains(legion)) return leagueErrors::declared;
    if (const ErrCode err = checkDeclaration(text)) return err;
    realm.of<SeasonHonours>(season).legions[legion] = text;
    return gErrDef::Err_None;
}

ErrCode declareAsStar(Realm& realm, Uid lord, int season, const std::string& text) {
    if (!isStar(realm, lord, season)) return gErrDef::ERR_NO_PERMISSION;
    if (realm.read<SeasonHonours>(season).stars.contains(lord)) return leagueErrors::declared;
    if (const ErrCode err = checkDeclaration(text)) return err;
    realm.of<SeasonHonours>(season).stars[lord] = text;
    return gErrDef::Err_None;
}

void letVictorsSpeak(Realm& realm, int season) {
    // Both loops draw from this one sequence, so another order or an additional roll changes who
    // speaks and with which words.
    Dice dice(realm.seed(), "victorsSpeak", season);
    const auto words = [&](std::string_view where, Uid lord) { return dice.pick(smallTalk(where))->in(languageOf(realm, lord)); };
    // The roll comes last, so nobody with an account uses one up. 2, 3 and 4 mean yes, three out
    // of four.
    const auto speaks = [&](Uid lord) { return lord && !realm.hasAccount(lord) && dice.roll(1, 4) > 1; };
    const std::vector<int64_t> legions = realm.read<PinnacleSeason>(season).entrants;
    for (const int64_t id : legions)
        if (const Uid captain = realm.read<LegionRecord>(id).captain; !isLedByPlayer(realm, id) && speaks(captain))
            declareForLegion(realm, captain, id, season, words("legionHonour", captain));
    // whoShone lists players without an account only as the best of their legion, so at most one
    // speaks for each finalist. This writes past declareAsStar and its checks.
    for (const Star& star : whoShone(realm, season))
        if (speaks(star.uid)) realm.of<SeasonHonours>(season).stars[star.uid] = words("starHonour", star.uid);
}
