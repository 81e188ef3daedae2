#include "state/city/city.h"

using engine::Value;

void City::read(const Value& record) {
    for (const Value& cell : record.items())
        cells.push_back({.index = cell.value("index", int64_t{0}),
                         .bid = cell.value("bid", int64_t{0}),
                         .iid = cell.value("iid", int64_t{0}),
                         .lv = cell.value("lv", 1),
                         .state = cell.value("state", 0),
                         .stateEx = cell.value("stateEx", 0),
                         .starLv = cell.value("starLv", 0),
                         .curres = cell.value("curres", 0.0)});
}

Value City::write() const {
    std::vector<Value> record;
    for (const BuildCell& cell : cells)
        record.push_back({{"index", cell.index}, {"bid", cell.bid}, {"iid", cell.iid}, {"lv", cell.lv}, {"state", cell.state}, {"stateEx", cell.stateEx},
                          {"starLv", cell.starLv}, {"curres", cell.curres}});
    return Value::list(std::move(record));
}
