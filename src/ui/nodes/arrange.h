#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

// Places nodes whose sizes or visibility change while the client runs: rows, stacks, grids, gaps that stay, centres.

using NodeList = std::span<engine::Node* const>;

/// Points between the nodes of a row or stack: the same after each, or one for each (a missing one is 0).
class Gaps {
public:
    Gaps() = default;
    Gaps(float afterEach) : same_(afterEach) {}
    Gaps(std::initializer_list<float> each) : each_(each) {}
    float after(size_t i) const { return i < each_.size() ? each_[i] : same_; }

private:
    std::vector<float> each_;
    float same_ = 0;
};

// --- Rows and stacks. `isRA`: from right to left; `isUpDown`: from top to bottom. They return the length, the last gap included.

/// From the place where the first node begins, which stays.
float VeskDAlignNodeArray(NodeList nodes, bool isRA, const Gaps& gaps = {});
float VeskDAlignNodeArrayOnBeginX(float begin, NodeList nodes, bool isRA, const Gaps& gaps = {});    // from that x on
float VeskDAlignNodeArrayOnCenterX(float centre, NodeList nodes, bool isRA, const Gaps& gaps = {});  // with its middle at that x
/// Moved as far as it takes not to cross a limit on its right (`isLimitR`) or left.
float VeskDAlignNodeArrayOnLimitX(NodeList nodes, bool isRA, const Gaps& gaps, bool isLimitR, float limit);
/// From that x on, but not across the limit.
float VeskDAlignNodeArrayOnBeginLimitX(float begin, NodeList nodes, bool isRA, const Gaps& gaps, bool isLimitR, float limit);
float VeskDAlignNodeArrayV(NodeList nodes, bool isUpDown, const Gaps& gaps = {});  // a stack, from where the first node begins
float VeskDAlignNodeArrayOnBeginY(float begin, NodeList nodes, bool isUpDown, const Gaps& gaps = {});  // a stack, from that y on
/// Each node in the middle of its share of `total`, from `start` on.
void VeskDAlignHNodesOnCenterX(NodeList nodes, float start, float total, bool isRightAlign = false);
/// Where a row or stack that starts with this node would begin, by its unscaled size.
float VeskDGetNodeBeginX(const engine::Node& node, bool isRA);
float VeskDGetNodeBeginY(const engine::Node& node, bool isUpDown);  // of a stack

// --- Centring

/// The visible children in one row around 0. `isSize`: by their whole sizes, not by what their text or picture covers. Returns the length.
float VeskDToCenter(engine::Node& node, float interval = 10, bool isReverse = false, bool isSize = false);
/// The visible children in one column around 0.
void VeskDToVerticalCenter(engine::Node& node, float interval = 10);
void VeskDCenterChild(engine::Node& child);   // in the middle of its parent
void VeskDCenterChildY(engine::Node& child);  // half way up its parent
/// Puts a child of `parent` at a point of another node.
inline void VeskDAlignPos(const engine::Node& target, engine::Vec2 pos, engine::Node& alginNode, const engine::Node& parent) {
    alginNode.setPosition(parent.toLocal(target.toWorld(pos)));
}

enum class GridAlign { FromLeft, Centred, FromRight };  // where an unfilled line stands
/// The visible children as a grid around the node's origin, `perLine` in a line. Returns its height.
float VeskDautoSortPos(engine::Node& node, int perLine = 4, GridAlign align = GridAlign::Centred, std::optional<engine::Size> cell = {},
                       bool isReverse = false);

// --- Edges and gaps

struct NodeBox {
    float left = 0, bottom = 0, right = 0, top = 0;
};
/// In its parent's space, or in another node's.
NodeBox VeskDGetBoundBox(const engine::Node& node, const engine::Node* in = nullptr);
void VeskDSetNodeBottom(engine::Node& node, float bottom);   // moves it until its lower edge is there
void VeskDSetNodeTop(engine::Node& node, float top);         // ... its upper edge
void VeskDSetNodeLeft(engine::Node& node, float left);       // ... its left edge
void VeskDSetNodeRight(engine::Node& node, float right);     // ... its right edge
void VeskDSetNodeCenterX(engine::Node& node, float centre);  // ... its middle, across
void VeskDSetNodeCenterY(engine::Node& node, float centre);  // ... its middle, upwards

/// Nodes that keep the gaps they had when this was made, also after some grew or were hidden. `side`: the edge of each node that
/// follows the one before it.
enum class Side { Bottom, Top, Left, Right };
struct AnchoringLayout {
    std::vector<engine::Node*> nodes;
    std::vector<float> gaps;  // before each node; of the first: unused
    Side side = Side::Top;
};
AnchoringLayout VeskDCreateAchoringLayout(std::vector<engine::Node*> nodes, Side side, bool sort = false);  // notes the gaps as they are
/// Places the named children, or all.
AnchoringLayout VeskDCreateAchoringLayoutForChildren(engine::Node& parent, Side side, bool sort = false,
                                                     std::span<const std::string_view> names = {});
void VeskDLayout(const AnchoringLayout& layout);  // restores the gaps

/// Children that follow their parent's height: how much higher they are, where their top or middle stays.
struct AnchoredChildren {
    struct Child {
        engine::Node* child;
        float offset;
    };
    std::vector<Child> stretched, top, centred;
};
void VeskDLayoutAchoredChildren(const engine::Node& parent, const AnchoredChildren& children);  // after the parent changed its height
/// After a node grew from that height: what stands above moves up, and its parent grows too.
void VeskDStrechHeight(engine::Node& node, float oldHeight);
