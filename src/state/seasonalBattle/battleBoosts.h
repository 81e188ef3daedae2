#pragma once
#include <optional>
#include <vector>

#include "engine/store/kept.h"
#include "state/realm/realm.h"

// What helps a lord on the battlefield of the seasonal war beside the skills of his slots: boosts that his whole camp shares, and what
// bosses and command posts gave to him.

/// A boost that works, or a skill that waits to be used.
struct AtlantisBoost {
    int64_t effect = 0, value = 0;  // gBuffEffect, per mille; of a skill: how often it may still be used
    int64_t beginTime = 0, endTime = 0;
    std::optional<int> addCount;  // it has been won so many times
    int src = 0;                  // who gave it
    int64_t id = 0;               // in the lists
    KEPT(effect, value, beginTime, endTime, addCount, src, id)
};

struct BattleBoosts {
    static constexpr std::string_view name = "atlantisBoosts";
    std::map<int64_t, int64_t> ofMap;  // the strongest of each effect, per mille
    std::vector<AtlantisBoost> own, ofTeam;
    int64_t lastId = 0;
    KEPT(ofMap, own, ofTeam, lastId)
};

/// Skills that comrades used for all, the strongest of each effect.
std::map<int64_t, int64_t> mapBoostsFor(const Realm& realm, Uid lord);
// Only those that are still in force.
/// His own, skills among them. The judge's recovers until the next command posts are given.
std::vector<AtlantisBoost> ownBoostsOf(const Realm& realm, Uid lord);
/// Boosts of his camp: so much for each boss that it has killed, and a judge's verdict.
std::vector<AtlantisBoost> campBoostsOf(const Realm& realm, Uid lord);
/// All of that camp have it for so long.
void boostCamp(Realm& realm, int camp, int64_t effect, int64_t value, int64_t seconds);
void tellOfBoosts(Realm& realm, int camp);

/// The players of the camps that did more to their bosses of that kind get its two skills, and so does the best of each of them.
void grantBossSkills(Realm& realm, int bossType);
void grantSkill(Realm& realm, Uid lord, int64_t effect, int64_t times = 1);
/// Another verdict for those who lead that camp.
void grantJudge(Realm& realm, int camp);
void forgetBattleSkills(Realm& realm, Uid lord);

/// A skill that a boss gave, for or against a lord on the battlefield.
bool isAgainstFoes(int64_t effect);
ErrCode useBossSkill(Realm& realm, Uid lord, int64_t effect, Uid target);
/// For some minutes his camp attacks harder at the palace.
ErrCode useJudge(Realm& realm, Uid lord);
