/*
 * Developer cheats that put the seasonal war into a wanted situation: its state, its test flag,
 * and the player's class, skills and points. Each one checks its arguments first and answers
 * Cheat::misused before it has changed anything. After that it writes into the same records that
 * the war itself reads, such as WarTeam and SeasonScores. The cheats for the class and for the
 * skill in a slot also post a message, so that the change is announced.
 */
#include <algorithm>

#include "base/lists.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"
#include "state/kingdom/lords.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/standings.h"
#include "state/seasonalWar/warSkills.h"
#include "state/seasonalWar/warTeam.h"

namespace {
constexpr int64_t warActivity = gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY;

// Gives nothing for an unknown name, which the caller must tell apart from a name that wasn't
// given.
std::optional<int> stateNamed(std::string_view name) {
    constexpr std::pair<std::string_view, int> states[] = {{"closed", ATLANTIS_WAR_STATE::NONE},   {"prepare", ATLANTIS_WAR_STATE::PREPARE},
                                                           {"match", ATLANTIS_WAR_STATE::MATCH},   {"setteam", ATLANTIS_WAR_STATE::SETTEAM},
                                                           {"battle", ATLANTIS_WAR_STATE::BATTLE}, {"finish", ATLANTIS_WAR_STATE::FINISH}};
    const auto* found = findIn(states, name, [](const auto& state) { return state.first; });
    return found ? std::optional(found->second) : std::nullopt;
}

const Cheat nextState("season", "[closed|prepare|match|setteam|battle|finish]", "brings the seasonal war to its next state, or to that one",
                      [](Realm& realm, std::optional<std::string> name) -> ErrCode {
                          const auto wanted = name ? stateNamed(*name) : std::nullopt;
                          // Without this check a misspelt state would look like no state at all
                          // and simply move the war one step on.
                          if (name && !wanted) return Cheat::misused;
                          // At least one phase is ended, even if the wanted state is already
                          // running: "battle" during a battle goes on to the next battle. The
                          // phases between are ended one by one, and without a name the loop stops
                          // after the first.
                          do timetable::endPhase(realm, warActivity);
                          while (wanted && seasonState(realm) != *wanted);
                          return Cheat::done;
                      });

const Cheat testSeason("testSeason", "yes|no", "makes the running season of the seasonal war a test: its gift isn't sold",
                       [](Realm& realm, std::string answer) -> ErrCode {
                           if (answer != "yes" && answer != "no") return Cheat::misused;
                           // Stored as 1 or 0; isTestSeason takes anything but 0 as a test.
                           timetable::setParameter(realm, warActivity, "isTest", answer == "yes");
                           return Cheat::done;
                       });

const Cheat warClass("warClass", "0|1|2|3|manager|admin", "the player's class in his kingdom's team, or its lead",
                     [](Realm& realm, std::string name) -> ErrCode {
                         const Uid player = realm.uid();
                         // The length is compared first, so name[0] isn't touched for an empty
                         // name.
                         const bool isClass = name.size() == 1 && '0' <= name[0] && name[0] <= '3';
                         if (!isClass && name != "manager" && name != "admin") return Cheat::misused;
                         const int64_t kid = kingdomOf(realm, player);
                         const std::vector<Uid> warriors = warriorsOf(realm, kid);
                         WarTeam& team = realm.of<WarTeam>(kid);
                         // The old role is taken away before the new one is given, so that the
                         // player doesn't end up as a manager and held back at once. His entry in
                         // classes stays until a name from 1 to 3 overwrites it.
                         std::erase_if(team.managers, [=](const auto& entry) { return entry.second == player; });
                         team.heldBack.erase(player);
                         // This points into warriors, so that list has to outlive it.
                         const auto* other = findIf(warriors, [=](Uid lord) { return lord != player; });
                         // A lead who takes another role hands the team to the first other
                         // warrior, or leaves it with 0 if he is the only one. For "admin" the
                         // next line gives it straight back to him.
                         if (team.admin == player) team.admin = other ? *other : 0;
                         if (name == "admin") team.admin = player;
                         else if (name == "manager") team.managers[managerPlaces] = player;
                         else if (name == "0") team.heldBack[player] = realm.now();
                         else team.classes[player] = name[0] - '0';
                         realm.post(MESSAGE_ATLANTISWAR_MEMBERCLASS{player});
                         return Cheat::done;
                     });

const Cheat skillInSlot("warSkill", "SLOT SKILL", "puts that skill of the seasonal war into the player's slot",
                        [](Realm& realm, int slot, int64_t skill) -> ErrCode {
                            // Slots count from 1 to skillSlots, both included.
                            if (slot < 1 || slot > skillSlots || !findAtlantisSkill(skill)) return Cheat::misused;
                            changeWarSkills(realm, realm.uid()).slots[slot] = {skill, 0};
                            realm.post(MESSAGE_ATLANTISWAR_SKILL_NOTIFY{});
                            return Cheat::done;
                        });

const Cheat useSkill("atlantisSkill", "SKILL", "as if he had just used that skill of the seasonal war",
                     [](Realm& realm, int64_t id) -> ErrCode {
                         if (!findAtlantisSkill(id)) return Cheat::misused;
                         noteSkillUse(realm, realm.uid(), id);
                         return Cheat::done;
                     });

const Cheat warPoints("warPoints", "SOLDIERS [BOSSES OCCUPYING SPEEDUPS]",
                      "points that the player, and so his kingdom, earns in this season",
                      [](Realm& realm, int64_t soldiers, std::optional<int64_t> bosses, std::optional<int64_t> occupying,
                         std::optional<int64_t> speedUps) -> ErrCode {
                          // Numbers left out count as 0, so "warPoints 500" adds 500 points for
                          // soldiers and nothing else.
                          const WarScore score{soldiers, bosses.value_or(0), occupying.value_or(0), speedUps.value_or(0)};
                          // All four are checked before the first is added, so a bad one leaves
                          // the scores untouched.
                          for (const int64_t points : {score.killPlayer, score.killBoss, score.occupy, score.speedUps})
                              if (points < 0 || points > Cheat::greatest) return Cheat::misused;
                          SeasonScores& scores = realm.of<SeasonScores>(seasonStanding(realm).season);
                          // Player and kingdom are credited separately, because rankings of
                          // kingdoms read the kingdoms' own scores and don't sum up their players.
                          // The settled rounds stay as they are, so a battle that is settled later
                          // still adds its points on top.
                          scores.players[realm.uid()] += score;
                          scores.kingdoms[kingdomOf(realm, realm.uid())] += score;
                          return Cheat::done;
                      });

const Cheat draws("warDraws", "COUNT", "so many skills were drawn in this season", [](Realm& realm, int count) -> ErrCode {
    if (count < 0 || count > Cheat::greatest) return Cheat::misused;
    // Replaces the count and doesn't add to it: COUNT 0 makes it as if nothing had been drawn.
    changeWarSkills(realm, realm.uid()).draws = count;
    return Cheat::done;
});
}  // namespace
