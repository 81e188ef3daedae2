#include "screens/city/people/cityBuildSoldiersMatrix.h"

#include <glm/common.hpp>
#include <numeric>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "state/army/armyLogic.h"

using engine::Vec2;

namespace {
constexpr int realInFormation = 360;
constexpr int64_t mostAtThatScale = 10800;  // with more, each formation stands for more

struct Size {
    int row, col;
};
Size sizeOf(int64_t bid) {
    switch (bid) {
        case BUILDID::STABLES:
            return {2, 5};
        case BUILDID::BARRACKS:
        case BUILDID::ELITE_PALACE:
            return {1, 2};
        default:
            return {3, 6};
    }
}
int fullNumber(int64_t bid) { return sizeOf(bid).row * sizeOf(bid).col; }
}  // namespace

struct cityBuildSoldiersMatrix::Layout {
    int row, col;
    Vec2 A, B, D;
    float paddingColX, paddingRowY, scale;
};
const cityBuildSoldiersMatrix::Layout& cityBuildSoldiersMatrix::layoutOf(int matrixType) {
    static constexpr Layout normal{6, 5, {0, 315}, {520, 40}, {420, 480}, 30, 18, 1},
        elite{1, 2, {0, 300}, {550, 10}, {110, 360}, 120, 18, 0.65f};
    return matrixType == cityBuildConstDef::matrixType::elite ? elite : normal;
}

cityBuildSoldiersMatrix::cityBuildSoldiersMatrix(int matrixType)
    : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
      matrixType_(matrixType),
      layout_(layoutOf(matrixType)),
      grid_(
          getParallelgramPointArray(layout_.row, layout_.col, layout_.A, layout_.B, layout_.D, layout_.paddingColX, layout_.paddingRowY)) {}

void cityBuildSoldiersMatrix::finishCreation() {
    baseView::finishCreation();
    updateMatrixs();
}

// --- Counting

std::vector<cityBuildSoldiersMatrix::Formation> cityBuildSoldiersMatrix::getConvertedMatrixData(const std::vector<Troops>& troops,
                                                                                                int slots) {
    int64_t total = 0;
    for (const Troops& kind : troops) total += kind.number;
    const int64_t inFormation = troops.size() > 1 && total > mostAtThatScale ? total / slots : realInFormation;

    std::vector<std::vector<Formation>> kinds;
    for (const auto& [bid, number] : troops) {
        const int full = fullNumber(bid);
        const int64_t least = realInFormation / full, count = std::max(number, least), rest = count % inFormation;  // nobody is left out
        auto& formations = kinds.emplace_back(size_t(std::min<int64_t>(count / inFormation, slots)), Formation{bid, full});
        if (rest) formations.push_back({bid, std::min(full, int(std::ceil(double(std::max(rest, least) * full) / double(inFormation))))});
    }
    const auto sum = [&] {
        return std::accumulate(kinds.begin(), kinds.end(), size_t(0), [](size_t all, const auto& kind) { return all + kind.size(); });
    };
    for (size_t all = sum(); all > size_t(slots); --all) std::ranges::max_element(kinds, {}, &std::vector<Formation>::size)->pop_back();

    std::vector<Formation> list;
    for (const auto& kind : kinds) list.insert(list.end(), kind.begin(), kind.end());
    return list;
}

double cityBuildSoldiersMatrix::getAdjustedSoldierNumber(int64_t bid, int64_t number) {
    const double few = bid == BUILDID::STABLES ? 0.5 : 1. / 3, many = bid == BUILDID::STABLES ? 0.75 : 2. / 3;
    return fullNumber(bid) * (number <= 120 ? few : number < realInFormation ? many : 1);
}

// --- Formations and their places

void cityBuildSoldiersMatrix::updateMatrixs() {
    std::vector<Troops> troops;
    const bool elite = matrixType_ == cityBuildConstDef::matrixType::elite;
    for (const auto& kind : elite ? armyLogic::getEliteArmyCateCount() : armyLogic::getArmyCateCount())
        troops.push_back({kind.bid, kind.number});
    const std::vector<Formation> wanted = getConvertedMatrixData(troops, layout_.row * layout_.col);

    for (size_t i = 0; i < soldierMatrixsArray.size(); ++i)
        if (i >= wanted.size() || soldierMatrixsArray[i].shown != wanted[i]) addToCache(soldierMatrixsArray[i]);
    soldierMatrixsArray.resize(wanted.size());
    for (size_t i = 0; i < wanted.size(); ++i) {
        Slot& slot = soldierMatrixsArray[i];
        if (slot.matrix) continue;
        slot = {wanted[i], getMatrix(wanted[i])};
        updateMatrixPos(i);
    }
}

void cityBuildSoldiersMatrix::updateMatrixPos(size_t slot) {
    const int cell = int(cellOf(slot));
    engine::Node& matrix = soldierMatrixsArray[slot].matrix->node();
    matrix.setPosition(fromOrigin(grid_.cells[size_t(cell)].centre));
    matrix.setZ(float(layout_.row * layout_.col + 10 - cell / layout_.col * layout_.col + cell % layout_.col));
}

/// The row that is seen behind the others is filled first.
size_t cityBuildSoldiersMatrix::cellOf(size_t slot) const {
    const size_t columns = size_t(layout_.col);
    return (size_t(layout_.row) - 1 - slot / columns) * columns + slot % columns;
}

engine::Ref<cityBuildTroopsMatrix> cityBuildSoldiersMatrix::getMatrix(const Formation& wanted) {
    auto& hidden = cacheMatrixs[wanted.bid];
    engine::Ref<cityBuildTroopsMatrix> matrix;
    if (!hidden.empty()) {
        matrix = hidden.back();
        hidden.pop_back();
    } else {
        const SlantedGrid::Cell& first = grid_.cells.front();
        const Vec2 low = glm::min(glm::min(first.a, first.b), glm::min(first.c, first.d));
        const auto [row, col] = sizeOf(wanted.bid);
        matrix = engine::create<cityBuildTroopsMatrix>(
            wanted.bid, row * col, cityBuildTroopsMatrix::Field{row, col, first.a - low, first.b - low, first.d - low}, layout_.scale);
        node().add(matrix);
    }
    matrix->updateSoldierNumber(wanted.soldierNumber);
    matrix->node().setVisible(true);
    return matrix;
}

void cityBuildSoldiersMatrix::addToCache(Slot& slot) {
    slot.matrix->node().setVisible(false);
    cacheMatrixs[slot.shown.bid].push_back(std::move(slot.matrix));
    slot = {};
}

/// They come from the side on which each row begins.
cityBuildSoldiersMatrix::Entry cityBuildSoldiersMatrix::getLastSoldierMatrixPosArrayByBid(int64_t bid) const {
    size_t slot = std::min(soldierMatrixsArray.size(), grid_.cells.size() - 1);
    for (size_t i = 0; i < soldierMatrixsArray.size(); ++i)
        if (soldierMatrixsArray[i].shown.bid == bid) slot = i;
    const SlantedGrid::Cell& first = grid_.cells[cellOf(slot) / size_t(layout_.col) * size_t(layout_.col)];
    return {fromOrigin(first.d * 2.f - (first.c + first.d) / 2.f), fromOrigin((first.a + first.d) / 2.f)};
}
