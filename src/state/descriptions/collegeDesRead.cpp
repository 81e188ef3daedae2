#include "state/descriptions/collegeDesRead.h"

#include "base/text/i18n.h"
#include "state/research/technologyltCtrl.h"

static std::string technologyText(std::string_view what, int64_t tid) {
    const std::string key = "college_" + std::string(what) + "_" + std::to_string(tid);
    return hasText(key) ? i18n(key) : "";
}

std::string collegeDesRead::getName(int64_t tid) { return technologyText("name", tid); }
std::string collegeDesRead::getDes(int64_t tid) { return technologyText("des", tid); }

std::string collegeDesRead::getIcon(int64_t tid) {
    const auto* technology = technologyltCtrl::technology(tid);
    return technology ? technology->icon + ".png" : "";
}

std::string collegeDesRead::getBg(int64_t tid) { return "frame_tech_" + getType(tid) + ".png"; }

int64_t collegeDesRead::getFight(int64_t tid, int level) {
    const auto* technology = technologyltCtrl::technology(tid);
    const auto* row = technology ? technologyltCtrl::level(tid, std::min(level, technology->maxLevel)) : nullptr;
    return row ? row->power : 0;
}

std::string collegeDesRead::getType(int64_t tid) {
    const auto* technology = technologyltCtrl::technology(tid);
    return technology ? technology->category : "";
}

std::vector<int64_t> collegeDesRead::getTree(std::string_view category) {
    std::vector<int64_t> tree;
    for (const auto& technology : technologyltCtrl::technologies())
        if (technology.category == category) tree.push_back(technology.tid);
    return tree;
}

static const technologyltCtrl::Tree& treeOrNone(std::string_view category) {
    static const technologyltCtrl::Tree none;
    const auto* tree = technologyltCtrl::tree(category);
    return tree ? *tree : none;
}

collegeDesRead::Title collegeDesRead::getTypeTitleIcon(std::string_view category) {
    const auto& tree = treeOrNone(category);
    return {i18n(tree.title), getTechTypeIcon(category), "btn_tech_" + std::string(category) + ".png",
            engine::Colour::hex(uint32_t(tree.colour))};
}

bool collegeDesRead::isSpecialShow(int64_t tid) {
    const auto* technology = technologyltCtrl::technology(tid);
    return technology && technology->special;
}

collegeDesRead::SpecialDes collegeDesRead::getSpecialDes(int64_t tid, int level) {
    const std::string stem = "college_special_" + std::to_string(tid);
    return {stem + std::to_string(level - 1), stem + std::to_string(level)};
}

int collegeDesRead::getColorID(int64_t tid) {
    constexpr size_t before = std::string_view("icon_statue_craft_").size();
    const std::string icon = getIcon(tid);
    return icon.size() > before ? std::atoi(icon.substr(before, 2).c_str()) : 0;
}

std::string_view collegeDesRead::getColorByID(int colorID) {
    static constexpr std::string_view colours[] = {"", "green", "blue", "purple", "orange", "red"};
    return 0 < colorID && colorID < std::ssize(colours) ? colours[colorID] : "";
}

std::string collegeDesRead::getTechTypeName(std::string_view type) { return treeOrNone(type).title; }
std::string collegeDesRead::getTechTypeIcon(std::string_view type) { return "icon_tech_" + std::string(type) + ".png"; }
collegeDesRead::Needs collegeDesRead::getTechTypeBuild(std::string_view type) { return treeOrNone(type).build; }
collegeDesRead::Needs collegeDesRead::getTechTypeStarBuild(std::string_view type) { return treeOrNone(type).starbuild; }
