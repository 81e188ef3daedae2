#pragma once
#include <optional>
#include <vector>

#include "base/records/army.h"
#include "base/records/heroes.h"
#include "state/realm/realm.h"

// The heroes, lieutenants and artifacts of any lord. They come, and heroes grow, as his castle rises; heroltCtrl.h says what they give.

std::vector<Hero> heroesOf(const Realm& realm, Uid lord);  // the strongest first
std::optional<Hero> heroOf(const Realm& realm, Uid lord, int64_t id);
/// What a hero whom he has makes of the points of a hunt, in per mille.
int64_t huntingRateOf(const Realm& realm, Uid lord, int64_t hero);
std::vector<int64_t> lieutenantsOf(const Realm& realm, Uid lord);
std::vector<int64_t> artifactsOf(const Realm& realm, Uid lord);  // the best last
/// How many heroes lead one march, or stand on the wall.
int heroSlotsOf(const Realm& realm, Uid lord);

/// Where a hero, lieutenant or artifact is: a gHeroState. HERO_STATE_DEFEND: it defends the city now.
int heroStateOf(const Realm& realm, Uid lord, int64_t id);
/// Whether it is in the castle, on the wall or not.
bool isAtHome(const Realm& realm, Uid lord, int64_t id);
/// Why he can't name these: not his, one twice, more than there are slots, a second artifact. For presets and the arena.
ErrCode checkLineUp(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms = {});
/// The same for a march, with which nobody and nothing goes that is away.
ErrCode checkMarchLineUp(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms = {});
/// The same heroes at their true levels and qualities, whatever a request said; without those who aren't his.
HeroList withLevels(const Realm& realm, Uid lord, const HeroList& heroes);

// What fills a line-up at a touch, and what a simulated lord takes along. For a march those at home, and the wall keeps its own if others
// are nearly as good; else wherever they are now.
HeroList bestHeroesOf(const Realm& realm, Uid lord, bool forMarch = true);  // with lieutenants
ArmsInfo bestArmsOf(const Realm& realm, Uid lord, bool forMarch = true);
/// Who fights when his city is attacked: those at home of a player's active line-up, a simulated lord's best.
DefencePreset defendersOf(const Realm& realm, Uid lord);
