#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "base/records/ids.h"

namespace engine {
class Cells;
}

/// Dresses: variants of the looks of castleSkinRead.h, each of which lasts for a time of its own. res/tables/dresses.csv
namespace dressltCtrl {
struct Dress {
    int64_t id = 0, subType = 0;
    int64_t lasts = 0;  // s; 0: for ever
    int64_t price = 0;  // in gold; 0: it isn't sold
    void read(const engine::Cells& cells);
};
const std::vector<Dress>& dresses();
const Dress* findDress(int64_t dressID);  // null for an unknown one

std::string getDressType(int64_t dressID);  // gDressType; empty for an unknown one
int getDressKind(int64_t dressID);          // the same as a number
int64_t getSubType(int64_t dressID);
bool isShowDress(int64_t dressID);      // false: it is never listed
int getDressLifeType(int64_t dressID);  // gDressLifeType
int64_t getDressLifetime(int64_t dressID);
bool isForever(int64_t dressID);

// What only the bearer of a title wears.
bool isLegendaryKingDress(int64_t dressID);
bool isKingStarDress(int64_t dressID);
bool isHegemonDress(int64_t dressID);
bool isKingDress(int64_t dressID);
}  // namespace dressltCtrl
