#include "screens/worldMap/marches/troopsMatrixPreview.h"

#include <glm/geometric.hpp>

#include "base/constants/armyDef.h"
#include "engine/action/action.h"
#include "engine/particle/particles.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/marches/worldMapMoveLine.h"
#include "state/army/troopIds.h"
#include "ui/nodes/soldierPictures.h"

using engine::Vec2;
using namespace worldMapDefine;

namespace {
constexpr engine::Size matrixBox{104, 88};  // the least that a finger can hit
constexpr float leaderGap = 62, leaderPitch = 46, aboveHeads = 84;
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

constexpr engine::Vec2 flat{1, 0.5f};  // depths look half as long

/// What a march dress adds to the troops: those who lead them side by side, a sign above, particles around.
struct MarchEffect {
    int64_t subType = 0;
    std::vector<std::string> leaders;
    std::string sign, emitter;
    COLUMNS(subType, leaders, sign, emitter)
    bool isLedBy(std::string_view kind) const { return !leaders.empty() && leaders.front() == kind; }
};
const engine::Table<MarchEffect> effects("marchEffects");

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
    dropFrom(0);
    ahead_ = start == end ? Vec2(1, 0) : glm::normalize((end - start) / flat);

    std::vector<MarchRank> ranks;
    for (const MarchRank& rank : marchRanks)
        if (std::ranges::any_of(army,
                                [&](const TroopCount& kind) { return serviceFunctions::getArmyTypeByArmyId(kind.id) == rank.armyClass; }))
            ranks.push_back(rank);
    if (ranks.size() == 1) ranks.push_back(ranks.front());
    const bool isCaravan = ranks.empty();
    if (isCaravan) ranks.assign(3, {.abreast = 1, .foot = 0.27f});

    front_ = float(ranks.size() - 1) / 2 * rankPitch;
    for (float behind = 0; const MarchRank& rank : ranks) {
        const std::string kind(isCaravan ? "caravan" : getSoliderImageNameByType(rank.soldierType));
        for (int file = 0; file < rank.abreast; ++file)
            addWalker(kind, placeOf(-behind, (float(file) - float(rank.abreast - 1) / 2) * filePitch), figureScale, rank.foot);
        behind += rankPitch;
    }
    soldiers_ = walkers_.size();
    marchEffect(0);
}

Vec2 troopsMatrixPreview::placeOf(float forward, float across) const {
    return (ahead_ * (front_ + forward) + Vec2(-ahead_.y, ahead_.x) * across) * flat;
}

void troopsMatrixPreview::addWalker(const std::string& kind, Vec2 place, float scale, float foot) {
    const auto [facing, mirrored] = worldMapFunction::getSoliderImgAngel(start_, end_);
    std::string frame = kind + "_yd_" + std::string(facing) + "_0" + std::string(numberEnding);
    engine::Sprite& sprite = figures_.add(engine::create<engine::Sprite>(frame), -place.y);
    sprite.setPosition(place);
    sprite.setAnchor({0.5f, foot});
    sprite.setScale(scale);
    sprite.setFlip(mirrored, false);
    walkers_.push_back({&sprite, std::move(frame)});
    stride_ = -1;
}

void troopsMatrixPreview::dropFrom(size_t firstWalker) {
    for (size_t i = firstWalker; i < walkers_.size(); ++i) {
        walkers_[i].sprite->remove();
        if (walkers_[i].raft) walkers_[i].raft->remove();
    }
    walkers_.resize(std::min(firstWalker, walkers_.size()));
}

void troopsMatrixPreview::marchEffect(int64_t subType, float scale) {
    using enum troopsMatrixUtil::EffectType;
    dropFrom(soldiers_);
    if (const auto old = std::exchange(around_, nullptr)) old->remove();
    const MarchEffect* effect = effects.find(subType);
    effectType_ = !effect                            ? EffectType_None
                  : effect->isLedBy("march_panther") ? EffectType_Panther
                  : effect->isLedBy("march_lion")    ? EffectType_Lion
                                                     : EffectType_Other;
    const bool followsBeast = effectType_ == EffectType_Panther || effectType_ == EffectType_Lion;
    const Vec2 middle{matrixBox.w / 2, matrixBox.h / 2};
    figures_.setPosition(followsBeast ? middle - placeOf(leaderGap, 0) : middle);
    if (!effect) return;

    for (float across = -float(effect->leaders.size() - 1) / 2; const std::string& leader : effect->leaders)
        addWalker(leader, placeOf(leaderGap, across++ * leaderPitch), followsBeast ? scale : figureScale, 0.3f);
    add(around_ = engine::create<engine::Node>(), 1);
    around_->setPosition(middle);
    if (!effect->emitter.empty()) {
        auto& particles = around_->add(engine::Particles::load(effect->emitter));
        particles.setFollow(engine::Particles::Follow::Grouped);
        if (!effect->sign.empty()) particles.setPosition({0, aboveHeads});
    }
    if (effect->sign.empty()) return;
    auto& sign = around_->add(engine::create<engine::Sprite>(effect->sign), 1);
    sign.setPosition({0, aboveHeads});
    sign.setScale(scale);
    sign.run(engine::forever(engine::sequence(
        {engine::moveBy(0.9f, {0, 8}).ease(engine::Ease::SineInOut), engine::moveBy(0.9f, {0, -8}).ease(engine::Ease::SineInOut)})));
}

bool troopsMatrixPreview::showStride(double seconds) {
    const int stride = int(std::fmod(std::max(0., seconds) * stridesEachSecond, stridePictures));
    if (std::exchange(stride_, stride) == stride) return false;
    for (auto& [sprite, frame, raft] : walkers_) {
        frame[frame.size() - numberEnding.size()] = char('1' + 2 * stride);
        if (engine::prepareFrame(frame)) sprite->setFrame(frame);  // else he stands for a moment
    }
    hideBehindWalls();
    return true;
}

Vec2 troopsMatrixPreview::origin() const { return position() - Vec2(matrixBox.w, matrixBox.h) / 2.f + figures_.position(); }

float troopsMatrixPreview::halfLength() const {
    constexpr float figure = 12;
    float most = 0;
    for (const Walker& walker : walkers_) {
        const Vec2 fromMiddle = origin() + walker.sprite->position() - position();
        most = std::max(most, std::abs(glm::dot(fromMiddle / flat, ahead_)));
    }
    return most + figure;
}

/// How much one sees of somebody there who goes that way, into the walls: nothing within them, nor when he is through.
static float seenBefore(const TileArea& tiles, Vec2 inwards, Vec2 at) {
    constexpr float fadesWithin = 0.25f;  // tiles before them
    const auto& [first, last] = tiles;
    const Vec2 middle = Vec2(first.x + last.x + 1, first.y + last.y + 1) / 2.f, away = mapProjection::placeOf(at) - middle;
    if (glm::dot((at - mapProjection::pointOf(middle)) / flat, inwards) > 0) return 0;
    const float walls = float(last.x + 1 - first.x) / 2 - troopsMatrixPreview::aroundWalls;
    return std::clamp((std::max(std::abs(away.x), std::abs(away.y)) - walls) / fadesWithin, 0.f, 1.f);
}

void troopsMatrixPreview::hideBehindWalls() {
    for (const Walker& walker : walkers_) {
        const Vec2 at = origin() + walker.sprite->position();
        const float left = walls_.left ? seenBefore(*walls_.left, -ahead_, at) : 1;
        const float reached = walls_.reached ? seenBefore(*walls_.reached, ahead_, at) : 1;
        walker.sprite->setOpacity(255 * std::min(left, reached));
    }
}

void troopsMatrixPreview::showRafts(const std::function<bool(Vec2)>& isWater) {
    constexpr float widthOfOne = 70;  // of the picture of somebody whom the raft fits as it is
    for (Walker& walker : walkers_) {
        const Vec2 place = walker.sprite->position();
        const bool floats = walker.sprite->opacity() && isWater(origin() + place);
        if (floats && !walker.raft) {
            figures_.add(walker.raft = engine::create<engine::Sprite>("march_raft"), walker.sprite->z() - 0.5f);
            walker.raft->setAnchor(engine::frameFoot("march_raft"));
            walker.raft->setPosition(place);
            walker.raft->setScale(walker.sprite->size().w * walker.sprite->scale().x / widthOfOne);
        }
        if (walker.raft) walker.raft->setVisible(floats);
    }
}

bool troopsMatrixPreview::contains(Vec2 world) const {
    return Node::contains(world) || std::ranges::any_of(walkers_, [=](const Walker& walker) { return walker.sprite->contains(world); });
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
