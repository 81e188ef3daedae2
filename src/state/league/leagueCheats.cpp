/*
 * Commands with which a developer puts the league into a wanted situation. Those that move time
 * give bringLeagueTo a condition, and it takes every step on the way instead of leaving them out;
 * the others change the records of legions, seasons or the player directly. Several work on
 * playersLegion, which puts a player without a legion into one first, so even a command refused
 * afterwards can have changed his membership. Cheat::misused is the answer when the argument or
 * the situation doesn't fit.
 */
#include <algorithm>

#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"
#include "state/league/honours.h"
#include "state/league/league.h"
#include "state/league/playoffs.h"
#include "state/realm/existing.h"

namespace {
/// His own, or else the first of his alliance, which he joins.
int64_t playersLegion(Realm& realm) {
    // 0 without an alliance, which the callers that need a legion treat as misuse.
    const Uid player = realm.uid();
    const int64_t aid = allianceIdOf(realm, player);
    if (!aid) return 0;
    if (const int64_t own = legionOf(realm, player)) return own;
    // An alliance without legions gets one under its full name, so that there is a first place to
    // join.
    if (legionsOf(realm, aid).empty()) addLegion(realm, aid, existing(findAlliance(realm, aid)).fullName);
    const int64_t first = legionIdAt(aid, 1);
    LegionRecord& legion = realm.of<LegionRecord>(first);
    // A full legion gives up the last member in its order, so the limit still holds when the
    // player is added.
    if (legion.members.size() >= PYRAMID_LEGION_MAX_MEMBER) legion.members.erase(std::prev(legion.members.end()));
    legion.members.insert(player);
    // Only after the members have changed, so that the newcomer is included.
    sumUpLegion(realm, first);
    return first;
}

const Cheat leaguePhase("league", "[STATE]", "brings the league to its next phase, or to that state (regular 1 to 4, pinnacle 11 to 25)",
                        [](Realm& realm, std::optional<int> state) -> ErrCode {
                            const bool isThere = bringLeagueTo(realm, [=](const LeagueStep& step) {
                                const bool isPhase = step.track == LeagueTrack::Regular || step.track == LeagueTrack::Pinnacle;
                                // Without a state the next step of either track will do. With one
                                // the number alone is enough, as the states of the two tracks
                                // don't overlap.
                                return isPhase && (!state || step.state == *state);
                            });
                            return isThere ? Cheat::done : Cheat::misused;
                        });

const Cheat leagueBattle("leagueBattle", "prepare|run|end", "brings the league to that stage of the battle of the player's legion",
                         [](Realm& realm, std::string name) -> ErrCode {
                             // The numbers are those of BattleStage in its order; -1 stands for an
                             // unknown word.
                             const int stage = name == "prepare" ? 0 : name == "run" ? 1 : name == "end" ? 2 : -1;
                             // The time for which the legion is signed up. With 0 it has none, and
                             // there is no battle to go to.
                             const int number = realm.read<LegionRecord>(legionOf(realm, realm.uid())).number;
                             if (stage < 0 || !number) return Cheat::misused;
                             // If that stage has passed in this round, the search finds the one at
                             // the same time in a later round.
                             const bool isThere = bringLeagueTo(realm, [=](const LeagueStep& step) {
                                 return step.track == LeagueTrack::Battle && step.state == stage && step.number == number;
                             });
                             return isThere ? Cheat::done : Cheat::misused;
                         });

const Cheat legionSignUp("legionSignUp", "NUMBER", "signs the player's legion up for that time; 0 takes his alliance out of the round",
                         [](Realm& realm, int number) -> ErrCode {
                             const int64_t aid = allianceIdOf(realm, realm.uid());
                             // A time that doesn't exist is recognised by a beginning of 0. The
                             // number 0 itself is allowed, as it only withdraws.
                             if (!aid || number < 0 || (number && !matchHour(realm, number).begins)) return Cheat::misused;
                             // All legions of the alliance leave the round first, so that
                             // afterwards at most the player's own is signed up.
                             for (const int64_t id : legionsOf(realm, aid)) withdrawLegion(realm, id);
                             if (number) enlistLegion(realm, playersLegion(realm), number, realm.now());
                             return Cheat::done;
                         });

const Cheat legionCount("legions", "COUNT", "leaves the player's alliance so many of its legions", [](Realm& realm, int count) -> ErrCode {
    const int64_t aid = allianceIdOf(realm, realm.uid());
    if (!aid || count < 0) return Cheat::misused;
    // Goes by the place and not by how many there are: with the places 1, 2 and 3 a count of 2
    // drops the third, and 0 drops them all. Missing legions aren't added.
    for (const int64_t id : legionsOf(realm, aid))
        if (placeOfLegion(id) > count) realm.drop<LegionRecord>(id);
    tellOfLegions(realm, aid);
    return Cheat::done;
});

const Cheat legionRank("legionRank", "0|1|2", "makes the player a member of his legion, its captain, or the leader of his alliance",
                       [](Realm& realm, int rank) -> ErrCode {
                           const int64_t legion = playersLegion(realm);
                           if (!legion || rank < 0 || rank > 2) return Cheat::misused;
                           // A leader who asks for 0 or 1 steps down to R4, since he would
                           // otherwise still lead; other ranks stay as they are.
                           if (rank == 2) setRank(realm, realm.uid(), gAllianceRank::R5);
                           else if (membershipOf(realm, realm.uid()).rank == gAllianceRank::R5)
                               setRank(realm, realm.uid(), gAllianceRank::R4);
                           // For 0 and 2 the post becomes vacant, even if someone else held it.
                           realm.of<LegionRecord>(legion).captain = rank == 1 ? realm.uid() : 0;
                           tellOfLegions(realm, allianceOfLegion(legion));
                           return Cheat::done;
                       });

const Cheat legionQualifies("legionQualifies", "", "the player's legion is admitted to the next pinnacle season for which it signs up",
                            [](Realm& realm) -> ErrCode {
                                const int64_t legion = playersLegion(realm);
                                if (!legion) return Cheat::misused;
                                realm.of<LegionRecord>(legion).isQualified = true;
                                return Cheat::done;
                            });

const Cheat legionWins("legionWins", "yes|no", "decides the next battle of the player's legion",
                       [](Realm& realm, std::string answer) -> ErrCode {
                           const int64_t legion = playersLegion(realm);
                           if (!legion || (answer != "yes" && answer != "no")) return Cheat::misused;
                           // The sign is the decision: 1 wins, -1 loses.
                           realm.of<LegionRecord>(legion).verdict = answer == "yes" ? 1 : -1;
                           return Cheat::done;
                       });

const Cheat legionChampion("legionChampion", "", "the player's legion has won the last pinnacle season that is over, and wrote nothing yet",
                           [](Realm& realm) -> ErrCode {
                               const int64_t own = playersLegion(realm);
                               const int season = seasonsInHall(realm);
                               if (!own || season < 1) return Cheat::misused;
                               PinnacleSeason& past = realm.of<PinnacleSeason>(season);
                               // A copy, because the entry it comes from is itself changed below.
                               // The season must have a first match in round 5, whose first side
                               // counts as the champion.
                               const int64_t champion = past.results.at(5).at(1).begin()->second.legionId;
                               // Exchanges the two legions. If the player's wasn't in that season,
                               // it simply takes the champion's place and the champion disappears
                               // from it.
                               const auto trade = [&](int64_t& id) { id = id == champion ? own : id == own ? champion : id; };
                               // Entrants, finalists and results must all be changed alike, as the
                               // honours derive both ranks from them.
                               std::ranges::for_each(past.entrants, trade);
                               std::ranges::for_each(past.finalists, trade);
                               for (auto& [round, matches] : past.results)
                                   for (auto& [match, sides] : matches)
                                       for (auto& [side, entry] : sides) trade(entry.legionId);
                               // The rankings read title, members and power from the portrait,
                               // which a legion that didn't take part lacks. This one shows it as
                               // it is today.
                               past.portraits[own] = portraitOf(realm, own);
                               // declareForLegion accepts one text for each season, so the old one
                               // has to go before it can be tried again.
                               realm.of<SeasonHonours>(season).legions.erase(own);
                               return Cheat::done;
                           });

const Cheat points("leaguePoints", "REGULAR [PINNACLE]", "gives the player points for the league's shop",
                   [](Realm& realm, int64_t regular, std::optional<int64_t> pinnacle) -> ErrCode {
                       const int64_t peak = pinnacle.value_or(0);
                       // Both amounts are checked before anything is given, so a bad second one
                       // doesn't leave the first behind.
                       if (regular < 0 || peak < 0 || regular > Cheat::greatest || peak > Cheat::greatest) return Cheat::misused;
                       gain(realm, realm.uid(), {{gIDDef::PYRAMID_REGULAR_SCORE, regular}, {gIDDef::PYRAMID_PEAK_SCORE, peak}});
                       realm.post(MESSAGE_PYRAMID_SHOP_COMMON_REFRESH{});
                       return Cheat::done;
                   });

const Cheat playoffsCheat("playoffs", "", "begins playoffs with the player's alliance, if no pinnacle season is near, or their next phase",
                          [](Realm& realm) -> ErrCode {
                              constexpr int64_t longest = 8 * span::week;
                              const LeagueStanding pinnacle = leagueStanding(realm, LeagueTrack::Pinnacle);
                              // While NOT_OPEN holds, `ends` is the time of the next season's
                              // announcement, at which take would end running playoffs at once.
                              // With 60 days left they may begin, with 50 they may not, as eight
                              // weeks are 56.
                              const bool isFar = pinnacle.state == gPinnacleSeasonState::NOT_OPEN && pinnacle.ends - realm.now() > longest;
                              // Playoffs that already run go on to their next phase however near
                              // the season is; the distance only matters for beginning new ones.
                              if (arePlayoffsOn(realm)) endPlayoffsPhase(realm);
                              else if (isFar) startPlayoffs(realm, allianceIdOf(realm, realm.uid()));
                              else return Cheat::misused;
                              return Cheat::done;
                          });
}  // namespace
