#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// What the tables say of the beasts that an alliance can summon: 1 to 5, each with its levels.
namespace alliancePetRead {
struct PetInfo {
    int64_t PetType = 0;
};
std::vector<PetInfo> getPetInfoList();  // in the order in which they are shown
bool isKnown(int64_t petType);

std::string getName(int64_t petType);
std::string getIcon(int64_t petType);     // its head
std::string getPicture(int64_t petType);  // on a card
/// It wears more gold as it grows.
struct Model {
    int64_t pid = 0;
    int rank = 1;
    bool operator==(const Model&) const = default;
};
Model getPetSinglePidAndRank(int64_t petType, int lv);

int getMaxLevel(int64_t petType);
int64_t getSword(int64_t petType, int lv), getMaxSword(int64_t petType);
/// To leave that level; none at the highest.
std::optional<int64_t> getNeedPoint(int64_t petType, int lv);

/// The blessing after a trial: what it raises, in words and per mille.
std::string getWishDesByType(int64_t petType, int lv);
struct Wish {
    int64_t effect = 0, value = 0;  // gBuffEffect
};
Wish getWish(int64_t petType, int lv);

int getMinTrailLevel(int64_t petType), getMaxTrailLevel(int64_t petType);
/// id, count, id, count... The Wib edition has a weight behind each count.
std::vector<int64_t> getRewards(int64_t petType, int lv);
/// The same as stacks: everyone who has struck it gets all of them.
const std::vector<ItemStack>& getRewardStacks(int64_t petType, int lv);
/// In its trial it fights like so many of these soldiers.
struct Strength {
    ItemId troop = 0;
    int64_t soldiers = 0;
};
Strength getStrength(int64_t petType, int lv);

/// The total level of the alliance's sciences from which it comes for free; below that it costs gold.
int64_t getCallFreeCond(int64_t petType), getCallGoldCond(int64_t petType);

/// What a donation costs and gives; the key is a gAScienceDonateType.
struct DonateData {
    std::vector<int64_t> Use;  // resource, amount, weight, for each that may be asked for
    int64_t GetHonor = 0, GetPoint = 0;
};
DonateData getDonateDataByKey(int64_t petType, int key);
int64_t getDonateCost(int64_t petType, int key, ItemId resource);  // 0 for one that isn't asked for

/// How the wait for the next beast can be shortened, from the first time on. Null: no more.
struct Reduction {
    int64_t Reduce = 0, Cost = 0;  // seconds, gold
};
const Reduction* getReduction(int64_t number);
int64_t getReductionCount();
}  // namespace alliancePetRead
