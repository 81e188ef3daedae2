/*
 * Answers short questions about the player by reading the controllers, constants and the map's
 * shared variables at the moment of the call. Nothing is kept here, so two calls can differ when
 * the state changed between them. The castle and star getters build on one another: the quality
 * comes from the stars, the war level from the castle's level, the look from the dress and the
 * miracle. checkCondtion draws on the same sources to judge a list of requirements.
 */
#include "ui/playerFacts.h"

#include "base/calendar.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "state/chat/mailFunctions.h"
#include "state/city/buildFacts.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/factionCtrl.h"
#include "state/constantRead.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/worldMap/kingdomCtrl.h"
#include "state/worldMap/worldMapDefine.h"

int VeskDGetBuildLv(int64_t bid) { return VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv; }
int VeskDGetBuildStarLv(int64_t bid) { return VeskDGetCtrl<cityCtrl>().getBuildMaxStarLv(bid).lv; }
cityltCtrl::Quality VeskDGetBuildQuality(int64_t bid) { return cityltCtrl::getQualityByStarLv(VeskDGetBuildStarLv(bid)); }
int VeskDGetCastleLv() { return VeskDGetCtrl<cityCtrl>().getCastleLv(); }
int VeskDGetCastleWarLv() { return warLevelOf(VeskDGetCastleLv()); }

CastleModel VeskDGetCastleModel(std::optional<int64_t> dress) {
    constexpr int64_t kingsCastle = 9002582;  // the throne's, no skin of the player's own
    const auto& wardrobe = VeskDGetCtrl<dressCtrl>();
    // The argument of value_or is evaluated in both cases, so the wardrobe is asked even when
    // `dress` is given.
    const int64_t skin = dress.value_or(wardrobe.getDressOfCastle());
    // Type 0 stands for no skin: the king's castle, classic dresses and a skin whose type reads as
    // 0 go on to the plain models below.
    const int model = skin == kingsCastle || wardrobe.isClassic(skin) ? 0 : castleSkinRead::getCastleType(skin);
    if (model) return {model, true};
    // The miracle has its place from the start, and stands there from its first war level on.
    const bool hasMiracle = VeskDGetBuildLv(BUILDID::MIRACLE) > CASTLE_MAXLV_NOWAR;
    // The comparison above is strict: a miracle at exactly CASTLE_MAXLV_NOWAR still gives
    // CLASSICAL, one level more gives WARLV.
    return {hasMiracle ? BUILD_CASTLE_MODEL::WARLV : BUILD_CASTLE_MODEL::CLASSICAL, false};
}

int VeskDGetLordLv() { return VeskDGetCtrl<lordInfoCtrl>().getLordInfo().level; }
Vip VeskDGetVipLv() { return VeskDGetCtrl<lordInfoCtrl>().getVip(); }

int VeskDGetKingdomLv() { return int(constantRead::getConstValue("KINGDOM_LEVEL", 10)); }
std::string VeskDGetKingdomName(int64_t kid) {
    const auto kingdom = VeskDGetCtrl<kingdomCtrl>().isFoundKingdomID(kid);
    return kingdom ? kingdom->kname : std::to_string(kid);
}
bool VeskDIsSelfKing() { return worldMapDefine::kingdomStatus == gKingStatus::king; }

bool VeskDIsLookMyKingdom() {
    const int64_t shown = worldMapDefine::currentMapKindomID;
    return !shown || shown == gametop::getKingdomID();
}
bool VeskDClickFromKingManager() { return worldMapDefine::kingdomStatusManager; }
void VeskDRequestMailReport(int64_t mailId, bool needView) { VeskDGetCtrl<mailFunctions>().doRequestMailReport(mailId, needView); }

std::optional<int> JudgeItemType(int64_t itemId) {
    const int kind = idTypeOf(itemId);
    return kind ? std::optional(kind) : std::nullopt;
}

int VeskDGetFactionType() { return VeskDGetCtrl<factionCtrl>().getFactionId(); }

int VeskDGetDayPeriod() {
    // Whole hours, rounded down: 21599 seconds give 5 and are still dawn, 21600 give 6 and are
    // day.
    const int64_t hour = serviceFunctions::getTodayTimeSec() / 3600;
    if (hour == 4 || hour == 5) return gDay::DAY_DAWN;
    if (hour == 18 || hour == 19) return gDay::DAY_DUSK;
    return hour < 4 || hour > 19 ? gDay::DAY_NIGHT : gDay::DAY_TIME;
}

std::optional<Condition> serviceFunctions::checkCondtion(std::span<const Condition> conditions) {
    const Vip vip = VeskDGetCtrl<lordInfoCtrl>().getVip();
    for (const Condition& each : conditions) {
        // A key without a case below leaves this true, so the condition is passed over.
        bool met = true;
        switch (each.condKey) {
            case gConditionType::VIP_LEVEL_AND_ACTIVE:
                met = vip.isActivated && vip.level >= each.condValue;
                break;
            case gConditionType::VIP_ACTIVE:
                met = vip.isActivated;
                break;
            case gConditionType::VIP_LEVEL:
                met = vip.level >= each.condValue;
                break;
            case gConditionType::CASTLE_LEVEL:
                met = VeskDGetCastleLv() >= each.condValue;
                break;
            case gConditionType::EXALTED_PRIVILEGE: {
                const auto has = VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(int(each.condValue));
                // This leaves the function, not just the switch. With castle level 10, a privilege
                // of at least 3 and VIP level 5 in that order, a privilege of 3 gives nothing even
                // at VIP 2, but a castle at 9 is returned before the privilege is looked at.
                return has && *has >= each.targetValue ? std::nullopt : std::optional(each);
            }
        }
        if (!met) return each;
    }
    return {};
}
