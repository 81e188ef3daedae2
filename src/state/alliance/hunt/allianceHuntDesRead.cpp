#include "state/alliance/hunt/allianceHuntDesRead.h"

#include "base/constants/gameIDDef.h"
#include "engine/store/plainRows.h"

namespace {
using namespace allianceHuntDesRead;

struct PreyCells : PreyCfg {
    void read(const engine::Cells& cells) {
        constexpr int walkFrames = 16, hitFrames = 8, deathFrames = 12;
        cells("id", preyID);
        std::string frames;
        cells("frames", frames);
        walkImgCfg = {frames + "_yd_%02d.png", 1, walkFrames};
        attackImgCfg = {frames + "_gj_%02d.png", 1, hitFrames};
        deadImgCfg = {frames + "_sw_%02d.png", 1, deathFrames};
        defaultImg = frames + "_yd_01.png";
        for (const auto& [column, place] : {std::pair("body", Body), std::pair("head", Head)}) {
            std::vector<std::pair<int64_t, int64_t>> corner;  // x:y|width:height
            cells(column, corner);
            if (corner.size() != 2) cells.fault("a rectangle is x:y|width:height");
            else hitRect[place] = {float(corner[0].first), float(corner[0].second), float(corner[1].first), float(corner[1].second)};
        }
        cells(NAMED(speed, hp, killPoint, arrowNum, weight, roads));
        if (speed <= 0 || roads.empty()) cells.fault("prey needs a speed and a road");
        speed = std::max(1, speed);
    }
};
const engine::Table<PreyCells> preyTable("huntPrey");

struct ExchangeCells : Exchange {
    void read(const engine::Cells& cells) {
        cells(NAMED(shopIndex, itemID.count, limitNum)), cells("item", itemID.id), cells("price", changeID.count);
        changeID.id = gIDDef::ALLIANCE_HUNTING_POINT;
    }
};
const engine::Table<ExchangeCells> goodsTable("huntGoods");

struct RankCells {
    int rank = 0;  // from this one on
    int64_t points = 0;
    COLUMNS(rank, points)
};
const engine::Table<RankCells> rankTable("huntRanks");
}  // namespace

const std::vector<PreyCfg>& allianceHuntDesRead::prey() {
    static const engine::PlainRows<PreyCfg, PreyCells> rows(preyTable);
    return rows();
}
const PreyCfg& allianceHuntDesRead::getPreyCfg(int64_t preyID) {
    const PreyCfg* own = preyTable.find(preyID);
    return own ? *own : preyTable.at(preyID / 100 * 100);  // its kind
}

const std::vector<Exchange>& allianceHuntDesRead::getExchangeList() {
    static const engine::PlainRows<Exchange, ExchangeCells> rows(goodsTable);
    return rows();
}

int64_t allianceHuntDesRead::getChanllengePointByRank(int rank) {
    int64_t points = 0;
    for (const RankCells& row : rankTable.rows())
        if (row.rank <= rank) points = row.points;
    return points;
}
