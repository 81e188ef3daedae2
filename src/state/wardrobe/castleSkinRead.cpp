#include "state/wardrobe/castleSkinRead.h"

#include <algorithm>

#include "base/constants/wholeDefineInterface.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/wardrobe/dressltCtrl.h"

namespace castleSkinRead {
namespace {
const engine::Table<Look> lookTable("dressLooks");
const engine::Table<Stage> stageTable("dressStages");

const Look& lookOf(int64_t subType) {
    static const Look unknown;
    const Look* look = findLook(subType);
    return look ? *look : unknown;
}
const Look& lookOfDress(int64_t dressID) { return lookOf(getSubType(dressID)); }

std::string textOf(std::string_view what, int64_t subType) {
    const std::string key = "dress_" + std::string(what) + "_" + std::to_string(subType);
    return hasText(key) ? i18n(key) : "";
}
}  // namespace

void Stage::read(const engine::Cells& cells) {
    std::vector<ItemStack> given;
    cells(NAMED(stage, skins)), cells("reward", given);
    if (given.size() != 1) return cells.fault("one reward is wanted");
    reward = given.front();
}

const std::vector<Look>& looks() { return lookTable.rows(); }
const Look* findLook(int64_t subType) { return lookTable.find(subType); }

int64_t getSortIndexBySubType(int64_t subType) { return lookOf(subType).sort; }
std::string getNameBySubType(int64_t subType) { return textOf("name", subType); }
int getSkinQualityBySubType(int64_t subType) { return lookOf(subType).quality; }
const Attributes& getOwnAttrBySubType(int64_t subType) { return lookOf(subType).own; }
const Attributes& getUseAttrBySubType(int64_t subType) { return lookOf(subType).use; }
const std::vector<int64_t>& getSourceBySubType(int64_t subType) { return lookOf(subType).sources; }
int getDressTypeBySubType(int64_t subType) { return lookOf(subType).kind; }
std::string getIconBySubType(int64_t subType) { return lookOf(subType).icon; }
int isAvailableBySubType(int64_t subType) { return lookOf(subType).collection; }

int64_t getSubType(int64_t dressID) { return dressltCtrl::getSubType(dressID); }
int getCastleType(int64_t dressID) { return lookOfDress(dressID).model; }
bool isWorldDress(int64_t dressID) { return lookOfDress(dressID).model && !lookOfDress(dressID).mapless; }
int64_t getMarchType(int64_t dressID) { return lookOfDress(dressID).classic ? 0 : getSubType(dressID); }
std::string getIcon(int64_t dressID) { return lookOfDress(dressID).icon; }
std::string getName(int64_t dressID) { return getNameBySubType(getSubType(dressID)); }
std::string getDes(int64_t dressID) {
    const Look& look = lookOfDress(dressID);
    const std::string own = textOf("des", look.subType);
    return own.empty() && look.kind ? i18n("dress_des_kind_" + std::to_string(look.kind)) : own;
}

const QualityCfg* getSkinQualityCfg(int quality) {
    static const QualityCfg badges[] = {{"skin_quality_holiday_ar", "skin_quality_holiday_en"},
                                        {"skin_quality_limit_ar", "skin_quality_limit_en"},
                                        {"skin_quality_supreme_ar", "skin_quality_supreme_en"}};
    return quality >= gSkinQuality::HOLIDAY && quality <= gSkinQuality::SUPREME ? &badges[quality - gSkinQuality::HOLIDAY] : nullptr;
}

const std::vector<Stage>& stages() { return stageTable.rows(); }
ItemStack getStageInfo(int64_t stage) {
    const Stage* found = stageTable.find(stage);
    return found ? found->reward : ItemStack{};
}
}  // namespace castleSkinRead
