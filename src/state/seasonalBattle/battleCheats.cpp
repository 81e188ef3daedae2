// For developers: a battle of the seasonal war goes on at once, and its skills are to be had without a boss.
#include "base/constants/atlantisWarDef.h"
#include "base/records/seasonalWar.h"
#include "state/activities/timetable.h"
#include "state/developer/cheats.h"
#include "state/kingdom/effectsInForce.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/warSkills.h"

namespace {
const Cheat stepStage("seasonalStage", "[STAGE]",
                      "ends the running stage of the seasonal war's battle, or all until that one (1 to 7; 8 ends it)",
                      [](Realm& realm, std::optional<int> stage) -> ErrCode {
                          const int running = seasonalBattle(realm).stage;
                          const int wanted = stage.value_or(running + 1);
                          if (!running || wanted <= running || wanted > gAtlantisWarStageType::battleEnd + 1) return Cheat::misused;
                          for (int ended = running; ended < wanted; ++ended) endStage(realm);
                          constexpr int64_t war = gActivityTimeActivityID::ATLANTIS_WAR_ACTIVITY;
                          const SeasonalBattle& battle = seasonalBattle(realm);
                          if (battle.isRunning()) timetable::setTimeLeft(realm, war, endOfBattle(battle) - realm.now());
                          else timetable::endPhase(realm, war);
                          return Cheat::done;
                      });

const Cheat enterNow("seasonalEnter", "", "his city comes to the seasonal war's battlefield, if he may enter",
                     [](Realm& realm) { return enterSeasonalBattle(realm, realm.uid()); });

const Cheat giveSkill("seasonalSkill", "EFFECT [TIMES]", "a skill that a boss or a command post gives (5001, 5002, 5003, 5012, 5013)",
                      [](Realm& realm, int64_t effect, std::optional<int> times) -> ErrCode {
                          if (!ATLANTIS_WAR_BOSS_ACTIVE_BUFF(effect) || times.value_or(1) < 1) return Cheat::misused;
                          grantSkill(realm, realm.uid(), effect, times.value_or(1));
                          return Cheat::done;
                      });

const Cheat boostMap("atlantisMap", "EFFECT VALUE", "his team has that boost (per mille) on the map of Atlantis; 0 takes it away",
                     [](Realm& realm, int64_t effect, int64_t value) -> ErrCode {
                         if (!skillTypeOfBoost(effect) || value < 0) return Cheat::misused;
                         auto& boosts = realm.player<BattleBoosts>().ofMap;
                         if (value) boosts[effect] = value;
                         else boosts.erase(effect);
                         realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
                         return Cheat::done;
                     });

const Cheat boostInBattle(
    "atlantisBoost", "me|team EFFECT VALUE SECONDS [COUNT]", "a boost (per mille) won on the battlefield of Atlantis",
    [](Realm& realm, std::string whose, int64_t effect, int64_t value, int64_t seconds, std::optional<int> count) -> ErrCode {
        if ((whose != "me" && whose != "team") || seconds <= 0) return Cheat::misused;
        auto& boosts = realm.player<BattleBoosts>();
        (whose == "me" ? boosts.own : boosts.ofTeam)
            .push_back({.effect = effect, .value = value, .beginTime = realm.now(), .endTime = realm.now() + seconds, .addCount = count});
        effectsEndAt(realm, realm.now() + seconds);
        realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
        return Cheat::done;
    });
}  // namespace
