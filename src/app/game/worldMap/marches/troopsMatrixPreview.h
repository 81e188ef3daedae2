#pragma once
#include "app/records/worldmap.h"
#include "engine/scene/node.h"

class worldMapMoveLine;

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
    /// The pictures of that moment of its walk, for who moves it himself.
    void showStride(double seconds);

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
    };
    void addWalker(std::string frame, engine::Vec2 place, bool mirrored);

    engine::Node& figures_ = add(engine::create<engine::Node>());
    std::vector<Walker> walkers_;
    engine::Vec2 start_{0}, end_{0};
    int stride_ = -1;
    MoveTimeData walk_;
    engine::WeakRef<engine::Node> line_;
};
