#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"

/// What the information panels say of a building's values.
namespace buildMoreInfoRead {
struct InfoRow {
    std::string title;
    std::optional<std::string> value, plusValue;
    int moreInfoType = 0;  // 4: the title is the id of a resource
    int infoDesType = 0;   // 1: a help button tells more
    std::string key;
};
std::vector<InfoRow> getInfoData(int64_t bid, int64_t iid);

/// A table of values: its heading, then a row for each level, and for war levels a heading and rows again.
struct Cell {
    std::string text;
    std::string_view kind = "";
};  // "image", "string" or a value
using Row = std::vector<Cell>;
std::vector<Row> getMoreInfoData(int64_t bid);
std::vector<Row> getStarMoreInfoData(int64_t bid);

/// What the next level or star brings. Without a gain the value only stays.
struct GainRow {
    std::string title, value, plusValue, nextValue;
    bool isPlus = false;
};
std::vector<GainRow> getUpgradeInfoData(int64_t bid, int64_t iid, bool isStar = false);
std::vector<GainRow> getUpgradeStarInfoData(int64_t bid, int64_t iid);
std::vector<GainRow> getUpgradeStatueBraveInfoData(int64_t bid, int64_t iid);

/// The next building, technology or soldier that it unlocks, and at which level.
struct Unlocked {
    int64_t id = 0;
    int level = 0;
    bool isFarOff = false;  // a technology to which other research leads first
    int others = 0;         // that come together with it
};
std::optional<Unlocked> getNextUnlockedInfo(int64_t bid, int lv);
struct IconText {
    std::string name, des;
};  // keys
IconText getInfoByIconName(std::string_view name);
}  // namespace buildMoreInfoRead
