#include "state/wars/atlantisBoosts.h"

#include "app/constdef/buffDef.h"
#include "app/constdef/mapDef.h"
#include "app/records/seasonalWar.h"
#include "state/activities/activityAnswers.h"
#include "state/kingdom/cheats.h"
#include "state/kingdom/effects.h"
#include "state/seasonalWar/warSkills.h"
#include "state/worldmap/mapMode.h"

namespace {
struct AtlantisBoosts {
    static constexpr std::string_view name = "atlantisBoosts";
    std::map<int64_t, int64_t> ofMap;  // the strongest of each effect, per mille
    std::vector<AtlantisBoost> own, ofTeam;
    KEPT(ofMap, own, ofTeam)
};

/// Of the map's boost and a skill that does the same, the stronger counts.
const EffectSource onItsMap([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (realm.read<MapMode>(lord).ground != gPlayerBattleGround::ATLANTIS) return;
    const auto& boosts = realm.read<AtlantisBoosts>(lord);
    std::map<int64_t, int64_t> strongest = workingSkills(realm, lord);
    for (const auto& [effect, value] : boosts.ofMap) strongest[effect] = std::max(strongest[effect], value);
    for (const auto& [effect, value] : strongest) sum.add(gBuffSource::ACTIVITY, effect, value);
    for (const auto* won : {&boosts.own, &boosts.ofTeam})
        for (const AtlantisBoost& boost : *won)
            if (boost.endTime > realm.now()) sum.add(gBuffSource::ACTIVITY, boost.effect, boost.value);
});

const Cheat boostMap("atlantisMap", "EFFECT VALUE", "his team has that boost (per mille) on the map of Atlantis; 0 takes it away",
                     [](Realm& realm, int64_t effect, int64_t value) -> ErrCode {
                         if (!skillTypeOfBoost(effect) || value < 0) return Cheat::misused;
                         auto& boosts = realm.player<AtlantisBoosts>().ofMap;
                         if (value) boosts[effect] = value;
                         else boosts.erase(effect);
                         realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
                         return Cheat::done;
                     });

const Cheat boostInBattle(
    "atlantisBoost", "me|team EFFECT VALUE SECONDS [COUNT]", "a boost (per mille) won on the battlefield of Atlantis",
    [](Realm& realm, std::string whose, int64_t effect, int64_t value, int64_t seconds, std::optional<int> count) -> ErrCode {
        if ((whose != "me" && whose != "team") || seconds <= 0) return Cheat::misused;
        auto& boosts = realm.player<AtlantisBoosts>();
        (whose == "me" ? boosts.own : boosts.ofTeam).push_back({effect, value, realm.now(), realm.now() + seconds, count});
        realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
        return Cheat::done;
    });
}  // namespace

std::vector<int64_t> mapBuffCtrl::getMapBuff(int64_t) const {
    std::vector<int64_t> effects;
    for (const auto& [effect, value] : player<AtlantisBoosts>().ofMap) effects.push_back(effect);
    return effects;
}
std::optional<mapBuffCtrl::MaxBuff> mapBuffCtrl::getMaxBuff(int64_t, int64_t buffId) const {
    const auto& boosts = player<AtlantisBoosts>().ofMap;
    const auto found = boosts.find(buffId);
    return found == boosts.end() ? std::nullopt : std::optional(MaxBuff{found->second});
}

const std::vector<AtlantisBoost>& atlantisWarCtrl::getPlayerBuffList() const { return player<AtlantisBoosts>().own; }
const std::vector<AtlantisBoost>& atlantisWarCtrl::getAtlentisWarData() const { return player<AtlantisBoosts>().ofTeam; }
int atlantisWarCtrl::getOccupyQueueArmyMinLv() const { return int(activityAnswers::number("atlantisWarCtrl.getOccupyQueueArmyMinLv")); }
