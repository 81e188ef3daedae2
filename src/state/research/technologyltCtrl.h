#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// What the tables say of technologies.
namespace technologyltCtrl {
using Levels = std::vector<std::pair<int64_t, int64_t>>;

struct Technology {
    int64_t tid = 0;
    std::string category;  // TECHNOLOGY_ATTR
    std::string icon;
    int64_t effect = 0;  // gBuffEffect
    int64_t value = 0;   // of each level, per mille
    bool plain = false;  // the value is a number, not a share
    int maxLevel = 1;
    int type = 0;          // gTechnologyType or our own number, by which rules ask for it
    bool special = false;  // its levels are told in words, not in figures

    COLUMNS(tid, category, icon, effect, value, plain, maxLevel, type, special)
};
struct Level {
    int64_t id = 0;  // technology * 100 + level
    Levels build, starbuild, tech;
    std::vector<ItemStack> resources, wartool;
    int64_t time = 0, power = 0;

    COLUMNS(id, build, starbuild, tech, resources, wartool, time, power)
};
/// A category: how it is shown, and what opens it.
struct Tree {
    std::string layout, title;
    int64_t colour = 0;  // 0xrrggbb
    Levels build, starbuild;
    std::string edition;  // the only one that has it; empty: both

    void read(const engine::Cells& cells);
};
const Tree* tree(std::string_view category);    // null for one that this edition lacks
const std::vector<Technology>& technologies();  // of both editions
const std::vector<const Technology*>& technologiesWith(int64_t effect);
const Technology* technology(int64_t tid);  // null for an unknown one
const Level* level(int64_t tid, int lv);    // null outside its levels
int64_t queueType(const Technology& technology);
int64_t queueType(int64_t tid);  // the college's for an unknown one
}  // namespace technologyltCtrl
