#include "screens/worldMap/marchLists/watchTowerData.h"

#include "state/worldMap/watchTower.h"

watchTowerData::watchTowerData(float scrollH)
    : MarchRows({{.singleH = NODE_QUEUE_HEIGHT}, {.singleH = NODE_QUEUE_HEIGHT, .offsetY = NODE_FILER_HEIGHT, .isFilter = true}}, scrollH) {
}

void watchTowerData::dataLinkAdd(int64_t indexID, const March& march, bool noRefresh) {
    if (getRow(indexID)) return dataLinkUpdate(indexID, march, noRefresh);
    add({.indexID = indexID, .data = getFilterDataByWatchTower(march), .isFilter = march.isFilter}, {}, noRefresh);
}
void watchTowerData::dataLinkUpdate(int64_t indexID, const March& march, bool noRefresh) {
    if (getRow(indexID)) update(indexID, getFilterDataByWatchTower(march), march.isFilter, noRefresh);
}

bool watchTowerData::checkIgnore() const {
    return std::ranges::any_of(rows(), [](const auto& each) { return !each.second.data.isRedFrmIgnore; });
}
void watchTowerData::ignoreAll() {
    for (auto& [indexID, row] : rows()) row.data.isRedFrmIgnore = true;
}
void watchTowerData::mark(int64_t qid, bool isIgnored) {
    for (auto& [indexID, row] : rows())
        if (row.data.id == qid) row.data.isRedFrmIgnore = isIgnored;
}
