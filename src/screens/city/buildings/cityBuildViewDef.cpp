/*
 * Answers how the city is drawn from a table of pieces, a table of ring offsets and constants in
 * the code. views() reads the pieces once per table generation and sorts them by building or
 * bubble key; ViewCfg::find() then looks up one piece by name. The rest are plain lookups that
 * turn a level, site index, building id or turret model into a look or a place, with an answer for
 * unknown input too.
 */
#include "screens/city/buildings/cityBuildViewDef.h"

#include <map>

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "engine/store/table.h"
#include "ui/playerFacts.h"

using engine::Value;
using engine::Vec2;

namespace {
constexpr int64_t firstBubble = 100000;

/// The badge, its number and the mark of a possible upgrade stand together.
void addLevelGroup(const ViewItem& badge, std::vector<ViewItem>& to) {
    // A badge at (110, -17) puts the mark at (156, 5) and the number at (130, -16). The z steps
    // keep the mark above the badge and the number above both.
    const auto places = cityBuildViewDef::levelPlaces(badge.offset.value_or(Vec2(110, -17)));
    const float z = badge.zOrder.value_or(0);
    to.push_back({.nodeType = "sprite",
                  .nodeName = "imgUpgrade",
                  .nodeImg = "icon_main_build_upgrade.png",
                  .alone = true,
                  .offset = places.mark,
                  .zOrder = z + 1});
    to.push_back({.nodeType = "sprite",
                  .nodeName = "buildLvBg",
                  .nodeImg = "icon_main_build_lv.png",
                  .alone = true,
                  .offset = places.badge,
                  .zOrder = z});
    to.push_back({.nodeType = "text",
                  .nodeName = "textLv",
                  .offset = places.text,
                  .zOrder = z + 2,
                  .more = {{"default", "0"}, {"fontSize", 18}, {"skewY", 25}, {"color", Value::list({235, 255, 20})}}});
}

struct RingPlace {
    Vec2 offset{0}, byzantine{0};  // which is the same where the table gives no other
    void read(const engine::Cells& cells) {
        cells("x", offset.x), cells("y", offset.y);
        // The copy must stand between the two reads: after x and y are known, before the byzantine
        // columns may replace it.
        byzantine = offset;
        cells("byzantineX", byzantine.x), cells("byzantineY", byzantine.y);
    }
};
const engine::Table<RingPlace> ringPlaces("ringButtons");

const std::map<int64_t, ViewCfg>& views() {
    // Older generations are never erased, and map entries keep their address, so a ViewCfg pointer
    // handed out before a reload stays valid.
    static std::map<int, std::map<int64_t, ViewCfg>> read;  // by generation; buildings hold those with which they were made
    const auto [place, isNew] = read.try_emplace(engine::tableGeneration());
    std::map<int64_t, ViewCfg>& all = place->second;
    if (!isNew) return all;
    engine::readTable("cityViews", [&all](const engine::Cells& cells, std::string_view) {
        ViewItem item;
        std::vector<int64_t> keys;
        std::string group;
        float x = 0, y = 0, z = 0;
        bool added = false;
        cells("view", keys), cells("added", added), cells("name", item.nodeName), cells("type", item.nodeType),
            cells("image", item.nodeImg);
        cells("group", group), cells("x", x), cells("y", y), cells("z", z), cells("more", item.more);
        item.alone = group.empty(), item.batchKey = group;
        item.offset = Vec2(x, y), item.zOrder = z;
        // A row may name several views and is copied into each; a level row becomes three pieces
        // there instead of one.
        for (const int64_t key : keys) {
            auto& list = added ? all[key].otherView : all[key].baseView;
            if (item.nodeType == "level") addLevelGroup(item, list);
            else list.push_back(item);
        }
    });
    return all;
}
}  // namespace

const ViewItem* ViewCfg::find(std::string_view nodeName) const {
    for (const auto* list : {&otherView, &baseView})
        for (const ViewItem& item : *list)
            if (item.nodeName == nodeName) return &item;
    return nullptr;
}

namespace cityBuildViewDef {
const ViewCfg* getBuildViewCfg(int64_t key) {
    const auto found = views().find(key);
    return found == views().end() ? nullptr : &found->second;
}
// Bubbles share the map with buildings: type 7 is looked up as key 100007.
const ViewCfg* getBuildTopCfg(int topType) { return getBuildViewCfg(firstBubble + topType); }

const Models tblViewModelFarm = {{0, 2, 1}, {3, 5, 2}, {6, 10, 3}, {11, 14, 4}, {15, 30, 5}};
// Copied from the farm's table during start-up, so it has to stay below it; tblViewModelTurret
// depends on the wall's table in the same way.
const Models tblViewModelSawMill = tblViewModelFarm;
const Models tblViewModelWall = {{0, 2, 1}, {3, 6, 2}, {7, 10, 3}, {11, 14, 4}, {15, 130, 5}};
const Models tblViewBZTModelWall = {{0, 2, 1}, {3, 6, 2}, {7, 10, 3}, {11, 14, 4}, {15, 30, 5}, {31, 79, 6}, {80, 129, 7}, {130, 130, 8}};
const Models tblViewModelTurret = tblViewModelWall;

// Ranges include both ends. A level in no range takes the highest look of the ranges below it:
// with the farm's table level 4 gives 2, level 40 gives 5 and a negative level gives 1.
int getViewModelByLv(int lv, const Models& models) {
    int below = 1;
    for (const ModelRow& row : models) {
        if (row.minLv <= lv && lv <= row.maxLv) return row.viewModel;
        if (row.maxLv < lv) below = std::max(below, row.viewModel);
    }
    return below;
}
// Level 130 still gives 5, but 131 gives 1, where getViewModelByLv() would have kept 5.
int getCityWallModelByLv(int lv) { return lv > tblViewModelWall.back().maxLv ? 1 : getViewModelByLv(lv, tblViewModelWall); }

LvPos levelPlaces(Vec2 badge) { return {badge, badge + Vec2(46, 22), badge + Vec2(20, 1)}; }

std::optional<LvPos> getBuildLvPosByIndex(int64_t buildIndex) {
    using namespace cityBuildConstDef::buildIndexDef;
    const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
    switch (buildIndex) {
        case 1051:
        case 1057:
        case 1058:
        case 1059:
        case 1061:
        case 1062:
        case 1063:
        case 1067:
            return levelPlaces({82, -25});
        case 1056:
        case 1060:
        case 1064:
        case 1065:
        case 1066:
            return levelPlaces({23, -53});
        case index_TurretL:
            // For the byzantine faction both turret badges have a y smaller by 70.
            return levelPlaces({43, byzantine ? -163 : -93});
        case index_TurretR:
            return levelPlaces({35, byzantine ? -155 : -85});
        case index_NebulaHall:
            return levelPlaces({180, -65});
        default:
            return {};
    }
}

Vec2 getBuildTipOffset(int64_t bid) {
    const RingPlace* place = ringPlaces.find(bid);
    // A building without a row gets no shift.
    if (!place) return Vec2(0);
    return VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE ? place->byzantine : place->offset;
}

std::optional<Lamp> getCurrentLampByModel(int model) {
    static const Lamp lamps[] = {{"", {81.5f, 47}, -90, {90, 184.5f}, {245.5f, 260}},
                                 {"", {79.5f, 47}, 0, {88, 193}, {244, 270}},
                                 {"", {63.5f, 45}, 0, {73, 183}, {221, 255}},
                                 {"", {65.5f, 42.5f}, 0, {73.5f, 185.5f}, {223, 258.5f}},
                                 {"", {66, 28.5f}, 0, {74.5f, 171.5f}, {223, 244.5f}},
                                 {"", {68.5f, 39}, 0, {74.5f, 182}, {214.5f, 250.5f}},
                                 {"", {68.75f, 59.75f}, 0, {125.5f, 231}, {276.5f, 303.5f}},
                                 {"", {66, 65}, 0, {67, 238}, {288, 346}}};
    if (model < 1 || model > 8) return {};
    // A copy is filled in, so the shared array stays unchanged; model 7 takes the entry at index 6
    // and the name jianta_lv_7.png.
    Lamp lamp = lamps[model - 1];
    lamp.png = "jianta_lv_" + std::to_string(model) + ".png";
    return lamp;
}
}  // namespace cityBuildViewDef
