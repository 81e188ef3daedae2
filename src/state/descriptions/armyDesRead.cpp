#include "state/descriptions/armyDesRead.h"

#include "base/constants/armyDef.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/text/language.h"
#include "state/army/armyltCtrl.h"
#include "state/city/city.h"
#include "state/realm/realm.h"

static constexpr int highest = 10;  // beyond it troops have war levels

std::string VeskDGetLvImg(int level) {
    return (engine::readsRightToLeft() ? "icon_army_level_" : "icon_army_level_Roman_") + std::to_string(level) + ".png";
}

std::string armyDesRead::getName(ItemId id) {
    const std::string key = "army_name_" + std::to_string(id % 1000);
    return hasText(key) ? i18n(key) : "";
}
std::string armyDesRead::getClassName(int type) { return i18n("army_name_class" + std::to_string(type)); }

std::string armyDesRead::getDes(ItemId id) {
    static constexpr ItemId first[] = {0, 401, 501, 601, 701, 801, 801, 801, 906};  // all of a kind are told of alike
    const std::string key = "army_des_" + std::to_string(first[armyltCtrl::getSoldierType(id)]);
    return hasText(key) ? i18n(key) : "";
}

std::string armyDesRead::getIcon(ItemId id, bool hashForm) {
    return (hashForm ? "#armyicon_s_" : "armyicon_s_") + std::to_string(id % 1000) + ".png";
}
std::string armyDesRead::getPortrait(ItemId id) { return "armyicon_b_" + std::to_string(id % 1000) + ".png"; }
std::string armyDesRead::getLvImg(ItemId id) { return VeskDGetLvImg(std::clamp(armyltCtrl::getArmyTypeAndLv(id).level, 1, highest)); }
std::string armyDesRead::getTrapLvImg(ItemId id) { return getLvImg(id); }
int armyDesRead::getWarLv(ItemId id) { return std::max(0, armyltCtrl::getArmyTypeAndLv(id).level - highest); }

int64_t armyDesRead::getBuildID(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    return troop ? troop->barrackID : 0;
}

int64_t armyDesRead::getFreeWeightAndSp(ItemId id) { return int64_t(armyltCtrl::withSkills(id, ARMY_ATTR::FREE_WEIGHT)); }

std::string armyDesRead::getTip(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    return troop && troop->tip ? i18n("army_tip_" + std::to_string(troop->tip)) : "";
}

int armyDesRead::getStarchange(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    return troop ? troop->starchange : 0;
}

bool armyDesRead::hasStarArmyEffect(ItemId id) {
    if (armyltCtrl::isWarframeArmyID(id)) return true;
    const BuildCell* camp = Realm::seen().player<City>().highest(getBuildID(id));
    return camp && getStarchange(id) && camp->starLv >= getStarchange(id);
}

namespace {
struct Suit {
    armyDesRead::SuitConfig config;
    int level = 1;  // from which it holds
    void read(const engine::Cells& cells) {
        cells("level", level);
        cells("scale", config.scale);
        cells("x", config.offset.x);
        cells("y", config.offset.y);
        config.scale_bzt = config.scale, config.offset_bzt = config.offset;
        cells("byzantineScale", config.scale_bzt);
        cells("byzantineX", config.offset_bzt.x);
        cells("byzantineY", config.offset_bzt.y);
    }
};
}  // namespace

armyDesRead::SuitConfig armyDesRead::getArmySuitConfig(int64_t bid, int level) {
    static const engine::Table<Suit> suits("armySuits");
    const Suit* suit = suits.find(bid);
    return suit && level >= suit->level ? suit->config : SuitConfig{};
}

// --- Skills

std::vector<int64_t> armyDesRead::getSkill(ItemId id) {
    const auto* troop = armyltCtrl::troop(id);
    return troop ? troop->speciality : std::vector<int64_t>{};
}

/// All levels of a skill are called alike.
static std::string skillText(std::string_view what, int64_t id, const std::vector<TextParameter>& values = {}) {
    const auto* skill = armyltCtrl::skill(id);
    return skill ? i18n("army_skill_" + std::string(what) + "_" + std::to_string(skill->speciality), values) : "";
}
std::string armyDesRead::getSkillName(int64_t skill) { return skillText("name", skill); }
std::string armyDesRead::getSkillDes(int64_t skill) {
    const auto* row = armyltCtrl::skill(skill);
    return skillText("des", skill, {{"value", row ? row->value / 10 : 0}});
}
std::string armyDesRead::getSkillIcon(int64_t skill) {
    const auto* row = armyltCtrl::skill(skill);
    return "army_skill_" + std::to_string(row ? row->speciality : 0) + ".png";
}
int armyDesRead::getSkillLv(int64_t skill) {
    const auto* row = armyltCtrl::skill(skill);
    return row ? row->lv : 0;
}
