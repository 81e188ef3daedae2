#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/army.h"
#include "base/records/itemStack.h"

/// The rules of training, healing and promoting. They keep nothing.
namespace armyLogic {
struct Trainable {
    ItemId armyid = 0;
    bool iscantrain = false, isStarArmy = false;
};
struct TrainList {
    std::vector<Trainable> list;
    int highest = -1;
};  // index of the highest that it trains now, -1 for none. A warframe is worn, not trained
TrainList getCanTrainList(int64_t bid);
bool isCanTrain(int64_t bid, ItemId id);
TrainCost getTrainResCast(int64_t bid, ItemId id);  // of one, also when it can't be trained

struct Capacity {
    int64_t total = 0, base = 0, add = 0;
};
Capacity getMaxTrainCount(int64_t bid);
int64_t getTrainSpeed(int64_t bid);  // per mille faster
int64_t getMaxTrapBuildCount(ItemId id);
Capacity getTotalTrapCapacity();
Capacity getHostpitalMaxCapacity();
bool hasBedsForAll();  // the hospital of the war in which he is

// Promotion of soldiers to the highest of their armyType that can be trained.
int64_t getMaxPromoteCount(ItemId id);
std::vector<ItemStack> getPromptResCanBuy(ItemId id, ItemId targetId, int64_t count);
int64_t getPromptTime(ItemId id, ItemId targetId, int64_t count);                 // s
int64_t getPromptGold(const std::vector<ItemStack>& needs, int64_t seconds = 0);  // for what is missing, and for the time
std::optional<ItemId> promotionOf(ItemId id);

/// Traps always. Soldiers only when their level lies at least two below the best that their camp trains.
bool isDismissible(ItemId id);

int getArmyLV(ItemId id);
int getTrapLV(ItemId id);
int getArmyTypeByID(ItemId id);  // gSoldierType
bool isStarArmy(ItemId id);
struct Strength {
    double attack = 0, defence = 0, life = 0;
};
Strength getArmyShowADH(ItemId id);  // with all bonuses
/// An ARMY_ATTR with his skills; of a trap with what makes the player's traps stronger.
double getArmyAttrAndSp(ItemId id, std::string_view column);

std::vector<ItemStack> getArmyCureCostRes(ItemId id);        // of one
double getArmyCureTime(ItemId id, bool inRadiance = false);  // s, of one
double getAtlantisWarArmyCureTime(ItemId id);
/// On the map of the legend lord's war legend crystals pay for half of the healing, as far as they reach.
bool canPayInLegendCrystals();
std::map<ItemId, int64_t> cureWoundedArmyResTransfer(std::map<ItemId, int64_t> needs);
bool isUnlockWarTechnology();
bool isArmyQueueType(int64_t type);
struct Formation {
    int64_t bid = 0;
    int64_t number = 0;
};
std::vector<Formation> getArmyCateCount();  // soldiers in the city by the building that trains them
std::vector<Formation> getEliteArmyCateCount();
}  // namespace armyLogic
