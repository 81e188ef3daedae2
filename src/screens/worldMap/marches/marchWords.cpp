#include "screens/worldMap/marches/marchWords.h"

#include <ranges>
#include <tuple>

#include "base/records/serverTime.h"
#include "base/records/worldmap.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/worldMapTipMenu.h"
#include "state/descriptions/goodsInWords.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
std::string taggedNameOf(Uid lord) {
    const CityData city = mapCtrl().getCityData(lord);
    return formatPlayerName(city.leagueAbbrName, city.nickName);
}

const char* workKeyOf(int purpose) {
    switch (purpose) {
        case worldMapTipButtonType_caiji:
            return "march_doing_gathering";
        case worldMapTipButtonType_tansuo:
            return "march_doing_exploring";
        case worldMapTipButtonType_wajue:
            return "march_doing_digging";
        case worldMapTipButtonType_jianzao:
            return "march_doing_building";
        default:
            return "march_doing_guarding";
    }
}

const char* doingKeyOf(const MarchRecord& march) {
    using enum MarchRecord::Stage;
    if (march.stage == Mustering || march.stage == Waiting) return "march_doing_rallying";
    if (march.stage == AtWork) return workKeyOf(march.purpose);
    if (march.stage == Back) return "march_doing_returning";
    const bool attacks = (march.stage == Carried && march.purpose == worldMapTipButtonType_xuanZhan) || leadsRally(march) ||
                         march.purpose == worldMapTipButtonType_gongji;
    return attacks ? "march_doing_attacking" : "march_doing_marching";
}
}  // namespace

std::string marchWords::goalOf(const MapObject& goal) {
    return i18n("march_text_goal",
                {{"name", goal.isCity() ? taggedNameOf(goal.holder) : titleOf(goal)}, {"tile", coordinatesText(goal.getTilePoint())}});
}

std::string marchWords::goalOf(const MarchRecord& march) { return goalOf(::goalOf(Realm::seen(), march)); }

std::string marchWords::workOf(int purpose) { return i18n(workKeyOf(purpose)); }
std::string marchWords::lordOf(const MarchRecord& march) { return taggedNameOf(march.lord); }
std::string marchWords::doingOf(const MarchRecord& march) { return i18n(doingKeyOf(march)); }

std::string marchWords::timeOf(const MarchRecord& march) {
    const int64_t end = stageEndOf(Realm::seen(), march);
    return VeskDConvertSecondToString(double(std::max<int64_t>(0, end ? end - serverTime() : serverTime() - march.began)));
}

float marchWords::percentOf(const MarchRecord& march) {
    const int64_t end = stageEndOf(Realm::seen(), march);
    if (end == march.ends) return end ? 100 * float(march.progressAt(double(serverTime()))) : 100;
    return end > march.began ? std::min(100.f, 100 * float(serverTime() - march.began) / float(end - march.began)) : 100;
}

namespace {
std::string raidText(const CityRaid& raid) {
    if (!raid.lord) return i18n("wall_text_fallen");
    const std::string goods = goodsInWords(raid.plunder);
    const char* const key = !raid.fell ? "march_raid_repelled" : goods.empty() ? "march_raid_lost" : "march_raid_plundered";
    return i18n(key, {{"lord", taggedNameOf(raid.lord)}, {"goods", goods}, {"fallen", marchWords::lossesOf(raid.losses)}});
}
}  // namespace

std::string marchWords::lossesOf(const Losses& losses) {
    std::string text;
    for (const auto& [key, count] :
         {std::pair("march_text_dead", losses.dead), {"march_text_wounded", losses.wounded}, {"march_text_traps", losses.traps}})
        if (count) text = joinedInWords(text, i18n(key, {{"count", count}}));
    return text.empty() ? i18n("march_text_unscathed") : text;
}

/// What the battles cost that aren't told one by one.
static std::string withOthers(const std::string& text, const Losses& others, const std::vector<ItemStack>& plundered = {}) {
    std::string all = others.dead + others.wounded + others.traps ? marchWords::lossesOf(others) : "";
    if (!plundered.empty()) all = joinedInWords(all, goodsInWords(plundered));
    return all.empty() ? text : text + "\n" + i18n("march_text_otherLosses", {{"fallen", all}});
}

static std::string pointsInWords(int64_t points) { return points ? "\n" + i18n("march_text_points", {{"num", points}}) : ""; }

std::string marchWords::raidsOf(std::vector<CityRaid> raids) {
    constexpr size_t mostTold = 2;
    const auto weight = [](const CityRaid& raid) {
        int64_t taken = 0;
        for (const ItemStack& good : raid.plunder) taken += good.count;
        return std::tuple(!raid.lord, raid.fell, raid.losses.dead, taken, raid.losses.wounded);
    };
    std::ranges::reverse(raids);  // of equals the latest first
    std::ranges::stable_sort(raids, std::greater(), weight);
    std::string text;
    CityRaid others;
    int64_t points = 0;
    for (size_t i = 0; i < raids.size(); ++i) {
        points += raids[i].points;
        if (i < mostTold) {
            text += (text.empty() ? "" : "\n") + raidText(raids[i]);
        } else {
            others.losses += raids[i].losses;
            addGoods(others.plunder, raids[i].plunder);
        }
    }
    return withOthers(text, others.losses, others.plunder) + pointsInWords(points);
}

/// Who came, and what he came for, follows how it ended.
static std::string reportAbroad(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    const BattlePlace& at = report.place;
    const MapObject place{.x = at.x,
                          .y = at.y,
                          .type = at.type,
                          .subType = at.subType,
                          .classId = at.classId,
                          .level = at.level,
                          .holder = at.holder,
                          .aid = at.aid};
    const std::string lord = report.other ? taggedNameOf(report.other) : "";
    const char* const troops = report.hasNotLeft ? "march_text_troopsStay" : "march_text_troopsReturn";
    const auto tell = [&](MarchEnding ending) {
        return i18n("march_end_" + std::to_string(int(ending)), {{"fallen", marchWords::lossesOf(report.losses)},
                                                                 {"lord", lord},
                                                                 {"place", place.type ? titleOf(place) : ""},
                                                                 {"goods", goodsInWords(report.goods)},
                                                                 {"percent", numberText(report.lifeTaken / 10.)},
                                                                 {"troops", i18n(troops)}});
    };
    const std::string end = tell(report.ending);
    if (!place.type) return end;
    if (report.ending == MarchEnding::Taken) return report.other ? tell(MarchEnding::Victory) + "\n" + end : end;
    const std::string where = marchWords::goalOf(place);
    return end + "\n" + (report.other ? i18n("march_text_attacked", {{"lord", lord}, {"place", where}}) : where);
}

static std::string reportOf(const MESSAGE_WORLD_MAP_MARCH_REPORT& report) {
    const bool isUnscathed = !(report.losses.wounded + report.losses.dead + report.losses.traps);
    if (!report.isHome) return reportAbroad(report);
    const std::string goods = goodsInWords(report.goods);
    if (!goods.empty()) return i18n("march_text_brought", {{"goods", goods}});
    if (report.other) return i18n("march_text_emptyHanded", {{"lord", taggedNameOf(report.other)}});
    return i18n(isUnscathed ? "march_text_home" : "march_text_homeWounded", {{"wounded", report.losses.wounded}});
}

std::string marchWords::newsOf(MarchNews news) {
    if (news.report.ending == MarchEnding::Received && !news.given.empty()) {
        addGoods(news.given, news.report.goods);
        return i18n("march_text_gifts", {{"goods", goodsInWords(news.given)}});
    }
    if (news.report.isHome) news.report.goods = std::exchange(news.brought, {});
    std::string text = withOthers(reportOf(news.report), news.elsewhere) + pointsInWords(news.points);
    if (!news.brought.empty()) text += "\n" + i18n("march_text_brought", {{"goods", goodsInWords(news.brought)}});
    if (!news.given.empty()) text += "\n" + i18n("march_text_gifts", {{"goods", goodsInWords(news.given)}});
    return text;
}
