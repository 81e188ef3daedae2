#include "base/constants/arenaDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "sensibleLord.h"
#include "state/arena/fighters.h"
#include "state/city/construction.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/guide/taskKinds.h"
#include "state/items/possessions.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/wardrobe/dressShop.h"
#include "state/worldMap/marches/limits.h"

static constexpr int castles = 1;  // gDressType::CASTLE

std::vector<newPlayerTaskRead::Task> SensibleLord::tasksLeft() const {
    const auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    std::vector<newPlayerTaskRead::Task> left;
    for (const auto& [task, current, state] : ctrl.getTaskList(ctrl.getCurChapterID()))
        if (current < task.count) left.push_back(task);
    return left;
}

bool SensibleLord::isAsked(std::string_view ask, int64_t about) const {
    return std::ranges::any_of(tasksLeft(), [&](const auto& task) { return task.ask == ask && task.about == about; });
}

/// To the buildings of his chapter, first to what he can pay for, and then to his castle's next level.
std::optional<SensibleLord::Work> SensibleLord::wayToNext() const {
    std::optional<Work> first;
    for (const auto& task : tasksLeft()) {
        const auto way = task.ask == "level"   ? wayTo(task.about)
                         : task.ask == "count" ? wayToSeveral(task.about, task.level)
                                               : std::nullopt;
        if (!way) continue;
        if (std::ranges::all_of(costsOf(way->needs), [](const ItemStack& cost) { return ownCount(cost.id) >= cost.count; })) return way;
        if (!first) first = way;
    }
    return first ? first : wayTo(BUILDID::CASTLE);
}

/// What can be done now, beside his daily round.
void SensibleLord::doTasks() {
    for (const auto& task : tasksLeft())
        if (!TaskKind::of(task).waits(realm_, task)) doTask(task);
}

/// The dearest look that half of his gold pays for.
void SensibleLord::buyCastle() {
    std::optional<DressOffer> best;
    for (const auto& dress : dressltCtrl::dresses())
        if (const auto offer = dressOfferOf(realm_, dress.id); offer && dressltCtrl::getDressKind(dress.id) == castles)
            if (offer->price() <= ownCount(gIDDef::GOLD) / 2 && (!best || best->price() < offer->price())) best = offer;
    if (best) act([&](Realm& realm) { return buyDress(realm, me_, best->dress, 1, best->price(), BoughtDress::Worn); });
}

void SensibleLord::fightInArena() {
    constexpr int arena = gArenaBattleType::ARENA_LOCAL;
    std::vector<TroopCount> team;
    int64_t room = marchCapacityOf(realm_, me_, {}, {});
    for (const auto& [kind, count] : arenaRules::ownTroopsOf(realm_, me_))
        if (const int64_t sent = std::min(count, std::exchange(room, std::max<int64_t>(0, room - count)))) team.push_back({kind, sent});
    act([&](Realm& realm) { return arenaRules::enter(realm, me_, arena); });
    act([&](Realm& realm) { return arenaRules::setDefence(realm, me_, arena, team, {}, {}); });
    while (arenaRules::challengesLeft(realm_, me_, arena) > 0) {
        const auto opponents = arenaRules::opponentsOf(realm_, me_, arena);
        const int section = realm_.read<ArenaFighter>(me_).local.section;
        MESSAGE_SERVER_ARENA_RESULTBACK answer;
        if (opponents.empty() || !act([&](Realm& realm) {
                return arenaRules::challenge(realm, me_,
                                             {.uid = opponents.back().uid,
                                              .rank = opponents.back().rank,
                                              .battleType = arena,
                                              .blockID = section,
                                              .dispatchArmyList = team},
                                             answer);
            }))
            return;
    }
}
