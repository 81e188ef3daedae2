// What a lord and his team have won in the remains war. It helps on that war's map alone; cheats grant it until the war is fought.
#include "base/constants/buffDef.h"
#include "base/constants/mapDef.h"
#include "base/records/seasonalWar.h"
#include "state/developer/cheats.h"
#include "state/kingdom/effects.h"
#include "state/worldMap/mapMode.h"

namespace {
// A boost counts for as long as it stands in its list: onThatMap doesn't look at endTime, so
// ending one means erasing it.
struct RemainsBoost {
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille
    int64_t endTime = 0;
    KEPT(effect, value, endTime)
};
struct RemainsBoosts {
    static constexpr std::string_view name = "remainsBoosts";
    std::vector<RemainsBoost> own, ofTeam;
    KEPT(own, ofTeam)
};

// Elsewhere the boosts add nothing, but they stay in the record and run out all the same.
const EffectSource onThatMap([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (realm.read<MapMode>(lord).ground != gPlayerBattleGround::RUINS) return;
    const auto& boosts = realm.read<RemainsBoosts>(lord);
    for (const auto* won : {&boosts.own, &boosts.ofTeam})
        for (const RemainsBoost& boost : *won) sum.add(gBuffSource::ACTIVITY, boost.effect, boost.value);
});

// An end equal to now counts as over; otherwise the event would come at that very second and erase
// nothing. A list sends its message only if it lost a boost.
const LordEvent boostEnds("remainsBoostEnds", [](Realm& realm, Uid lord, int64_t) {
    const auto hasEnded = [now = realm.now()](const RemainsBoost& boost) { return boost.endTime <= now; };
    auto& boosts = realm.of<RemainsBoosts>(lord);
    if (std::erase_if(boosts.own, hasEnded)) realm.postTo(lord, MESSAGE_SERVER_REMAINS_WAR_PLAYER_BUFF_LIST{});
    if (std::erase_if(boosts.ofTeam, hasEnded)) realm.postTo(lord, MESSAGE_SERVER_REMAINS_WAR_TEAM_BUFF_LIST{});
});
// One event serves all boosts: it follows the earliest end in both lists, or none when they are
// empty. With ends at 100 and 160 it comes at 100; the erasing changes the record, so this runs
// again and plans 160.
const AfterChange<RemainsBoosts> planEnd([](Realm& realm, Uid lord) {
    std::optional<int64_t> next;
    const auto& boosts = realm.read<RemainsBoosts>(lord);
    for (const auto* won : {&boosts.own, &boosts.ofTeam})
        for (const RemainsBoost& boost : *won) next = std::min(next.value_or(boost.endTime), boost.endTime);
    boostEnds.follow(realm, next, lord);
});

const Cheat grantBoost("remainsBoost", "me|team EFFECT VALUE SECONDS", "a boost (per mille) won in the remains war",
                       [](Realm& realm, std::string whose, int64_t effect, int64_t value, int64_t seconds) -> ErrCode {
                           const bool isTeams = whose == "team";
                           // Refused before the record is touched. A boost of 0 seconds would be
                           // over as soon as it is granted.
                           if ((!isTeams && whose != "me") || seconds <= 0) return Cheat::misused;
                           auto& boosts = realm.player<RemainsBoosts>();
                           (isTeams ? boosts.ofTeam : boosts.own).push_back({effect, value, realm.now() + seconds});
                           if (isTeams) realm.post(MESSAGE_SERVER_REMAINS_WAR_TEAM_BUFF_LIST{});
                           else realm.post(MESSAGE_SERVER_REMAINS_WAR_PLAYER_BUFF_LIST{});
                           return Cheat::done;
                       });
}  // namespace
