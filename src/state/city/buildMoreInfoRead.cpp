/*
 * Turns a building's level tables and the player's city into rows of ready text: what the building
 * gives now, tables of its levels and stars, what the next level or star would change, and what is
 * unlocked next. The values of a level come as pairs of gain and number; one set of helpers finds
 * what such a number amounts to for the player, another writes it in its unit. Nothing is kept
 * between calls, so a screen has to ask again after the city changes. Where the building, the
 * level or the next step can't be found, the result is empty rather than an error.
 */
#include "state/city/buildMoreInfoRead.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/watchTowerDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/army/braveStatue/statueWork.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/city/production.h"
#include "state/city/raisedGains.h"
#include "state/city/stuffWorkshopCtrl.h"
#include "state/realm/existing.h"
#include "state/research/researchRules.h"
#include "state/research/technologies.h"
#include "state/research/technologyltCtrl.h"
#include "state/worldMap/marches/limits.h"

namespace {
std::string gainName(int gain) { return i18n("buildDes_gain_" + std::to_string(gain)); }

// These gains count in tenths of a percent. One left out of this list would be printed by shown()
// as a plain number, 125 instead of "12.5%".
bool isShare(int64_t gain) {
    using namespace gBuildGain;
    return gain == TRAIN_SPEED || gain == RESEARCH_SPEED || gain == MARKET_TAX || gain == FORGE_SPEED;
}

// The decimal is written only when there is one: 125 gives "12.5%", 120 gives "12%". Meant for
// values from zero up, since the remainder of a negative number carries a minus of its own;
// callers take std::abs of a difference and put the sign in front themselves.
std::string percent(int64_t perMille) {
    const std::string whole = std::to_string(perMille / 10);
    return (perMille % 10 ? whole + "." + std::to_string(perMille % 10) : whole) + "%";
}
std::string shown(int64_t gain, int64_t value) {
    if (gain == gBuildGain::HELP_TIME) return VeskDConvertSecondToString(double(value));
    return isShare(gain) ? percent(value) : formatnumberthousands(value);
}

/// What counts for the player where that is more than one building's level gives: with his other buildings, research and boosts.
int64_t inForce(int64_t bid, int64_t iid, int64_t gain, int64_t own) {
    const Realm& realm = Realm::seen();
    const Uid me = realm.uid();
    switch (gain) {
        using namespace gBuildGain;
        case PROTECTED:
            return protectedStockOf(realm, me);
        case CAPACITY:
            // Fields and the hospital share this gain but not its meaning, so the building decides
            // who is asked.
            if (buildLogic::getOutBuildIsResBuild(bid)) return roomInField(realm, bid, iid);
            return bid == BUILDID::HOSTPITAL ? armyLogic::getHostpitalMaxCapacity().total : own;
        case TRAIN_COUNT:
            return bid == BUILDID::MILITARY_TENT ? own : armyLogic::getMaxTrainCount(bid).total;
        case TRAIN_SPEED:
            return bid == BUILDID::MILITARY_TENT ? own : armyLogic::getTrainSpeed(bid);
        case MARCH_TROOPS:
            return marchCapacityOf(realm, me);
        case MARCHES:
            return marchQueuesOf(realm, me);
        case REINFORCEMENTS:
            return embassyRoomOf(realm, me);
        case RALLY_TROOPS:
            return rallyRoomOf(realm, me);
        case RESEARCH_SPEED:
            return researchSpeedOf(realm);
        case TRAPS:
            return armyLogic::getTotalTrapCapacity().total;
        case FORGE_SPEED:
            return VeskDGetCtrl<stuffWorkshopCtrl>().getSpeed();
        default:
            // A gain without a case counts just as the level gives it. The difference that
            // getInfoData takes is then zero and no plus is shown.
            return own;
    }
}

/// What his buildings give of it together, before research and boosts.
int64_t givenOf(int64_t bid, int64_t gain, int64_t own) {
    // Resource buildings have already left inForceThen before this is called, so the base of the
    // hospitals can be used here.
    if (gain == gBuildGain::CAPACITY) return armyLogic::getHostpitalMaxCapacity().base;
    if (gain != gBuildGain::MARCH_TROOPS) return own;
    // Castle and drill grounds both add to the troops of a march. The one being looked at brings
    // its own value, the other is taken at the highest level the player has; if the tables hold no
    // such level, it adds 0.
    const int64_t other = bid == BUILDID::CASTLE ? BUILDID::DRILL_GROUDS : BUILDID::CASTLE;
    const auto* level = cityltCtrl::level(other, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(other).lv);
    return own + (level ? level->gain(int(gain)) : 0);
}

/// What will count once the building gives `then` of it.
int64_t inForceThen(const BuildCell& cell, int64_t gain, int64_t own, int64_t then) {
    // The comparison counts as 0 or 1: asked about the present value it reads the present level,
    // asked about a changed one the level after it.
    if (gain == gBuildGain::OUTPUT) return wholeOutput(buildLogic::getResOutputHour(cell.bid, cell.lv + (then != own), cell.iid).total);
    if (buildLogic::getOutBuildIsResBuild(cell.bid))
        return gain == gBuildGain::CAPACITY ? heldByField(then, buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid)) : then;
    // Only the step is converted, then added to what is in force. If boosts added half, with 3000
    // given in all and a level going from 1000 to 1200, this adds 4800 - 4500 = 300. With `then`
    // equal to `own` the two raised terms cancel and exactly the present value remains.
    const auto raised = [&](int64_t given) { return raisedGain(Realm::seen(), Realm::seen().uid(), int(gain), given); };
    const int64_t given = givenOf(cell.bid, gain, own);
    return inForce(cell.bid, cell.iid, gain, own) + raised(given + then - own) - raised(given);
}

/// Of its level and its stars.
int64_t powerOfBuilding(int64_t bid, int lv, int starLv) {
    // Without an entry for that number of stars only the level's power counts. The level itself
    // has to be in the table.
    const auto* star = cityltCtrl::starLevel(bid, starLv);
    return existing(cityltCtrl::level(bid, lv)).power + (star ? star->power : 0);
}

// The order here is the order of the rows and columns on the statue's screens. All three grow by
// the same statueBoostPerStar.
constexpr int statueBoosts[] = {gBuffEffect::TROOP_ATTACK_BOOST, gBuffEffect::TROOP_DEFENSE_BOOST, gBuffEffect::TROOP_HP_BOOST};

/// Three strengths beside each other leave no room for their names: their pictures tell them.
struct Picture {
    int gain;
    std::string_view frame;
};
// Searched from both sides: headingOf looks for the gain, getInfoByIconName for the frame. Both
// have to stay unique.
constexpr Picture pictures[] = {
    {gBuildGain::ATTACK, "icon_gain_attack.png"}, {gBuildGain::DEFENSE, "icon_gain_defence.png"}, {gBuildGain::LIFE, "icon_gain_life.png"}};
buildMoreInfoRead::Cell headingOf(int64_t gain) {
    const auto* picture = std::ranges::find(pictures, gain, [](const Picture& each) { return int64_t{each.gain}; });
    if (picture == std::end(pictures)) return {gainName(int(gain)), "string"};
    return {std::string(picture->frame), "image"};
}

/// Which values a help text belongs to.
int infoDesTypeOf(int64_t bid, int64_t gain) {
    using namespace gBuildGain;
    // The result goes into infoDesType as 1 or 0. Output isn't listed, because getInfoData sets
    // its 1 itself, and only when there is a bonus to explain.
    static constexpr std::pair<int, int> told[] = {{BUILDID::HOSTPITAL, CAPACITY},
                                                   {BUILDID::MILITARY_TENT, TRAIN_COUNT},
                                                   {BUILDID::MARKET, MARKET_TAX},
                                                   {BUILDID::ELITE_PALACE, TRAIN_COUNT}};
    return std::ranges::any_of(told, [=](const auto& each) { return each.first == bid && each.second == gain; });
}

// The columns come from the gains of one level, while values() writes those of its own level. They
// line up only if all levels of a building list the same gains in the same order. Power stays
// last, which getStarMoreInfoData relies on.
std::vector<buildMoreInfoRead::Row> heading(const cityltCtrl::Level& first, std::string_view levelName) {
    buildMoreInfoRead::Row row{{i18n(levelName), "string"}};
    for (const auto& gain : first.gains) row.push_back(headingOf(gain.first));
    row.push_back({i18n("buildDes_gain_power"), "string"});
    return {row};
}

// The number in the first cell is passed separately because the war table shows the war level, not
// the level that the values are read from.
buildMoreInfoRead::Row values(const cityltCtrl::Level& level, int shownLevel) {
    buildMoreInfoRead::Row row{{std::to_string(shownLevel)}};
    for (const auto& [gain, value] : level.gains) row.push_back({shown(gain, value)});
    row.push_back({formatnumberthousands(level.power)});
    return row;
}

/// What the tower tells of a march from each level on, beside that level.
void tellWhatTowerSees(std::vector<buildMoreInfoRead::Row>& levels) {
    // The heading gets the new cell too, or its columns would no longer stand over their values.
    for (buildMoreInfoRead::Row& row : levels) row.insert(row.begin() + 1, buildMoreInfoRead::Cell{});
    levels.front()[1] = {i18n("watchtower_text_sees"), "string"};
    // Row 0 is the heading, so the row of level 7 has index 7. That holds because the plain table
    // starts at level 1, and the table must reach the highest level in the setting. Levels at
    // which nothing new is told keep a blank cell.
    for (const auto& [level, detail] : gWatchTowerSetting)
        levels[size_t(level)][1].text = i18n("watchtower_text_" + std::to_string(detail));
}
}  // namespace

std::vector<buildMoreInfoRead::InfoRow> buildMoreInfoRead::getInfoData(int64_t bid, int64_t iid) {
    std::vector<InfoRow> rows;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    const auto* level = cell ? cityltCtrl::level(bid, cell->lv) : nullptr;
    // A site that counts as an empty building has no values to show, not even power.
    if (!level || existing(cityltCtrl::building(bid)).empty) return rows;
    for (const auto& [gain, value] : level->gains) {
        // One protected amount holds for four resources, so it becomes four rows. Their title is
        // the item's number as text, not a translated name, and moreInfoType tells them from the
        // other rows.
        if (gain == gBuildGain::PROTECTED) {
            const int64_t more = inForce(bid, iid, gain, value) - value;
            for (const ItemId resource : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
                rows.push_back({.title = std::to_string(resource),
                                .value = shown(gain, value),
                                .plusValue = more ? std::optional("+" + shown(gain, more)) : std::nullopt,
                                .moreInfoType = 4});
            continue;
        }
        InfoRow row{.title = gainName(int(gain)), .value = shown(gain, value), .infoDesType = infoDesTypeOf(bid, gain)};
        if (gain == gBuildGain::HELP_TIME) row.value = i18n("buildDes_gain_20_least", {{"time", *row.value}});
        // The level's own value and the rest are shown apart: 500 from the level and 650 in force
        // give "500" and "+150".
        if (const int64_t more = inForce(bid, iid, gain, value) - value)
            row.plusValue = (more > 0 ? "+" : "-") + shown(gain, std::abs(more));
        // inForce has no case for output and returns the level's value, so the bonus is taken here
        // from the hourly output. One that comes to zero as a whole number shows no plus.
        if (gain == gBuildGain::OUTPUT) {
            const Output output = buildLogic::getResOutputHour(bid, cell->lv, iid);
            if (const int64_t more = wholeOutput(output.total - output.baseoutput)) {
                row.plusValue = "+" + formatnumberthousands(more);
                row.infoDesType = 1;
            }
        }
        rows.push_back(std::move(row));
    }
    // The statue's boosts depend on its stars and aren't among the gains of its level, so they are
    // added by hand.
    if (bid == BUILDID::STAR_BRAVE_STATUE)
        for (const int effect : statueBoosts)
            rows.push_back({i18n("buff_name_" + std::to_string(effect)), "+" + percent(cell->starLv * statueBoostPerStar)});
    // A building that is still locked shows a power of 0, whatever its level and stars.
    const int64_t power = buildLogic::isBuildingUnlock(bid, iid) ? powerOfBuilding(bid, cell->lv, cell->starLv) : 0;
    rows.push_back({i18n("buildDes_gain_power"), formatnumberthousands(power)});
    return rows;
}

std::vector<buildMoreInfoRead::Row> buildMoreInfoRead::getMoreInfoData(int64_t bid) {
    const auto* building = cityltCtrl::building(bid);
    const auto* first = building ? cityltCtrl::level(bid, building->initlv) : nullptr;
    if (!first) return {};
    std::vector<Row> rows;
    // A building that starts at or above this level has no plain levels to list, so its table
    // holds war levels alone.
    const bool onlyWar = building->initlv >= CASTLE_MAXLV_NOWAR;
    if (!onlyWar) {
        rows = heading(*first, "buildDes_gain_level");
        // Starts at 1 and not at initlv, which keeps the row index equal to the level for
        // tellWhatTowerSees. Each level up to the limit has to exist.
        for (int lv = 1; lv <= std::min(building->maxlv, CASTLE_MAXLV_NOWAR); ++lv)
            rows.push_back(values(existing(cityltCtrl::level(bid, lv)), lv));
        if (bid == BUILDID::WATCH_TOWER) tellWhatTowerSees(rows);
    }
    // The war levels follow in the same list under a second heading. One row for every ten levels,
    // as steps in between don't complete a war level.
    if (building->openwl) {
        for (Row& row : heading(*first, "buildDes_gain_level")) rows.push_back(std::move(row));
        for (int lv = CASTLE_LV40_LIMITED; lv <= building->maxlv; lv += 10)
            rows.push_back(values(existing(cityltCtrl::level(bid, lv)), buildLogic::transformBuildLvToWarLv(lv)));
    }
    return rows;
}

std::vector<buildMoreInfoRead::Row> buildMoreInfoRead::getStarMoreInfoData(int64_t bid) {
    std::vector<Row> rows;
    const bool isStatue = bid == BUILDID::STAR_BRAVE_STATUE;
    // Ends at the first star without an entry, so stars have to be numbered from 1 without gaps.
    for (int star = 1; const auto* level = cityltCtrl::starLevel(bid, star); ++star) {
        if (rows.empty()) rows = heading(*level, "buildDes_gain_star");
        rows.push_back(values(*level, star));
        if (!isStatue) continue;
        rows.back().front().text = cityltCtrl::getStarBraveStatueLvStr(star);
        // Inserted before the last cell, so power stays at the end.
        rows.back().insert(rows.back().end() - 1, std::size(statueBoosts), Cell{"+" + percent(star * statueBoostPerStar)});
    }
    // The heading gets the same three columns in the same place. Inserting one at a time before
    // power keeps them in the order of statueBoosts.
    if (isStatue && !rows.empty())
        for (const int effect : statueBoosts)
            rows[0].insert(rows[0].end() - 1, Cell{i18n("buff_name_" + std::to_string(effect)), "string"});
    return rows;
}

std::vector<buildMoreInfoRead::GainRow> buildMoreInfoRead::getUpgradeInfoData(int64_t bid, int64_t iid, bool isStar) {
    if (isStar) return getUpgradeStarInfoData(bid, iid);
    std::vector<GainRow> rows;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    // At the top level there is no next one, and the list stays empty.
    const auto* next = cell ? cityltCtrl::level(bid, cell->lv + 1) : nullptr;
    if (!next) return rows;
    const auto& now = existing(cityltCtrl::level(bid, cell->lv));
    // Writes one comparison. When nothing changes the plus stays an empty text, and the last field
    // marks a rise only.
    const auto add = [&](const std::string& title, int64_t gain, int64_t value, int64_t then) {
        GainRow row{title, shown(gain, value), "", shown(gain, then), then > value};
        if (then != value) row.plusValue = (then > value ? "+" : "-") + shown(gain, std::abs(then - value));
        rows.push_back(std::move(row));
    };
    // Goes by the next level's gains, so one that first appears there gets a row too. Both sides
    // pass through inForceThen, so that they include the same boosts and can be compared.
    for (const auto& [gain, then] : next->gains) {
        const int64_t own = now.gain(int(gain));
        add(gainName(int(gain)), gain, inForceThen(*cell, gain, own, own), inForceThen(*cell, gain, own, then));
    }
    // Power isn't a gain; the 0 is there to have it written as a plain number.
    add(i18n("buildDes_gain_power"), 0, powerOfBuilding(bid, cell->lv, cell->starLv), powerOfBuilding(bid, cell->lv + 1, cell->starLv));
    return rows;
}

std::vector<buildMoreInfoRead::GainRow> buildMoreInfoRead::getUpgradeStarInfoData(int64_t bid, int64_t iid) {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    if (!cell || !cityltCtrl::starLevel(bid, cell->starLv + 1)) return {};
    // The level is the same on both sides, so the difference comes from the star alone.
    const int64_t power = powerOfBuilding(bid, cell->lv, cell->starLv), then = powerOfBuilding(bid, cell->lv, cell->starLv + 1);
    return {{i18n("buildDes_gain_power"), formatnumberthousands(power), "+" + formatnumberthousands(then - power),
             formatnumberthousands(then), true}};
}

std::vector<buildMoreInfoRead::GainRow> buildMoreInfoRead::getUpgradeStatueBraveInfoData(int64_t bid, int64_t iid) {
    std::vector<GainRow> rows = getUpgradeStarInfoData(bid, iid);
    if (rows.empty()) return rows;
    // Rows exist only if the building was found, so the empty cell is just a formal fallback.
    const int64_t stars = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid).value_or(BuildCell()).starLv;
    for (const int effect : statueBoosts)
        rows.push_back({i18n("buff_name_" + std::to_string(effect)), percent(stars * statueBoostPerStar), "+" + percent(statueBoostPerStar),
                        percent((stars + 1) * statueBoostPerStar), true});
    return rows;
}

std::optional<buildMoreInfoRead::Unlocked> buildMoreInfoRead::getNextUnlockedInfo(int64_t bid, int lv) {
    std::optional<Unlocked> next;
    // Keeps the lowest level above lv and, at the same level, prefers what isn't far off. Equals
    // are only counted: at lv 5, candidates at 8, 7 and 7 leave the first 7 with one other. A new
    // best starts its count afresh, and is not counted itself, as its order was "less".
    const auto consider = [&](int64_t id, int64_t level, bool isFarOff = false) {
        if (level <= lv) return;
        const auto order = next ? std::pair(int(level), isFarOff) <=> std::pair(next->level, next->isFarOff) : std::strong_ordering::less;
        if (order < 0) next = {id, int(level), isFarOff};
        if (order == 0) ++next->others;
    };
    if (bid == BUILDID::CASTLE) {
        for (const auto& building : cityltCtrl::buildings())
            if (!building.empty) consider(building.bid, building.opens);
        // Replaces the count made above, which knew buildings only. The one shown is taken off.
        if (next) next->others = int(maincityDesRead::getUnlockInfoByLv(next->level, true).size()) - 1;  // land, soldiers and heroes, too
    } else if (bid == BUILDID::COLLEGE) {
        const Technologies& researched = Realm::seen().player<Technologies>();
        const auto isMissing = [&](const auto& other) { return researched.level(other.first) < other.second; };
        // Only the first level of a technology matters, since that is what opens it. It is far off
        // while another technology it needs is below the required level. A far-off one at a lower
        // level still goes before a ready one at a higher level.
        for (const auto& technology : technologyltCtrl::technologies()) {
            const auto& first = existing(technologyltCtrl::level(technology.tid, 1));
            for (const auto& [building, level] : first.build)
                if (building == bid && technologyltCtrl::tree(technology.category))
                    consider(technology.tid, level, std::ranges::any_of(first.tech, isMissing));
        }
    } else {
        // Any other building is taken as a barrack. If it trains no troops, or none above lv,
        // there is no result.
        for (const auto& troop : armyltCtrl::troops())
            if (troop.barrackID == bid && !armyltCtrl::isWarframeArmyID(troop.armyID)) consider(troop.armyID, troop.barrackLevel);
    }
    return next;
}

// The way back from a picture in a heading to its explanation. It returns text keys, not
// translated texts, and an empty pair for a name that isn't in the list.
buildMoreInfoRead::IconText buildMoreInfoRead::getInfoByIconName(std::string_view name) {
    const auto* picture = std::ranges::find(pictures, name, &Picture::frame);
    if (picture == std::end(pictures)) return {};
    const std::string key = "buildDes_gain_" + std::to_string(picture->gain);
    return {key, key + "_des"};
}
