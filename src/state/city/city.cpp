#include "state/city/city.h"

#include <algorithm>

#include "app/constdef/buildDef.h"

using engine::Value;

void City::read(const Value& record) {
    for (const Value& cell : record["cells"].items())
        cells.push_back({.index = cell.value("index", int64_t{0}),
                         .bid = cell.value("bid", int64_t{0}),
                         .iid = cell.value("iid", int64_t{0}),
                         .lv = cell.value("lv", 1),
                         .state = cell.value("state", 0),
                         .stateEx = cell.value("stateEx", 0),
                         .starLv = cell.value("starLv", 0),
                         .curres = cell.value("curres", 0.0)});
    for (const Value& area : record["openAreas"].items()) openAreas.push_back(area.whole().value_or(0));
    for (const Value& level : record["thanked"].items()) thanked.push_back(level.whole().value_or(0));
    builderUntil = record.value("builderUntil", builderUntil);
    countedUntil = record.value("countedUntil", countedUntil);
    demolished = record.value("demolished", demolished);
    demolishedOn = record.value("demolishedOn", demolishedOn);
    castleRaised = record.value("castleRaised", castleRaised);
}

Value City::write() const {
    std::vector<Value> written, areas(openAreas.begin(), openAreas.end()), thanks(thanked.begin(), thanked.end());
    for (const BuildCell& cell : cells)
        written.push_back({{"index", cell.index},
                           {"bid", cell.bid},
                           {"iid", cell.iid},
                           {"lv", cell.lv},
                           {"state", cell.state},
                           {"stateEx", cell.stateEx},
                           {"starLv", cell.starLv},
                           {"curres", cell.curres}});
    return {{"cells", Value::list(std::move(written))},
            {"openAreas", Value::list(std::move(areas))},
            {"thanked", Value::list(std::move(thanks))},
            {"builderUntil", builderUntil},
            {"countedUntil", countedUntil},
            {"demolished", demolished},
            {"demolishedOn", demolishedOn},
            {"castleRaised", castleRaised}};
}

BuildCell* City::at(int64_t index) {
    const auto found = std::ranges::find(cells, index, &BuildCell::index);
    return found == cells.end() ? nullptr : &*found;
}

BuildCell* City::find(int64_t bid, int64_t iid) {
    const auto found = std::ranges::find_if(cells, [=](const BuildCell& cell) { return cell.bid == bid && cell.iid == iid; });
    return found == cells.end() ? nullptr : &*found;
}

const BuildCell* City::highest(int64_t bid) const {
    const BuildCell* highest = nullptr;
    for (const BuildCell& cell : cells)
        if (cell.bid == bid && (!highest || highest->lv < cell.lv)) highest = &cell;
    return highest;
}

int City::levelOf(int64_t bid) const {
    const BuildCell* cell = highest(bid);
    return cell ? cell->lv : 0;
}
