#pragma once
#include <string>
#include <vector>

#include "base/records/research.h"
#include "engine/object/types.h"
#include "engine/store/columns.h"

/// What the tables say of equipment's materials.
namespace equipDesRead {
std::string getQualityName(int quality);   // gQualityDef
engine::Colour getAttrColor(int quality);  // of words, on light and dark ground
engine::Colour getCardColor(int quality);  // the same on parchment, for names that stand by themselves

struct Refinable : FactoryMaterial {
    int quality = 0;
    COLUMNS(mid, quality, time)
};
std::vector<FactoryMaterial> getFactoryList(int quality);  // the six of the workshop's wheel
const Refinable* getFactoryMaterial(ItemId mid);           // null: the workshop doesn't make it
}  // namespace equipDesRead
