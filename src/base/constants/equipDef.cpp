/*
 * Sorts property numbers into three groups by fixed ranges, both ends included.
 */
#include "base/constants/equipDef.h"

static bool isBetween(int first, int value, int last) { return first <= value && value <= last; }

bool gEquipmentBaseProperty(int property) {
    // The gaps count: 52 to 59, 67 to 72 and 75 to 77 are refused.
    return isBetween(1, property, 6) || property == 32 || isBetween(35, property, 51) || isBetween(60, property, 66) || property == 73 ||
           property == 74 || isBetween(78, property, 96);
}

bool gEquipmentExtraProperty(int property) { return isBetween(11, property, 51); }

bool isSuitProperty(int property) {
    // Overlaps the other groups: 32 passes all three tests.
    return property == 3 || property == 11 || property == 32 || isBetween(35, property, 42) || property == 44 ||
           isBetween(60, property, 70) || isBetween(73, property, 77);
}
