#include "screens/army/troopFlagSingle.h"

#include "base/constants/armyDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/army/camp/soldiersCampView.h"
#include "state/army/armyCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/sound.h"

using engine::part;
using engine::Text;

namespace {
constexpr size_t inBlockLine = 4;
constexpr float lineHeight = 290, columnWidth = 155, firstColumn = 552.5f, betweenGroups = 10;

const armyCtrl& blocksArmy() { return VeskDGetCtrl<armyCtrl>(); }
int64_t inCity(ItemId id) { return blocksArmy().getArmyCount(id, ARMY_OPTYPE::NORMAL_ARMY); }
size_t linesOf(size_t kinds) { return (kinds + inBlockLine - 1) / inBlockLine; }

template <class Groups>
auto valuesOf(Groups groups) {
    std::vector<typename Groups::mapped_type> values;
    for (auto& [key, group] : groups) values.push_back(std::move(group));
    return values;
}
}  // namespace

/// A group for each class, its highest levels first.
std::vector<troopFlagSingle::Group> troopFlagSingle::soldierGroups() {
    std::map<ItemId, Group> classes;
    for (const ItemId id : blocksArmy().getArmyIDList())
        if (inCity(id) > 0) classes[id % 1000 / 100].push_back(id);
    for (auto& [armyClass, kinds] : classes) std::ranges::sort(kinds, {}, [](ItemId id) { return std::pair(-(id % 100), id % 1000); });
    return valuesOf(std::move(classes));
}

/// A group for each level, the highest first.
std::vector<troopFlagSingle::Group> troopFlagSingle::trapGroups() {
    std::map<ItemId, Group, std::greater<>> levels;
    for (const auto& [id, count] : blocksArmy().getTrapList()) levels[id / 100 * 100 + id % 10].push_back(id);
    return valuesOf(std::move(levels));
}

void troopFlagSingle::initData(bool showsSoldiers) {
    constexpr float caption = 30, belowTraps = 15;
    node().removeChildren();
    const std::vector<Group> groups = showsSoldiers ? soldierGroups() : trapGroups();
    size_t lines = 0;
    int64_t soldiers = 0;
    for (const Group& group : groups) {
        lines += linesOf(group.size());
        for (const ItemId id : group) soldiers += inCity(id);
    }
    meHeigh_ = groups.empty() ? 0 : lineHeight * float(lines) + betweenGroups * float(groups.size() - 1) + (showsSoldiers ? caption : 0);
    if (!showsSoldiers) meHeigh_ += belowTraps;
    node().setSize({640, meHeigh_});
    addCells(groups, !showsSoldiers, meHeigh_ - (showsSoldiers ? caption : 0));
    if (!showsSoldiers || groups.empty()) return;
    auto& text = node().add(engine::create<Text>());
    text.name = "Text_armyInCity";
    text.setStyle({.size = 22, .align = engine::Align::Centre});
    text.setAnchor({0.5f, 1});
    text.setPosition({320, meHeigh_ - 5});
    text.setText(i18n("common_text_1166", {{"have", soldiers}}));
}

float troopFlagSingle::getPanelHeight() const { return meHeigh_ + 20; }

void troopFlagSingle::addCells(const std::vector<Group>& groups, bool areTraps, float top) {
    for (const Group& group : groups) {
        if (&group != &groups.front()) {
            auto& line = node().add(engine::create<engine::Image>());
            line.setFrame("frame_build_armyinfo_line.png");
            line.setSize({630, 5});
            line.setAnchor({0.5f, 0.5f});
            line.setPosition({320, top + betweenGroups / 2});
        }
        for (size_t i = 0; i < group.size(); ++i) {
            engine::Node& cell = node().add(createItem(group[i], areTraps));
            const float x = VeskDFPosX(firstColumn - columnWidth * float(i % inBlockLine));
            cell.setPosition({x, top - lineHeight * (float(i / inBlockLine) + 0.5f)});
        }
        top -= lineHeight * float(linesOf(group.size())) + betweenGroups;
    }
}

engine::Ref<engine::Node> troopFlagSingle::createItem(ItemId id, bool isTrap) const {
    const auto cell = engine::loadLayout("troopFlagItem");
    const int warLevel = isTrap ? 0 : armyDesRead::getWarLv(id);
    cell->tag = id;
    cell->setAnchor({0.5f, 0.5f});
    worldMapDefine::showOncePainted(part<engine::Image>(*cell, "Image_army"), armyDesRead::getPortrait(id), 0.3f);
    part<engine::Sprite>(*cell, "Sprite_lv").setFrame(isTrap ? armyDesRead::getTrapLvImg(id) : armyDesRead::getLvImg(id));
    part<Text>(*cell, "Text_num").setText(formatnumberthousands(inCity(id)));
    part(*cell, "Node_war").setVisible(warLevel > 0);
    part<Text>(*cell, "Text_warLv").setText(std::to_string(warLevel));
    engine::onTap(*cell, [id, isTrap](engine::Touch&) { armyItemClick(id, isTrap); });
    return cell;
}

void troopFlagSingle::armyItemClick(ItemId id, bool isTrap) {
    VeskDPlaySound();
    if (!isTrap && VeskDGetCtrl<cityCtrl>().getBuildCellList(armyDesRead::getBuildID(id)).empty()) return;
    const auto camp = engine::create<soldiersCampView>();
    if (!camp->show()) return;
    camp->initDataWithArmyID(id, isTrap ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS);
    camp->showInfoNode();
}
