#pragma once
#include "engine/scene/node.h"

namespace engine {
/// A map of equal tiles in rows, from a TMX file in res/: one layer of comma-separated numbers, and one picture for each tile.
class TiledMap : public Node {
public:
    static Ref<TiledMap> load(std::string_view file);  // empty and a line in the log for a faulty one

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    Size tile_;
    int columns_ = 0;
    std::vector<std::string> pictures_;  // by the number of the tile; 0 is none
    std::vector<int> tiles_;             // from the upper left, row by row
};
}  // namespace engine
