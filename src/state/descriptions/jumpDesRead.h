#pragma once
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "engine/store/columns.h"

/// Where items are found.
namespace jumpDesRead {
/// What leads there is the first of these that is set; with none there is only the text.
struct Source {
    int64_t id = 0;
    std::string des, icon;  // text key, picture
    int64_t quest = 0, activity = 0, gift = 0;
    ItemId useItem = 0, buyItem = 0;
    std::vector<int64_t> types;  // of the items that it yields: gItemType
    COLUMNS(id, des, icon, quest, activity, gift, useItem, buyItem, types)
};
const Source* getGuide(int64_t source);       // null for an unknown one
std::vector<Source> getSources(ItemId item);  // the shop first, if it sells the item
}  // namespace jumpDesRead
