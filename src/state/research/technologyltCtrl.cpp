#include "state/research/technologyltCtrl.h"

#include "app/constdef/queueTypeDef.h"
#include "app/constdef/technologyDef.h"
#include "engine/store/table.h"

namespace {
struct TechnologyRow : technologyltCtrl::Technology {
    void read(const engine::Cells& cells) {
        cells("tid", tid);
        cells("category", category);
        cells("icon", icon);
        cells("effect", effect);
        cells("value", value);
        cells("plain", plain);
        cells("maxLevel", maxLevel);
        cells("type", type);
    }
};

struct LevelRow : technologyltCtrl::Level {
    void read(const engine::Cells& cells) {
        cells("id", id);
        cells("build", build);
        cells("starbuild", starbuild);
        cells("tech", tech);
        readStacks(cells, "resources", resources);
        readStacks(cells, "wartool", wartool);
        cells("time", time);
        cells("power", power);
    }
    static void readStacks(const engine::Cells& cells, std::string_view column, std::vector<ItemStack>& field) {
        technologyltCtrl::Levels pairs;
        cells(column, pairs);
        for (const auto& [id, count] : pairs) field.push_back({id, count});
    }
};
const engine::Table<TechnologyRow> table("technologies");
const engine::Table<LevelRow> levels("technologyLevels");
}  // namespace

const std::vector<technologyltCtrl::Technology>& technologyltCtrl::technologies() {
    static std::vector<Technology> plain;
    static int generation = -1;
    if (generation != engine::tableGeneration()) {
        plain.assign(table.rows().begin(), table.rows().end());
        generation = engine::tableGeneration();
    }
    return plain;
}

const technologyltCtrl::Technology* technologyltCtrl::technology(int64_t tid) { return table.find(tid); }
const technologyltCtrl::Level* technologyltCtrl::level(int64_t tid, int lv) { return levels.find(tid * 100 + lv); }

int64_t technologyltCtrl::queueType(const Technology& technology) {
    if (technology.category == "process") return gQueueTypeDef::craft_study;
    if (technology.category == "nebula") return gQueueTypeDef::nebula_palace_technology;
    return technology.category.starts_with("war") ? gQueueTypeDef::war_tech_research : gQueueTypeDef::technology_upgrade_queue;
}
