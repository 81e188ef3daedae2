#pragma once
#include <optional>
#include <vector>

#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/items/treasures/collectSalaryRead.h"

/// Its way begins where reading does.
void showMapPicture(engine::Image& picture, ItemId map);
/// Marks along the way that a map's picture shows: one less than it has fragments, around the picture's middle.
std::vector<engine::Vec2> waypointsOf(size_t fragments);

/// A page of the fragments' screen: a map's picture, in colour as far as the player holds it, and a cell for each fragment.
class treasureMapPage {
public:
    using TreasureMap = collectSalaryRead::TreasureMap;
    /// `node` has the picture, and the first of the cells, marks and lines.
    treasureMapPage(engine::Node& node, engine::Fn<int> chosen);

    engine::Node& node() const { return *node_; }
    /// `isGift`: fragments that the player holds can be chosen, else those that he lacks. True when he lacks none.
    bool show(const TreasureMap& map, bool isGift);
    /// The fragment of that cell, and whether it could be ticked. None while it was asked for a moment ago: then it says how long to wait.
    struct Choice {
        ItemId fragment = 0;
        bool canBeTicked = false;
    };
    std::optional<Choice> choose(int cell, bool lock);
    int cellOf(ItemId fragment) const;  // 0 for one that isn't here
    void ripple();                      // the badges come in from the middle outwards

private:
    struct Cell {
        engine::Ref<engine::Node> node;
        engine::CheckBox& box;
        engine::Text& pause;
        engine::Image& level;
        engine::Text& have;
        engine::Node& badge;
        ItemId fragment = 0;
    };
    void showCell(int index, const TreasureMap& map, bool isGift);
    void showWay(int index, int fragments, bool isLit);
    void showPause(Cell& cell);

    engine::Ref<engine::Node> node_;
    engine::Image& picture_;
    std::vector<Cell> cells_;
    std::vector<engine::Ref<engine::Node>> marks_, lines_;
    int fragments_ = 0;
};
