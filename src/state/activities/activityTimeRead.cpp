#include "state/activities/activityTimeRead.h"

#include "base/constants/edition.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"

namespace activityTimeRead {
static const engine::Table<Row> table("activities");

static void fillDefaults(Row& row) {
    const std::string id = std::to_string(row.id);
    if (row.name.empty()) row.name = "activity_name_" + id;
    if (row.des.empty()) row.des = row.name + "_des";
    if (row.icon.empty()) row.icon = "icon_activity_" + id + ".png";
    if (row.bg.empty()) row.bg = "bg_activity_" + id + ".png";
}

static void chooseByEdition(std::string& cell) {
    if (const size_t bar = cell.find('|'); bar != cell.npos) cell = IsArClient() ? cell.substr(0, bar) : cell.substr(bar + 1);
}

bool Row::isInThisEdition() const { return edition.empty() || edition == byEdition("yul", "wib"); }

void Row::read(const engine::Cells& cells) {
    cells(NAMED(id, classtype, card, name, des, cardDes, icon, bg, beginorde, prepareorder, classify, inWar, group, rewards, edition,
                opensWith, curState, phase));
    for (std::string* cell : {&name, &icon, &bg}) chooseByEdition(*cell);
    fillDefaults(*this);
}

const std::vector<Row>& rows() { return table.rows(); }
const Row* find(int64_t id) { return table.find(id); }

Row rowOf(int64_t id, int classtype) {
    if (classtype)
        for (const Row& row : rows())
            if (row.id == id && row.classtype == classtype) return row;
    if (const Row* plain = table.find(id)) return *plain;
    Row unknown{.id = id};
    fillDefaults(unknown);
    return unknown;
}

std::string getActivityDesByID(int64_t id, int classtype) {
    const std::string key = rowOf(id, classtype).des;
    return hasText(key) ? i18n(key) : "";
}
}  // namespace activityTimeRead
