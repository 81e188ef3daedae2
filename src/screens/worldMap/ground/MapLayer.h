#pragma once
#include <map>

#include "engine/render/canvas.h"

class LandPainter;

/// The ground of a map. It is painted piece by piece on other threads as it comes near the view, and forgotten when it is far again.
class MapLayer : public engine::Node {
public:
    explicit MapLayer(int64_t mapId);
    /// What of it is on the screen, in its own points.
    void setView(const engine::Rect& view) { view_ = view; }
    /// The water effect: without it the water stands still.
    bool getIsFilterEnable() const { return waterMoves_; }
    void setIsFilterEnable(bool enable) { waterMoves_ = enable; }

protected:
    void draw(engine::Canvas& canvas) override;

private:
    using Key = std::pair<int, int>;  // column and row
    struct Piece {
        engine::Ref<engine::Texture> texture;  // none while it is being painted
        std::optional<engine::Rect> water;
    };
    void forgetFarPieces();
    void paintNearPieces();
    void paint(Key key);
    void drawWater(engine::Canvas& canvas, const engine::Rect& area);
    void drawSketch(engine::Canvas& canvas, const engine::Rect& area);

    std::shared_ptr<const LandPainter> painter_;
    std::map<Key, Piece> pieces_;
    engine::Ref<engine::Texture> ripples_;
    engine::Rect view_;
    int beingPainted_ = 0;
    bool waterMoves_ = true;
};
