#pragma once
#include "engine/list/scrollView.h"

namespace engine {
/// What a list asks of its owner. Heights are asked without a cell; records never hold nodes.
struct ListSource {
    std::function<int()> count;
    std::function<uint64_t(int index)> id;  // by which a row is known again after a refresh; else its index
    std::function<int(int index)> kind;     // each kind has cells of its own
    std::function<Size(int index)> measure;
    std::function<Ref<Node>(int kind)> make;
    Fn<Node&, int> fill;    // the cell's tag is its index already
    Fn<Node&> release;      // it goes to the pool: forget its id, timers and awaited pictures
    Fn<Node&, float> pose;  // for each cell on every movement: how far it stands past the centre of the view
    Fn<Node&, int> enter;   // for animated refreshes
    /// The lower-left corner in the content of an item that stands outside the rows.
    std::function<std::optional<Vec2>(int index)> place;
};

/// Rows, grids, wheels and pages of any length: cells exist from half a view before to half a view behind what is seen, in a list
/// that was just filled a moment later.
class VirtualList : public ScrollView {
public:
    enum class Flow { Down, Up, Along };  // Up: item 0 at the bottom. Along: sideways, in reading order
    enum class Snap { Free, Edge, Centre, Page };
    VirtualList();
    ~VirtualList() override;
    void setSource(ListSource source);
    void setColumns(int columns);  // in reading order
    void setFlow(Flow flow);
    void setSnap(Snap snap);
    void setPadding(float before, float after);
    void setReach(float before, float behind);  // other shares of a view
    /// Asks everything anew. Rows in view stay where they are (Top); Hold::End also keeps the list at its newest end, which is
    /// the bottom; Start goes to item 0.
    void refresh(Hold hold = Hold::Top, bool animated = false);
    void changed(int index);  // measures and fills one row
    bool isFilled() const;    // refreshed once: before that nobody knows whether it has rows
    int count() const;
    Node* cell(int index) const;  // null when out of view
    std::vector<Node*> cells() const;
    int firstVisible() const;  // -1 in an empty list
    void pin(int kind);        // the head above the rows in view stays in view
    /// Opens room below the row of item `after` and shows the panel there; without a panel the room closes.
    void setGap(int after, float height, Ref<Node> panel);
    void showItem(int index, float place = 0, float seconds = 0);  // place 0 top, 0.5 centre, 1 bottom
    /// Brings it to where the list snaps. Reports a changed selection before it returns.
    void select(int index, float seconds = 0);
    int selected() const;
    void onSelect(Fn<int> fn);
    /// Called when a pull past the far end lets go, then not again until setMore() has answered.
    void onMore(Fn<> fn, float pull = 50);
    void onArmed(Fn<bool> fn);  // the pull is long enough, or no longer
    void setMore(bool thereIsMore);
    void setSize(Size size) override;

protected:
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;
    void placeContent() override;
    std::optional<Vec2> landing(Vec2 naturalEnd) override;
    bool snaps() const override;
    Vec2 restingAt(int index) const;  // the offset at which the list snaps to that item
    void pulled(Vec2 beyond, bool released) override;

private:
    // `way`: how far the view stands from the list's start, where item 0 is.
    float way(Vec2 offset) const;
    Vec2 offsetAt(float way, Size content) const;
    float viewLength() const;
    bool fromRight() const;
    Vec2 corner(float at, float across, Size box) const;

    void ask(int index);
    void layOut();
    void placeFreely();
    void reachLater();
    float reach(float share) const;
    bool isNear(int index, float way) const;
    void settle(float way);
    void keepSteady(Fn<> change);
    bool postpone(std::string_view what, Fn<> call);
    float steadyWay(float before, const std::unordered_map<uint64_t, float>& rowsInView) const;
    void matchCells();
    void supply(int index);
    void retire(size_t cell);
    void placeCell(size_t cell, int stuckHead, float way);
    int headAt(float way) const;
    int nearest(float way) const;
    float snapped(int index) const;
    void choose(int index);

    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
