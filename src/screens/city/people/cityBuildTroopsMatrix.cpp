#include "screens/city/people/cityBuildTroopsMatrix.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <numeric>

#include "base/constants/buildDef.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "screens/city/people/cityBuildSoldierPool.h"
#include "ui/nodes/soldierPictures.h"

using engine::Vec2;
using namespace worldMapDefine;

// --- The field

SlantedGrid getParallelgramPointArray(int rows, int columns, Vec2 A, Vec2 B, Vec2 D, float paddingColX, float paddingRowY) {
    SlantedGrid grid;
    const auto whole = [](Vec2 point) { return glm::floor(point + 0.5f); };
    const Vec2 across = B - A, down = D - A, C = B + down;
    grid.size = glm::max(glm::max(A, B), glm::max(C, D)) - glm::min(glm::min(A, B), glm::min(C, D));
    const Vec2 columnGap = across * (paddingColX / across.x), rowGap = down * (paddingRowY / down.y);
    const Vec2 column = (across - columnGap * float(columns - 1)) / float(columns), row = (down - rowGap * float(rows - 1)) / float(rows);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < columns; ++x) {
            const Vec2 a = A + (column + columnGap) * float(x) + (row + rowGap) * float(y);
            grid.cells.push_back({whole(a), whole(a + column), whole(a + column + row), whole(a + row), whole(a + (column + row) / 2.f)});
        }
    return grid;
}

// --- What each kind of soldier needs

namespace {
constexpr int marchSide = 5;  // rows and columns of who marches
constexpr int mostLarge = 6;  // chariots or elite in one march

int soldierTypeOf(int64_t bid) {
    switch (bid) {
        case BUILDID::STABLES:
            return soldierType_QiBing;
        case BUILDID::RANGE:
            return soldierType_GongjianBing;
        case BUILDID::BARRACKS:
            return soldierType_ZhanChe;
        case BUILDID::ELITE_PALACE:
            return soldierType_JingYing;
        default:
            return soldierType_BuBing;
    }
}
float marchScaleOf(int soldierType) {
    return soldierType == soldierType_QiBing     ? 0.9f
           : soldierType == soldierType_ZhanChe  ? 0.6f
           : soldierType == soldierType_JingYing ? 0.5f
                                                 : 1;
}
SlantedGrid marchField(int soldierType) {
    const Vec2 size = soldierType == soldierType_QiBing     ? Vec2(100, 100)
                      : soldierType == soldierType_ZhanChe  ? Vec2(150, 80)
                      : soldierType == soldierType_JingYing ? Vec2(120, 60)
                                                            : Vec2(80, 80);
    return getParallelgramPointArray(marchSide, marchSide, {0, 0}, {size.x, 0}, {0, size.y});
}
bool isLarge(int soldierType) { return soldierType == soldierType_ZhanChe || soldierType == soldierType_JingYing; }

/// Cells of one to seven soldiers who walk north, south, west, east.
using Cells = std::vector<int>;
const Cells& marchCells(std::string_view angle, int count) {
    static const Cells none,
        layouts[4][7] = {
            {{13}, {12, 14}, {12, 14, 18}, {7, 8, 17, 18}, {7, 9, 12, 14, 18}, {7, 9, 12, 14, 17, 19}, {7, 9, 12, 14, 17, 19, 23}},
            {{13}, {12, 14}, {8, 12, 14}, {7, 8, 17, 18}, {3, 7, 9, 12, 14}, {7, 9, 12, 14, 17, 19}, {3, 7, 9, 12, 14, 17, 19}},
            {{13}, {8, 18}, {8, 12, 18}, {7, 8, 17, 18}, {7, 8, 11, 17, 18}, {7, 8, 9, 17, 18, 19}, {7, 8, 9, 11, 17, 18, 19}},
            {{13}, {8, 18}, {8, 14, 18}, {7, 8, 17, 18}, {7, 8, 14, 17, 18}, {7, 8, 9, 17, 18, 19}, {7, 8, 9, 15, 17, 18, 19}}};
    if (count < 1 || count > 7) return none;
    return layouts[angle == "n" ? 0 : angle == "s" ? 1 : angle.starts_with('w') ? 2 : 3][count - 1];
}
}  // namespace

int cityBuildTroopsMatrix::getConvertedSoldierNumber(int64_t realSoldierNumber) {
    static constexpr int64_t from[] = {1, 10, 60, 160, 300, 600, 1000};
    return int(std::ranges::upper_bound(from, realSoldierNumber) - std::begin(from));
}

std::string_view cityBuildTroopsMatrix::getAngleName(std::string_view nameAngle, bool isFlipX) {
    if (!isFlipX) return nameAngle;
    return nameAngle == "w" ? "e" : nameAngle == "wn" ? "en" : nameAngle == "ws" ? "es" : nameAngle;
}

// --- The group

cityBuildTroopsMatrix::cityBuildTroopsMatrix(int64_t bid, int soldierNumber, const Field& field, float scale)
    : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
      bid_(bid),
      soldierType_(soldierTypeOf(bid)),
      soldierNumber_(soldierNumber),
      isTroopMatrix_(false),
      columns_(field.col),
      rows_(field.row),
      grid_(getParallelgramPointArray(field.row, field.col, field.A, field.B, field.D, field.paddingColX, field.paddingRowY)) {
    createSoldierMatrix(soldierType_ == soldierType_JingYing ? scale : 1);
    if (field.isShowParallelgram) drawParallelgram();
}

cityBuildTroopsMatrix::cityBuildTroopsMatrix(int64_t bid, March march)
    : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
      bid_(bid),
      soldierType_(soldierTypeOf(bid)),
      soldierNumber_(getConvertedSoldierNumber(march.realSoldierNumber)),
      isTroopMatrix_(true),
      columns_(marchSide),
      rows_(marchSide),
      grid_(marchField(soldierType_)),
      march_(std::move(march)) {
    if (isLarge(soldierType_)) soldierNumber_ = std::min(soldierNumber_, mostLarge);
    createSoldierMatrix(march_.scale.value_or(marchScaleOf(soldierType_)));
    if (march_.isShowParallelgram) drawParallelgram();
}

void cityBuildTroopsMatrix::createSoldierMatrix(float scale) {
    const bool elite = soldierType_ == soldierType_JingYing;
    for (int i = 0; i < soldierNumber_; ++i) {
        const auto sprite =
            cityBuildSoldierPool.getSoldierSprite(soldierType_, cityBuildSoldierPool.standingDirection(soldierType_), elite ? "07" : "01")
                .sprite;
        sprite->setFlip(!elite, false);
        sprite->setScale(scale);
        sprite->setVisible(true);
        node().add(sprite, 2);
        soldiersArray.push_back(sprite);
    }
    updateSoldierPos("wn");
}

/// Each cell with its diagonals, which meet where a soldier may stand.
void cityBuildTroopsMatrix::drawParallelgram() {
    const auto line = [this](Vec2 from, Vec2 to) {
        auto& stroke = node().add(engine::create<engine::Panel>(), 1);
        stroke.setBackground({255, 255, 255}, 160);
        stroke.setAnchor({0, 0.5f});
        stroke.setSize({glm::distance(from, to), 1});
        stroke.setPosition(from - grid_.size / 2.f);
        stroke.setRotation(-glm::degrees(std::atan2(to.y - from.y, to.x - from.x)));
    };
    for (const auto& [a, b, c, d, centre] : grid_.cells) line(a, b), line(b, c), line(c, d), line(d, a), line(a, c), line(b, d);
}

/// Whoever stands fills the last row first, which is seen behind the others.
std::vector<int> cityBuildTroopsMatrix::cellsOf(std::string_view angle) const {
    if (isTroopMatrix_) return marchCells(angle, soldierNumber_);
    std::vector<int> cells;
    for (int row = rows_ - 1; row >= 0; --row)
        for (int column = 1; column <= columns_ && int(cells.size()) < soldierNumber_; ++column) cells.push_back(row * columns_ + column);
    return cells;
}

void cityBuildTroopsMatrix::updateSoldierPos(std::string_view angle) {
    static constexpr Vec2 eliteOffsets[] = {{-20, 10}, {-80, 40}};
    const std::vector<int> cells = cellsOf(angle);
    for (size_t i = 0; i < std::min(cells.size(), soldiersArray.size()); ++i) {
        const int cell = cells[i] - 1;
        Vec2 at = grid_.cells[size_t(cell)].centre;
        if (!isTroopMatrix_ && soldierType_ == soldierType_JingYing) at += eliteOffsets[std::min<size_t>(i, 1)];
        soldiersArray[i]->setPosition(at - grid_.size / 2.f);
        soldiersArray[i]->setZ(float(rows_ * columns_ + 10 - cell / columns_ * columns_ + cell % columns_));
    }
}

void cityBuildTroopsMatrix::updateSoldierNumber(int number) {
    soldierNumber_ = number;
    for (int i = 0; i < int(soldiersArray.size()); ++i) soldiersArray[size_t(i)]->setVisible(i < number);
}

void cityBuildTroopsMatrix::recycleSoldiers() {
    for (const auto& soldier : std::exchange(soldiersArray, {})) {
        if (!soldier->parent()) continue;
        cityBuildSoldierPool.addToSoldierPool(soldierType_, isTroopMatrix_ ? "" : cityBuildSoldierPool.standingDirection(soldierType_),
                                              soldier);
        soldier->stopActions();
        soldier->detach();
    }
}

// --- The way

void cityBuildTroopsMatrix::troop() {
    const auto& route = march_.targetPointsArray;
    for (size_t i = 1; i < route.size(); ++i)
        prepareFrames(framesOf(soldierType_, "yd", worldMapFunction::getSoliderImgAngel(route[i - 1], route[i]).name));
    currentStepIndex_ = 0;
    troopStep();
}

void cityBuildTroopsMatrix::troopStep() {
    const auto& route = march_.targetPointsArray;
    if (currentStepIndex_ + 1 >= route.size()) {
        recycleSoldiers();
        node().remove();
        return VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_SOLDIER_MATRIXS{bid_});
    }
    const Vec2 from = route[currentStepIndex_], to = route[currentStepIndex_ + 1];
    const auto facing = worldMapFunction::getSoliderImgAngel(from, to);
    updateSoldierPos(getAngleName(facing.name, facing.mirrored));
    updateSoldierAnimation(facing.name, facing.mirrored);
    node().setPosition(from);
    node().setZ(route[currentStepIndex_].z);
    ++currentStepIndex_;
    node().run(engine::sequence({engine::moveTo(glm::distance(from, to) / march_.speed, to), engine::call([this] { troopStep(); })}));
}

void cityBuildTroopsMatrix::updateSoldierAnimation(std::string_view imgNameAngle, bool isFlipX) {
    const std::string frames = framesOf(soldierType_, "yd", imgNameAngle);
    for (const auto& soldier : soldiersArray) {
        soldier->stopActions();
        soldier->setFlip(isFlipX, false);
        soldier->run(engine::forever(engine::animate(frames, 1, 8, 0.125f)));
    }
}
