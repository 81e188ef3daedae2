#include "app/game/worldMap/marches/troopsMatrixPreview.h"

#include <glm/geometric.hpp>

#include "app/common/nodes/soldierPictures.h"
#include "app/constdef/armyDef.h"
#include "app/game/worldMap/marches/worldMapMoveLine.h"
#include "state/army/troopIds.h"

using engine::Vec2;
using namespace worldMapDefine;

namespace {
constexpr engine::Size matrixBox{104, 88};  // what a finger can hit
constexpr float rankPitch = 44, filePitch = 28, figureScale = 0.8f;
constexpr int stridePictures = 4, stridesEachSecond = 6;  // every second picture of the walk: at this size half of them do
constexpr std::string_view numberEnding = "1.png";

struct MarchRank {
    int armyClass, soldierType, abreast;
    float foot;  // share of the picture's height that lies below the ground
};
/// From the front to the back.
constexpr MarchRank marchRanks[] = {{gArmyClass::cavalry, soldierType_QiBing, 2, 0.27f},
                                    {gArmyClass::infantry, soldierType_BuBing, 3, 0.29f},
                                    {gArmyClass::archer, soldierType_GongjianBing, 3, 0.3f},
                                    {gArmyClass::elite, soldierType_JingYing, 1, 0.27f},
                                    {gArmyClass::charists, soldierType_ZhanChe, 1, 0.27f}};

double shareWalked(const troopsMatrixPreview::MoveTimeData& walk) {
    double share = 0, left = std::max(0., walk.currentMoveTime);
    for (const auto [until, seconds] : walk.moveTimeSpan) {
        if (left < double(seconds)) return std::lerp(share, until, left / double(seconds));
        share = until, left -= double(seconds);
    }
    return share;
}
}  // namespace

void troopsMatrixPreview::initData(Vec2 start, Vec2 end, const std::vector<TroopCount>& army) {
    start_ = start, end_ = end;
    setSize(matrixBox);
    setAnchor({0.5f, 0.5f});
    setPosition(start);
    figures_.setPosition({matrixBox.w / 2, matrixBox.h / 2});
    figures_.removeChildren();
    walkers_.clear();

    const auto [facing, mirrored] = worldMapFunction::getSoliderImgAngel(start, end);
    const Vec2 flat{1, 0.5f};  // depths look half as long
    const Vec2 ahead = start == end ? Vec2(1, 0) : glm::normalize((end - start) / flat), aside{-ahead.y, ahead.x};
    std::vector<MarchRank> ranks;
    for (const MarchRank& rank : marchRanks)
        if (std::ranges::any_of(army,
                                [&](const TroopCount& kind) { return serviceFunctions::getArmyTypeByArmyId(kind.id) == rank.armyClass; }))
            ranks.push_back(rank);
    if (ranks.size() == 1) ranks.push_back(ranks.front());
    const bool isCaravan = ranks.empty();
    if (isCaravan) ranks.assign(3, {.abreast = 1, .foot = 0.27f});

    for (float forward = float(ranks.size() - 1) / 2; const MarchRank& rank : ranks) {
        const std::string kind(isCaravan ? "caravan" : getSoliderImageNameByType(rank.soldierType));
        for (int file = 0; file < rank.abreast; ++file) {
            const float across = float(file) - float(rank.abreast - 1) / 2;
            addWalker(kind + "_yd_" + std::string(facing) + "_0" + std::string(numberEnding),
                      (ahead * forward * rankPitch + aside * across * filePitch) * flat, mirrored);
            walkers_.back().sprite->setAnchor({0.5f, rank.foot});
        }
        --forward;
    }
    stride_ = -1;
}

void troopsMatrixPreview::addWalker(std::string frame, Vec2 place, bool mirrored) {
    engine::Sprite& sprite = figures_.add(engine::create<engine::Sprite>(frame), -place.y);
    sprite.setPosition(place);
    sprite.setScale(figureScale);
    sprite.setFlip(mirrored, false);
    walkers_.push_back({&sprite, std::move(frame)});
}

void troopsMatrixPreview::showStride(double seconds) {
    const int stride = int(std::fmod(std::max(0., seconds) * stridesEachSecond, stridePictures));
    if (std::exchange(stride_, stride) == stride) return;
    for (auto& [sprite, frame] : walkers_) {
        frame[frame.size() - numberEnding.size()] = char('1' + 2 * stride);
        sprite->setFrame(frame);
    }
}

void troopsMatrixPreview::setMoveLine(worldMapMoveLine* line) { line_ = line; }

void troopsMatrixPreview::beginMove(double delay) {
    walk_.currentMoveTime -= delay;
    tick(0);
    wake();
}

bool troopsMatrixPreview::tick(float dt) {
    walk_.currentMoveTime += dt;
    const float share = float(shareWalked(walk_));
    setPosition(start_ + (end_ - start_) * share);
    showStride(walk_.currentMoveTime);
    if (auto* line = static_cast<worldMapMoveLine*>(line_.get()); line && share >= 1) line->setVisible(false);
    return share < 1;
}
