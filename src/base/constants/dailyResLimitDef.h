#pragma once
#include "base/constants/edition.h"

/// Sources of resources that a day limits. The city controller knows them as texts.
namespace gResSourceEnum {
inline constexpr int MIN = 1, MAX = 2;
inline constexpr TextValue OTHER = "1", DISCOUNT = "2", RESOURCE_ITEM = "3";
}
