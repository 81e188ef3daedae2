// Cards that are the timetable's plain one, once a condition of their own holds or their look is chosen.
#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "state/activities/activityAnswers.h"
#include "state/constantRead.h"
#include "state/research/offerCtrls.h"
#include "ui/activities/cardMakers.h"
#include "ui/playerFacts.h"

namespace clientEventMgr {
namespace {
Card plainIf(bool shows, int64_t eid) { return shows ? addNormalEvent(infoOf(eid)) : std::nullopt; }
Card configuredIf(bool shows, int64_t eid) { return shows ? addNormalEvent_new(eid) : std::nullopt; }
Card configuredFrom(int64_t castleLevel, int64_t eid) { return configuredIf(VeskDGetCastleLv() >= castleLevel, eid); }

const CardBuilder rechargeRewards(ids::RECHARGE_GOLD_FOR_REWARD,
                                  [](int64_t eid) { return plainIf(shown().getRechargeGoldForReward().has_value(), eid); });
const CardBuilder turntable(ids::TURNTABLE_ACTIVITY,
                            [](int64_t eid) { return plainIf(activityAnswers::holds("luckyTreasureCtrl.checkShowActivity"), eid); });
const CardBuilder honourBack(ids::FRIEND_HONORBACK, [](int64_t eid) { return plainIf(VeskDGetCastleLv() >= CASTLE_LV22_LIMITED, eid); });
const CardBuilder pumpkins(ids::PUMPKIN_ACTIVITY, [](int64_t eid) { return plainIf(!IsArClient(), eid); });

const CardBuilder castleUpgrade(ids::CASTLE_UPGRADE_ACTIVITY, [](int64_t eid) {
    const int castle = VeskDGetCastleLv();
    const bool canRise = castle < CASTLE_MAXLV_WAR || activityAnswers::holds("kingdomLevelDataModuleAPI.isOpen");
    return plainIf(canRise && castle < activityAnswers::number("newActivityCtrl.highestCastleLv"), eid);
});

const CardBuilder kingdomExperience(ids::SERVER_EXP_DOUBLE_ACTIVITY, [](int64_t eid) {
    const int multiple = shown().getParamByID(eid).multiple;
    CardSource source = infoOf(eid);
    source.des = i18n("common_text_4192", {{"Percent", int64_t{multiple} * 100}});
    if (multiple != 1) source.icon = std::string("icon_activity_serves_") + (multiple < 10 ? "0" : "") + std::to_string(multiple) + ".png";
    return addNormalEvent(source);
});

const CardBuilder royalSummons(ids::ROYAL_SUMMONS, [](int64_t eid) {
    return addNormalEvent(infoOf(eid, activityAnswers::number("royalSummonsCtrl.getClassType") == 1 ? 1 : 2));
});

const CardBuilder treasurePackage(ids::TREASURE_PACKAGE, [](int64_t eid) {
    const bool hasBought = !activityAnswers::holds("purchaseRebateCtrl.isAllPackageNotBought");
    return plainIf(stateOf(eid) == gActivityState::PREPARE || (judgeIsOpen(eid) && hasBought), eid);
});

const CardBuilder wishingTree(ids::WISH_TREE_ACTIVITY, [](int64_t eid) {
    constexpr int harvest = 2;
    return plainIf(shown().getActivityData(eid).doStage != harvest || activityAnswers::number("wishingTreeRead.getNowStage") >= 1, eid);
});

const CardBuilder winterCalendar(ids::CALENDAR_WINTER_ACTIVITY, [](int64_t eid) {
    const int skin = int(activityAnswers::number("winterCalendarCtrl.getCalendarSkin"));
    return skin == 1 || skin == 2 ? addNormalEvent(infoOf(eid, skin)) : std::nullopt;
});

const CardBuilder newRechargeRewards(ids::NEW_RECHARGE_GOLD_FOR_REWARD, [](int64_t eid) {
    return plainIf(shown().getnewRechargecminCastleLv() <= activityAnswers::number("cumuActiveCtrl.getnewRechargecastleLv"), eid);
});

const CardBuilder callFriends(ids::TOVREL_BACK_CALL_FRIENDS,
                              [](int64_t eid) { return configuredFrom(shown().getActivityData(eid).castleLv, eid); });
const CardBuilder newStart(ids::NEW_START_NEWMAIN_ACTIVITY,
                           [](int64_t eid) { return configuredIf(activityAnswers::holds("newStartMainCtrl.checkIsInherit"), eid); });
const CardBuilder ramadanMarket(ids::RAMADAN_MARKET_ACTIVITY, [](int64_t eid) { return configuredFrom(CASTLE_LV6_LIMITED, eid); });
const CardBuilder nebulaSign(ids::NEBULA_SIGN_ACTIVITY, [](int64_t eid) {
    return configuredFrom(constantRead::getConstValue("Nebula_sign_unlock_lv", CASTLE_LV110_LIMITED), eid);
});
const CardBuilder starryCarnival(ids::STARRY_NIGHT_CARNIVAL, [](int64_t eid) {
    return configuredFrom(constantRead::getConstValue("STARLIT_NIGHT_ACCEPT_CASTLE_LV", CASTLE_LV110_LIMITED), eid);
});
const CardBuilder nebulaWonderland(ids::NEBULA_WONDERLAND_ACTIVITY,
                                   [](int64_t eid) { return configuredFrom(byEdition(CASTLE_LV110_LIMITED, CASTLE_LV6_LIMITED), eid); });

// --- Offers that lower costs

bool concernsHim(const offerCtrl& offer, int64_t eid, int level) {
    return (level >= shown().getParamByID(eid).limitMinLevel && !offer.isMaxLevel()) || offer.isActOpen();
}

const CardBuilder artisanHouse(ids::ARTISAN_HOUSE_ACTIVITY, [](int64_t eid) {
    return configuredIf(judgeIsOpen(eid) && concernsHim(VeskDGetCtrl<artisanHouseCtrl>(), eid, VeskDGetCastleLv()), eid);
});
const CardBuilder radiantDecree(ids::RADIANT_DECREE_ACTIVITY, [](int64_t eid) {
    return configuredIf(isOpenOrPrepare(stateOf(eid)) && concernsHim(VeskDGetCtrl<radiantDecreeCtrl>(), eid, VeskDGetBuildStarLv()), eid);
});
const CardBuilder wiseTutor(ids::WISE_TUTOR_ACTIVITY, [](int64_t eid) -> Card {
    const auto offer = VeskDGetCtrl<wiseTutorCtrl>().getStateInfo();
    if (!offer || offer->state != gActivityState::OPEN) return {};
    return countingCard(infoOf(eid), offer->state, offer->remaining, showTime(endsIn));
});
}  // namespace
}  // namespace clientEventMgr
