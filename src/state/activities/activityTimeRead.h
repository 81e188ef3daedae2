#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"

namespace engine {
class Cells;
}

/// How activities are shown: res/tables/activities.csv. A row with a `classtype` is another look of the same activity.
/// Names and pictures may differ by edition: `yul's|wib's`.
namespace activityTimeRead {
struct Row {
    int64_t id = 0;
    int classtype = 0;
    std::string card;       // how its card is made (cardRegistry.cpp); `own` has a builder, empty has no card
    std::string edition;    // yul or wib, for an id that only one of them has
    std::string cardDes;    // what the card carries as its description: a text key, `blank` or `empty`; by default its name
    std::string name, des;  // text keys; by default activity_name_<id> and the name's with _des
    std::string icon, bg;   // by default icon_activity_<id>.png and bg_activity_<id>.png
    int beginorde = 0, prepareorder = 0, classify = 0;
    bool inWar = false;
    int64_t group = 0;
    std::vector<ItemStack> rewards;
    // So that the cheat `activity` alone gives its card: the activity that it moves along, and the `curState` and `phase` it begins with.
    int64_t opensWith = 0;
    int curState = 0, phase = 0;
    bool isInThisEdition() const;
    void read(const engine::Cells& cells);
};
const std::vector<Row>& rows();
const Row* find(int64_t id);  // the plain look; null without a row
/// That look, else the plain one; for an id without a row, the defaults.
Row rowOf(int64_t id, int classtype = 0);

inline std::string getActivityNameByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).name; }  // a text key
std::string getActivityDesByID(int64_t id, int classtype = 0);                                               // in words; may be empty
inline std::string getActivityIconByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).icon; }
inline std::string getActivityBgByID(int64_t id, int classtype = 0) { return rowOf(id, classtype).bg; }
inline bool getActivityEnemyShowByID(int64_t id) { return find(id) && find(id)->inWar; }
}  // namespace activityTimeRead
