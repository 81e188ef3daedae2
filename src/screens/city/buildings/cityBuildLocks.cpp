#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "state/city/buildFacts.h"
#include "state/city/cityCtrl.h"
#include "state/player/lordInfoCtrl.h"

// Buildings that stay locked until the castle is high enough, and how they learn that it is.

using namespace BUILDID;
namespace fixed = cityBuildConstDef::fixedBuildDef;

static const std::map<int64_t, int> opensAt = {{TURRET, CASTLE_LV7_LIMITED},
                                               {BLACK_SMITH, CASTLE_LV10_LIMITED},
                                               {MATERIAL_WORKSHOP, CASTLE_LV10_LIMITED},
                                               {fixed::PetCenter, CASTLE_LV4_LIMITED},
                                               {ELITE_PALACE, CASTLE_LV16_LIMITED},
                                               {HERO_TRAIN_GROUND, CASTLE_LV7_LIMITED},
                                               {HERO_PRISON, CASTLE_LV16_LIMITED},
                                               {fixed::EpicBattle, CASTLE_LV7_LIMITED},
                                               {MONUMENT, CASTLE_LV6_LIMITED},
                                               {fixed::ResurrectionHall, CASTLE_LV6_LIMITED},
                                               {NEBULA_PALACE, NEBULA_WARS_BUILD_305}};
constexpr int crystalWarLevel = 3;

static std::optional<int> castleLevel() {
    const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCell(CASTLE);
    return castle ? std::optional(castle->lv) : std::nullopt;
}

bool cityBuildBaseEntity::getIsLocked() const {
    const auto castle = castleLevel();
    if (!castle) return false;
    const int64_t kind = getBuildBid();
    if (kind == CRYSTAL_MINE) {
        const ShownLevel level = VeskDGetBuildWarLv(*castle);
        return !level.isShowWarLv || level.textLv < crystalWarLevel;
    }
    if (kind == NEBULA_PALACE) {
        const auto own = VeskDGetCtrl<cityCtrl>().getBuildCell(NEBULA_PALACE);
        if (!own) return false;
        if (own->state == BUILD_STATE::LOCK) return true;
    }
    const auto gate = opensAt.find(kind);
    if (gate == opensAt.end()) return false;
    if (*castle < gate->second) return true;
    return kind == fixed::ResurrectionHall && !VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().isSrcKingWarEnabled;
}

bool cityBuildBaseEntity::getIsLockVisible() const {
    return getBuildBid() == CRYSTAL_MINE && castleLevel().value_or(CASTLE_LV30_LIMITED) < CASTLE_LV30_LIMITED;
}

void cityBuildBaseEntity::updateIsLock() {
    const int64_t kind = getBuildBid();
    if (kind == CRYSTAL_MINE) {
        node().setVisible(!getIsLockVisible());
        if (!node().visible()) return;
    }
    if (kind == TURRET) return getIsLocked() ? showLock() : (hideLock(), showBuildLv());
    if (kind != CRYSTAL_MINE && kind != fixed::Mastery && !opensAt.contains(kind)) return;
    if (getIsLocked()) return showBuildLock();
    hideBuildLock();
    if (kind == CRYSTAL_MINE) VeskDSendMessage(MESSAGE_MAINCITY_UPDATE_HARVEST_EFFECT{});
}

void cityBuildBaseEntity::showBuildLock() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_BUILD_LOCK{buildIndex}); }
void cityBuildBaseEntity::hideBuildLock() {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_HIDE_BUILD_LOCK{buildIndex});
    if (getBuildBid() != MATERIAL_WORKSHOP) showBuildLv();
}
void cityBuildBaseEntity::showLock() {
    if (auto* lock = getNode("img_lock")) lock->setVisible(true);
}
void cityBuildBaseEntity::hideLock() {
    if (auto* lock = getNode("img_lock")) lock->setVisible(false);
}

/// Whoever depends on the castle's level looks again.
void cityBuildBaseEntity::postCastleLevel() const {
    struct Step {
        int level;
        void (*post)();
    };
    static constexpr Step steps[] = {
        {0, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_LOCK_AREA{}); }},
        {CASTLE_LV4_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_PET_CENTER_VIEW{}); }},
        {CASTLE_LV4_LIMITED, [] { VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::HUNT}); }},
        {CASTLE_LV6_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_RESURRECTION_HALL_VIEW{}); }},
        {CASTLE_LV6_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_HISTORY_VIEW{}); }},
        {CASTLE_LV7_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_LOCK_TURRET{}); }},
        {CASTLE_LV7_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_EPICBATTLE_VIEW{}); }},
        {CASTLE_LV7_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_TRAIN_HALL_VIEW{}); }},
        {CASTLE_LV8_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_DEFENDWALL_VIEW{}); }},
        {CASTLE_LV16_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_ELITE_PALACE_VIEW{}); }},
        {CASTLE_LV16_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_PRISON_VIEW{}); }},
        {CASTLE_LV19_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW{}); }},
        {CASTLE_LV15_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_MASTERY_VIEW{}); }},
        {CASTLE_LV10_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BLACKSMITH_VIEW{}); }},
        {CASTLE_LV10_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_MATERIAL_WORKSHOP_VIEW{}); }},
        {CASTLE_LV25_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_COMMUNITY_VIEW{}); }},
        {CASTLE_LV30_LIMITED, [] { VeskDSendMessage(MESSAGE_MAINCITY_UPDATE_CRYSTAL_MINE{}); }}};
    for (const Step& step : steps)
        if (getBuildLv() >= step.level) step.post();
}
