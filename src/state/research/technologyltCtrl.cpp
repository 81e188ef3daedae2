#include "state/research/technologyltCtrl.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/technologyDef.h"
#include "engine/store/table.h"

static const engine::Table<technologyltCtrl::Technology> table("technologies");
static const engine::Table<technologyltCtrl::Level> levels("technologyLevels");

void technologyltCtrl::Tree::read(const engine::Cells& cells) {
    std::string rgb = "ffffff";
    cells(NAMED(layout, title, build, starbuild, edition)), cells("colour", rgb);
    colour = std::strtoll(rgb.c_str(), nullptr, 16);
}

const technologyltCtrl::Tree* technologyltCtrl::tree(std::string_view category) {
    static const engine::Table<Tree> trees("technologyTrees");
    const Tree* found = trees.find(category);
    return found && (found->edition.empty() || found->edition == byEdition("yul", "wib")) ? found : nullptr;
}

const std::vector<technologyltCtrl::Technology>& technologyltCtrl::technologies() { return table.rows(); }
const std::vector<const technologyltCtrl::Technology*>& technologyltCtrl::technologiesWith(int64_t effect) {
    static std::map<int64_t, std::vector<const Technology*>> byEffect;
    static int generation = -1;
    if (std::exchange(generation, engine::tableGeneration()) != engine::tableGeneration()) {
        byEffect.clear();
        for (const Technology& each : technologies()) byEffect[each.effect].push_back(&each);
    }
    return byEffect[effect];
}
const technologyltCtrl::Technology* technologyltCtrl::technology(int64_t tid) { return table.find(tid); }
const technologyltCtrl::Level* technologyltCtrl::level(int64_t tid, int lv) { return levels.find(tid * 100 + lv); }

int64_t technologyltCtrl::queueType(const Technology& technology) {
    if (technology.category == "process") return gQueueTypeDef::craft_study;
    if (technology.category == "nebula") return gQueueTypeDef::nebula_palace_technology;
    return technology.category.starts_with("war") ? gQueueTypeDef::war_tech_research : gQueueTypeDef::technology_upgrade_queue;
}

int64_t technologyltCtrl::queueType(int64_t tid) {
    const Technology* found = technology(tid);
    return found ? queueType(*found) : gQueueTypeDef::technology_upgrade_queue;
}
