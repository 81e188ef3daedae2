#include "state/research/technologyltCtrl.h"

#include "app/constdef/queueTypeDef.h"
#include "app/constdef/technologyDef.h"
#include "engine/store/table.h"

static const engine::Table<technologyltCtrl::Technology> table("technologies");
static const engine::Table<technologyltCtrl::Level> levels("technologyLevels");

void technologyltCtrl::Technology::read(const engine::Cells& cells) {
    cells("tid", tid);
    cells("category", category);
    cells("icon", icon);
    cells("effect", effect);
    cells("value", value);
    cells("plain", plain);
    cells("maxLevel", maxLevel);
    cells("type", type);
}

void technologyltCtrl::Level::read(const engine::Cells& cells) {
    Levels costs, tools;
    cells("id", id);
    cells("build", build);
    cells("starbuild", starbuild);
    cells("tech", tech);
    cells("resources", costs);
    cells("wartool", tools);
    cells("time", time);
    cells("power", power);
    for (const auto& [resource, count] : costs) resources.push_back({resource, count});
    for (const auto& [item, count] : tools) wartool.push_back({item, count});
}

const std::vector<technologyltCtrl::Technology>& technologyltCtrl::technologies() { return table.rows(); }
const technologyltCtrl::Technology* technologyltCtrl::technology(int64_t tid) { return table.find(tid); }
const technologyltCtrl::Level* technologyltCtrl::level(int64_t tid, int lv) { return levels.find(tid * 100 + lv); }

int64_t technologyltCtrl::queueType(const Technology& technology) {
    if (technology.category == "process") return gQueueTypeDef::craft_study;
    if (technology.category == "nebula") return gQueueTypeDef::nebula_palace_technology;
    return technology.category.starts_with("war") ? gQueueTypeDef::war_tech_research : gQueueTypeDef::technology_upgrade_queue;
}
