#pragma once
#include <string>
#include <vector>

#include "app/records/itemStack.h"

namespace engine {
class Cells;
}

/// How activities are shown: res/tables/activities.csv. A row with a `classtype` is another look of the same activity.
namespace activityTimeRead {
struct Row {
    int64_t id = 0;
    int classtype = 0;
    std::string name, des;  // text keys; by default activity_name_<id> and the name's with _des
    std::string icon, bg;   // by default icon_activity_<id>.png and bg_activity_<id>.png
    int beginorde = 0, prepareorder = 0, classify = 0;
    bool inWar = false;
    int64_t group = 0;
    std::vector<ItemStack> rewards;
    void read(const engine::Cells& cells);
};
const std::vector<Row>& rows();
/// That look, else the plain one; for an id without a row, the defaults.
Row rowOf(int64_t id, int classtype = 0);

inline std::string getActivityNameByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).name; }  // a text key
std::string getActivityDesByID(int64_t id, int classtype = 0);                                               // in words; may be empty
inline std::string getActivityIconByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).icon; }
inline std::string getActivityBgByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).bg; }
inline bool getActivityEnemyShowByID(int64_t id) { return rowOf(id).inWar; }
}  // namespace activityTimeRead
