#include "state/city/cityltCtrl.h"

#include "base/constants/buildDef.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"

using engine::Cells;

namespace {
const engine::Table<cityltCtrl::Building> buildingTable("buildings");
const engine::Table<cityltCtrl::Level> levelTable("buildingLevels"), starTable("buildingStars");
const engine::Table<cityltCtrl::Area> areaTable("cityAreas");

int64_t columnOf(const cityltCtrl::Level* level, std::string_view column) {
    if (!level) return 0;
    static constexpr std::pair<std::string_view, int> gains[] = {
        {"output", gBuildGain::OUTPUT},
        {"capacity", gBuildGain::CAPACITY},
        {BUILD_LVINFO::ATTACK, gBuildGain::ATTACK},
        {BUILD_LVINFO::DEFENSE, gBuildGain::DEFENSE},
        {BUILD_LVINFO::LIFE, gBuildGain::LIFE},
    };
    for (const auto& [name, gain] : gains)
        if (name == column) return level->gain(gain);
    if (column == BUILD_LVINFO::COSTTIME || column == BUILD_LVINFO::BUILDTIME) return level->costTime;
    if (column == BUILD_LVINFO::EXP) return level->exp;
    if (column == BUILD_LVINFO::POWER) return level->power;
    if (column == BUILD_LVINFO::KINGDOMLV) return level->kingdomLv;
    if (column == BUILD_LVINFO::NEBULATOWER) return level->nebulatower;
    return 0;
}
}  // namespace

int64_t cityltCtrl::Level::gain(int kind) const {
    for (const auto& [which, value] : gains)
        if (which == kind) return value;
    return 0;
}

const std::vector<cityltCtrl::Building>& cityltCtrl::buildings() { return buildingTable.rows(); }
const std::vector<cityltCtrl::Area>& cityltCtrl::areas() { return areaTable.rows(); }

const cityltCtrl::Building* cityltCtrl::building(int64_t bid) { return buildingTable.find(bid); }

const cityltCtrl::Area* cityltCtrl::getOpenGoundInfo(int64_t areaid) { return areaTable.find(areaid); }

const cityltCtrl::Level* cityltCtrl::level(int64_t bid, int lv) { return levelTable.find(bid * 1000 + lv); }
const cityltCtrl::Level* cityltCtrl::starLevel(int64_t bid, int starLv) { return starTable.find(bid * 1000 + starLv); }

int64_t cityltCtrl::buildAttr(int64_t bid, std::string_view column) {
    const Building* row = building(bid);
    if (!row) return 0;
    const std::pair<std::string_view, int64_t> columns[] = {
        {BUILD_ATTR::BID, row->bid},
        {BUILD_ATTR::BTYPE, row->btype},
        {BUILD_ATTR::BMAXCOUNT, row->bmaxcount},
        {BUILD_ATTR::ISDEMOLISH, row->isdemolish},
        {BUILD_ATTR::ISEXCHANGE, row->isexchange},
        {BUILD_ATTR::ISBUILD, row->isbuild},
        {BUILD_ATTR::ISUPGRADE, row->isupgrade},
        {BUILD_ATTR::INITLV, row->initlv},
        {BUILD_ATTR::MAXLV, row->maxlv},
        {BUILD_ATTR::OPENWL, row->openwl},
        {BUILD_ATTR::OPENSTAR, row->openstar},
        {BUILD_ATTR::MAXSTARLV, row->maxstarlv},
        {BUILD_ATTR::ADDMAXSTARLV, row->addmaxstarlv},
    };
    for (const auto& [name, value] : columns)
        if (name == column) return value;
    return 0;
}

int64_t cityltCtrl::buildLvInfo(int64_t bid, int lv, std::string_view column) { return columnOf(level(bid, lv), column); }
int64_t cityltCtrl::buildStarLvInfo(int64_t bid, int starLv, std::string_view column) { return columnOf(starLevel(bid, starLv), column); }

bool cityltCtrl::isOpenWL(int64_t bid) {
    const Building* row = building(bid);
    return row && row->openwl;
}

bool cityltCtrl::isOpenStar(int64_t bid) {
    const Building* row = building(bid);
    return row && row->openstar;
}

/// The same at all levels: gold mines bring a great lord no more than a small one.
int64_t cityltCtrl::getBoostGold(int64_t bid, int, int) {
    const Building* field = building(bid);
    return field ? field->boost : 0;
}

// --- Stars

namespace {
constexpr int starsInQuality = 8, qualities = 15;
constexpr int stepStars[] = {0, 1, 20, 40, 60, 80};
}  // namespace

cityltCtrl::Quality cityltCtrl::getQualityByStarLv(int starLv) {
    const int stars = std::max(starLv, 1) - 1;
    return {std::min(stars / starsInQuality + 1, qualities), stars % starsInQuality + 1};
}

std::string cityltCtrl::getStarBraveStatueLvStr(int starLv) {
    const auto [quality, level] = getQualityByStarLv(starLv);
    const std::string name = "Soldiers_armor_qualityName_" + std::string(quality < 10 ? "0" : "") + std::to_string(quality);
    return i18n("Soldiers_armor_text_60", {{"quality", i18n(name)}, {"lv", level}});
}

int cityltCtrl::getBuildStarColor(int starLv, int64_t) {
    int step = 0;
    while (step + 1 < int(std::size(stepStars)) && stepStars[step + 1] <= starLv) ++step;
    return step;
}

int cityltCtrl::getBuildStarLv(int step, int64_t) { return stepStars[std::clamp(step, 0, int(std::size(stepStars)) - 1)]; }
std::string cityltCtrl::getBuildStarImageByColor(int image) {
    return "icon_build_star_0" + std::to_string(std::clamp(image, 1, 6)) + ".png";
}
std::string cityltCtrl::getBuildStarImage(int starLv) { return getBuildStarImageByColor(getBuildStarColor(starLv, 0) + 1); }
std::string cityltCtrl::getBuildStarLight(int starLv, int64_t bid) {
    return "light_build_star_0" + std::to_string(getBuildStarColor(starLv, bid)) + ".png";
}
