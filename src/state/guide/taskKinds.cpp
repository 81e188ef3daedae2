#include "state/guide/taskKinds.h"

#include "base/constants/arenaDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineTask.h"
#include "base/lists.h"
#include "state/alliance/activeness/activeness.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/store/allianceStore.h"
#include "state/alliance/treasure/digs.h"
#include "state/arena/fighters.h"
#include "state/army/army.h"
#include "state/army/armyLogic.h"
#include "state/chat/rules/speaking.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/production.h"
#include "state/descriptions/armyDesRead.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/fountain/treviFountainCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/masteries/masteries.h"
#include "state/masteries/specializationRead.h"
#include "state/queues/queues.h"
#include "state/realm/existing.h"
#include "state/research/technologies.h"
#include "state/trade/auctions.h"
#include "state/wardrobe/dressShop.h"
#include "state/warGems/warGems.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"

namespace {
using Task = TaskKind::Task;

// --- How far he is

int64_t level(const Realm& realm, const Task& task) { return realm.player<City>().levelOf(task.about); }

int64_t buildings(const Realm& realm, const Task& task) {
    return std::ranges::count_if(realm.player<City>().cells,
                                 [&](const BuildCell& cell) { return cell.bid == task.about && cell.lv >= task.level; });
}

int64_t soldiers(const Realm& realm, const Task& task) {
    int64_t sum = valueIn(realm.player<Army>().trained, task.about).num;
    for (const auto& [id, count] : wholeArmyOf(realm, realm.uid()))
        if (armyDesRead::getBuildID(id) == task.about) sum += count;
    return sum;
}

int64_t research(const Realm& realm, const Task&) {
    int64_t levels = 0;
    for (const auto& [tid, level] : realm.player<Technologies>().levels) levels += level;
    return levels;
}

int64_t gems(const Realm& realm, const Task&) {
    const WarGems& gems = realm.player<WarGems>();
    return std::ssize(gems.panel(gems.active));
}

int64_t masteries(const Realm& realm, const Task&) { return std::ssize(realm.player<Masteries>().known); }
int64_t secondBuilder(const Realm& realm, const Task&) { return realm.player<City>().builderUntil > 0; }
int64_t alliance(const Realm& realm, const Task&) { return allianceIdOf(realm, realm.uid()) != 0; }

int64_t deeds(const Realm& realm, const Task& task) {
    return deedCount(realm, realm.uid(), Deed{task.ask}, task.about ? std::optional(task.about) : std::nullopt);
}

// --- What it waits for: time, or what he would have to buy

constexpr int64_t soon = 600;

bool lacks(const Realm& realm, ItemId id, int64_t count) { return countOf(realm, realm.uid(), id) < count; }

bool isBusy(const Realm& realm, int64_t type) {
    const Queue* queue = realm.player<Queues>().find(type);
    return queue && queue->remaining() > soon;
}

bool nothing(const Realm&, const Task&) { return false; }

bool builders(const Realm& realm, const Task&) {
    const bool hasSecond = realm.player<City>().builderUntil > realm.now();
    return isBusy(realm, gQueueTypeDef::free_build_queue) && (!hasSecond || isBusy(realm, gQueueTypeDef::charge_build_queue));
}

bool itsCamp(const Realm& realm, const Task& task) {
    return std::ranges::any_of(realm.player<Queues>().running,
                               [&](const Queue& queue) { return queue.data.bid == task.about && queue.remaining() > soon; });
}

bool buildersOrIt(const Realm& realm, const Task& task) { return builders(realm, task) || itsCamp(realm, task); }
bool scholars(const Realm& realm, const Task&) { return isBusy(realm, gQueueTypeDef::technology_upgrade_queue); }

/// He has emptied its fields.
bool harvest(const Realm& realm, const Task& task) {
    constexpr int few = 10;  // a tenth of what they hold
    const auto isRipe = [&](const BuildCell& cell) {
        return cell.bid == buildLogic::getBuildID(task.about) &&
               withHarvest(realm, cell).curres * few >= double(roomInField(realm, cell.bid, cell.iid));
    };
    return deeds(realm, task) > 0 && std::ranges::none_of(realm.player<City>().cells, isRipe);
}

bool marches(const Realm& realm, const Task&) { return std::ssize(marchesOf(realm, realm.uid())) >= marchQueuesOf(realm, realm.uid()); }

bool hunters(const Realm& realm, const Task& task) { return marches(realm, task) || lacks(realm, gIDDef::STAMINA, HP_MIN_MONSTER_CHEST); }

/// Who has no wounded is sent to fight.
bool wounded(const Realm& realm, const Task& task) {
    return isBusy(realm, gQueueTypeDef::hostpital_queue) || (realm.player<Army>().wounded.empty() && hunters(realm, task));
}

bool recruits(const Realm& realm, const Task&) {
    return std::ranges::none_of(realm.player<Army>().healthy,
                                [](const auto& kind) { return kind.second > 0 && armyLogic::promotionOf(kind.first); });
}

bool freeWishes(const Realm&, const Task&) { return !VeskDGetCtrl<treviFountainCtrl>().getTreviFountainMultipleTimes(); }
bool fights(const Realm& realm, const Task&) { return arenaRules::challengesLeft(realm, realm.uid(), gArenaBattleType::ARENA_LOCAL) < 1; }
bool tokens(const Realm& realm, const Task&) {
    return std::ranges::none_of(auctions::listingsOf(realm, auctions::newer), [&](const Listing& listing) {
        return listing.status && listing.ownUid != realm.uid() && listing.res != gIDDef::GOLD &&
               !lacks(realm, listing.res, listing.nextPrice());
    });
}
bool gold(const Realm& realm, const Task& task) { return lacks(realm, gIDDef::GOLD, task.count - deeds(realm, task)); }
bool goldForCastle(const Realm& realm, const Task&) {
    const auto look = cheapestCastle(realm);
    return !look || lacks(realm, gIDDef::GOLD, look->price());
}
bool horns(const Realm& realm, const Task&) { return lacks(realm, hornItem, 1); }
bool treasures(const Realm&, const Task&) { return !VeskDGetCtrl<endlessTreasureCtrl>().getTreasureSetNum(); }

bool higherBuildings(const Realm& realm, const Task&) {
    return std::ranges::none_of(specializationRead::getMasteryList(), [&](const auto& entry) {
        return !realm.player<Masteries>().known.contains(entry.mastery) && isMasteryInForce(realm, realm.uid(), entry.mastery, 1);
    });
}

// Who has no alliance is led to one, and waits for nothing.

bool donations(const Realm& realm, const Task&) {
    return realm.player<Donor>().science.blocks(realm.now()) || waitForFirstGift(realm, realm.uid());
}
bool honour(const Realm& realm, const Task& task) {
    return alliance(realm, task) && std::ranges::none_of(VeskDGetCtrl<allianceStore>().getItemList(), [&](const AllianceGood& good) {
               return good.itemCount &&
                      !lacks(realm, gIDDef::ALLIANCE_HONOR, allianceltCtrl::getPrice(good.itemID, gIDDef::ALLIANCE_HONOR));
           });
}
bool freeDigs(const Realm& realm, const Task& task) { return alliance(realm, task) && nextFreeDig(realm, realm.uid()) > soon; }
bool published(const Realm& realm, const Task& task) {
    return alliance(realm, task) &&
           std::ranges::all_of(activeBoardOf(realm, allianceIdOf(realm, realm.uid())).published,
                               [&](const auto& offer) { return whyNotAcceptActiveTask(realm, realm.uid(), offer.index) != 0; });
}
bool callsForHelp(const Realm& realm, const Task& task) { return alliance(realm, task) && !VeskDGetCtrl<allianceHelp>().getIsCanHelp(); }
}  // namespace

const TaskKind& TaskKind::of(const Task& task) {
    using namespace gNewPLayerTaskType;
    static constexpr TaskKind kinds[] = {
        {"level", level, buildersOrIt, BUILD_UPGRADE},
        {"count", buildings, builders, LEVELUP_RESOURCE_ANY},
        {"army", soldiers, itsCamp, TRAIN_SOLDIERS},
        {"research", research, scholars, RESEARCH_TECHNOLOGY},
        {"join", alliance, nothing, JOIN_ALLIANCE},
        {"builder", secondBuilder, nothing, OPEN_BUILD_QUEUE},
        {"mastery", masteries, higherBuildings, BUILD_MASTERY},
        {"gem", gems, nothing, TO_WAR_GEM},
        {"collect", deeds, harvest, HARVEST_RESOURCE},
        {"hunt", deeds, hunters, KILL_MONSTER},
        {"gather", deeds, marches, COLLECT_RESOURCE},
        {"heal", deeds, wounded, TREAT},
        {"wish", deeds, freeWishes, MAKE_A_WISH},
        {"allianceDonate", deeds, donations, ALLIANCE_DONATE},
        {"allianceHelp", deeds, callsForHelp, ALLIANCE_HELP},
        {"arenaFight", deeds, fights, ARENA},
        {"bid", deeds, tokens, 1004},
        {"spend", deeds, gold, BAG_SHOP_CENTER},
        {"buyDress", deeds, goldForCastle, DRESS_SHOP},
        {"talk", deeds, nothing, OPEN_CHAT},
        {"trade", deeds, nothing, MYSTICAL_STORE},
        {"explore", deeds, marches, QUICK_TO_WORLD_GUIDE_LOSTRUINS},
        {"allianceHunt", deeds, nothing, 1003},
        {"endlessDig", deeds, treasures, DIG_ENDLESS_TREASURE},
        {"transport", deeds, marches, ESCORT},
        {"preset", deeds, nothing, 1010},
        {"reachField", deeds, marches, COLLECT_RESOURCE},
        {"friendChest", deeds, nothing, 1005},
        {"promote", deeds, recruits, TROOP_FLAG},
        {"spendHonour", deeds, honour, 1006},
        {"reinforce", deeds, marches, QUICK_TO_WORLD},
        {"allianceDig", deeds, freeDigs, 1009},
        {"activeTask", deeds, published, 1007},
        {"defence", deeds, nothing, 1008},
        {"proclaim", deeds, horns, 1011},
        {"refine", deeds, nothing, STUFFWORKSHOP},
    };
    return existing(findIn(kinds, task.ask, &TaskKind::ask));
}
