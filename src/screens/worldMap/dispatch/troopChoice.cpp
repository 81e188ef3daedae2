#include "screens/worldMap/dispatch/troopChoice.h"

#include <algorithm>
#include <cmath>

#include "base/constants/armyDef.h"
#include "base/lists.h"
#include "engine/object/bounded.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"

static constexpr double roundingError = 1e-6;

void TroopChoice::setTroops(const Counts& atHand) {
    const Counts before = chosen();
    kinds_.clear();
    for (const auto& [id, count] : atHand)
        if (count > 0) kinds_.push_back({id, count});
    std::ranges::stable_sort(kinds_, std::greater{}, [](const Kind& kind) { return serviceFunctions::getArmyViewLev(kind.armyid); });
    chooseOnly(before);
}

bool TroopChoice::setWholeArmy() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    const Counts before = chosen();
    Counts owned;
    for (const ItemId id : army.getArmyIDList()) owned[id] = army.getArmyCount(id, ARMY_OPTYPE::ALL_ARMY);
    setTroops(owned);
    return chosen() != before;
}

void TroopChoice::setCapacity(int64_t capacity) {
    capacity_ = std::max<int64_t>(0, capacity);
    chooseOnly(chosen());
}

void TroopChoice::shrinkTo(int64_t capacity) {
    const int64_t before = total();
    capacity_ = std::max<int64_t>(0, capacity);
    if (before <= capacity_) return;
    const double share = double(capacity_) / double(before);
    for (Kind& kind : kinds_) kind.curCount = int64_t(double(kind.curCount) * share + roundingError);
}

void TroopChoice::choose(ItemId id, int64_t count) {
    auto* kind = findIn(kinds_, id, &Kind::armyid);
    if (!kind) return;
    const int64_t room = std::min(kind->armycount, capacity_ - total() + kind->curCount);
    kind->curCount = engine::bounded<int64_t>(count, 0, room);
}

void TroopChoice::chooseOnly(const Counts& counts) {
    for (Kind& kind : kinds_) kind.curCount = 0;
    for (const Kind& kind : kinds_)
        if (counts.contains(kind.armyid)) choose(kind.armyid, counts.at(kind.armyid));
}

void TroopChoice::fill(int selectType) {
    using namespace gSoldierSelectType;
    if (selectType < SOLDIER_SELECT_TYPE_BUBING || selectType > SOLDIER_SELECT_TYPE_LEVEL) return;
    std::vector<Kind> order = kinds_;
    std::ranges::stable_sort(order, std::greater{}, [=](const Kind& kind) -> int64_t {
        if (selectType == SOLDIER_SELECT_TYPE_WEIGHT) return armyDesRead::getFreeWeightAndSp(kind.armyid);
        return selectType != SOLDIER_SELECT_TYPE_LEVEL && armyltCtrl::getSoldierType(kind.armyid) == selectType;
    });
    chooseOnly({});
    for (const Kind& kind : order) choose(kind.armyid, kind.armycount);
}

void TroopChoice::fillUp() {
    for (const Kind& kind : kinds_) choose(kind.armyid, kind.armycount);
}

TroopChoice::Fitted TroopChoice::choosePreset(const Counts& counts) {
    Fitted fitted;
    int64_t wanted = 0, left = capacity_;
    for (const auto& [id, count] : counts) wanted += std::max<int64_t>(0, count);
    if (wanted > capacity_) fitted.share = double(capacity_) / double(wanted);
    const auto shareOf = [&](int64_t count) { return int64_t(double(count) * fitted.share + roundingError); };
    chooseOnly({});
    for (const auto& [id, count] : counts) {
        auto* kind = findIn(kinds_, id, &Kind::armyid);
        if (count <= 0) continue;
        fitted.lacksSome |= !kind || kind->armycount < count;
        if (!kind) continue;
        if (shareOf(count) <= kind->armycount) choose(id, shareOf(count));
        left -= shareOf(count);
    }
    for (const auto& [id, count] : counts) {
        auto* kind = findIn(kinds_, id, &Kind::armyid);
        if (fitted.share >= 1 || left <= 0) break;
        if (count <= 0 || !kind) continue;
        choose(id, kind->armycount);
        left -= kind->armycount - shareOf(count);
    }
    return fitted;
}

int64_t TroopChoice::atHand() const {
    int64_t soldiers = 0;
    for (const Kind& kind : kinds_) soldiers += kind.armycount;
    return soldiers;
}

static int64_t takenOf(const TroopChoice::Kind& kind, double percent) {
    return int64_t(std::ceil(double(kind.armycount) * percent / 100 - roundingError));
}

int TroopChoice::share() const {
    int percent = 0;
    const auto gives = [&] {
        int64_t soldiers = 0;
        for (const Kind& kind : kinds_) soldiers += takenOf(kind, percent);
        return soldiers;
    };
    while (gives() < total()) ++percent;
    return percent;
}

int TroopChoice::chooseShare(int percent) {
    const int64_t all = atHand();
    const double share = all ? std::min(double(percent), double(capacity_) * 100 / double(all)) : percent;
    chooseOnly({});
    for (const Kind& kind : kinds_) choose(kind.armyid, takenOf(kind, share));
    return int(std::ceil(share - roundingError));
}

TroopChoice::Counts TroopChoice::chosen() const {
    Counts counts;
    for (const Kind& kind : kinds_)
        if (kind.curCount > 0) counts[kind.armyid] = kind.curCount;
    return counts;
}

int64_t TroopChoice::total() const {
    int64_t soldiers = 0;
    for (const Kind& kind : kinds_) soldiers += kind.curCount;
    return soldiers;
}
