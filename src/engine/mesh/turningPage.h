#pragma once
#include "engine/mesh/mesh.h"

namespace engine {
class Layer;

/// A page that bends while it is turned over its left edge. What it shows stands in content().
class TurningPage : public MeshNode {
public:
    enum class Side { Front, Back };  // which one shows: two pages at the same place are both sides of one sheet
    TurningPage();
    Node& content() const { return *children().front(); }
    void setGrid(Rect sheet, int columns, int rows);      // in the content's space
    void setProgress(float turned) { turned_ = turned; }  // 0 lies flat, 1 lies on its face
    void setShape(Vec2 shape) { shape_ = shape; }         // how far the loose edge leads, and how far its lower corner does
    void setSide(Side side) { side_ = side; }
    void visit(Canvas& canvas) override;

protected:
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    Mesh bent() const;
    std::shared_ptr<Layer> layer_;
    Rect sheet_;
    int columns_ = 10, rows_ = 10;
    float turned_ = 0;
    Vec2 shape_{0.5f, 0.5f};
    Side side_ = Side::Front;
};
}  // namespace engine
