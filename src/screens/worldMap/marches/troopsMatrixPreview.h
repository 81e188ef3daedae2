#pragma once
#include <functional>

#include "base/records/worldmap.h"
#include "engine/scene/node.h"
#include "state/worldMap/tileArea.h"

class worldMapMoveLine;

namespace troopsMatrixUtil {
/// What a march looks like in its lord's dress. Behind a panther or a lion the troops follow at a distance.
enum class EffectType { EffectType_None, EffectType_Panther, EffectType_Lion, EffectType_Other };
}  // namespace troopsMatrixUtil

/// A group on the march: a rank for each class of its troops, without troops a caravan. It stands by its middle.
class troopsMatrixPreview : public engine::Node {
public:
    struct MoveTimeData {
        double currentMoveTime = 0;             // s that it has walked
        std::vector<March::Span> moveTimeSpan;  // each takes its time to reach that share of the way
    };

    /// It faces from `start` to `end`, and stands at the start.
    void initData(engine::Vec2 start, engine::Vec2 end, const std::vector<TroopCount>& army);
    void setSoliderVisible(bool visible) { figures_.setVisible(visible); }
    /// Dresses it, by gDressSubType; 0 or one that marchEffects.csv lacks: the plain formation. `scale`: of beasts and signs.
    void marchEffect(int64_t subType, float scale = 0.5f);
    troopsMatrixUtil::EffectType getEffectType() const { return effectType_; }
    /// What stands at the ends of its way: soldiers come out of there, and go in, one after the other.
    struct Walls {
        std::optional<TileArea> left{}, reached{};
    };
    void setWalls(const Walls& walls) { walls_ = walls; }
    static constexpr float aroundWalls = 0.3f;  // tiles that a building leaves free within its own
    /// From its middle to the first and to the last, in points on the ground, of which a depth shows half.
    float halfLength() const;
    /// Every soldier hears a touch, however long the column is.
    bool contains(engine::Vec2 world) const override;
    /// The pictures of that moment of its walk, for who moves it himself. False when they are the same as before.
    bool showStride(double seconds);
    /// Whoever is on water floats on a raft. Points are those of the space in which the group moves.
    void showRafts(const std::function<bool(engine::Vec2)>& isWater);

    // Off the map it walks by itself, and its line goes when it has arrived.
    void setMoveLine(worldMapMoveLine* line);
    void setMoveTimeData(MoveTimeData data) { walk_ = std::move(data); }
    void beginMove(double delay);

protected:
    bool tick(float dt) override;

private:
    struct Walker {
        engine::Sprite* sprite;
        std::string frame;  // with the number of its present picture
        engine::Ref<engine::Sprite> raft = {};
    };
    void addWalker(const std::string& kind, engine::Vec2 place, float scale, float foot);
    void dropFrom(size_t firstWalker);
    /// So far ahead of the first rank, and to the left of the middle.
    engine::Vec2 placeOf(float forward, float across) const;
    engine::Vec2 origin() const;  // of the places, where it moves
    void hideBehindWalls();

    engine::Node& figures_ = add(engine::create<engine::Node>());
    std::vector<Walker> walkers_;
    size_t soldiers_ = 0;       // of the walkers; behind them whoever leads
    float front_ = 0;           // of the first rank, from the middle
    engine::Vec2 ahead_{1, 0};  // on the ground
    troopsMatrixUtil::EffectType effectType_{};
    engine::Ref<engine::Node> around_;  // what floats over it
    engine::Vec2 start_{0}, end_{0};
    int stride_ = -1;
    Walls walls_;
    MoveTimeData walk_;
    engine::WeakRef<engine::Node> line_;
};
