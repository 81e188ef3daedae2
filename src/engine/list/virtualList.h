#pragma once
#include "engine/list/scrollView.h"

namespace engine {
/// What a list asks of its owner. Heights are asked without a cell; records never hold nodes.
struct ListSource {
    std::function<int()> count;
    std::function<uint64_t(int index)> id;
    std::function<int(int index)> kind;
    std::function<Size(int index)> measure;
    std::function<Ref<Node>(int kind)> make;
    Fn<Node&, int> fill;
    Fn<Node&> release;
    Fn<Node&, float> pose;  // for each visible cell on every movement: its distance from the centre
    Fn<Node&, int> enter;   // for animated refreshes
};

/// Rows, grids, wheels and pages of any length: cells exist from half a view below to half a view above.
class VirtualList : public ScrollView {
public:
    enum class Flow { Down, Up, Along };  // Along: sideways
    enum class Snap { Free, Edge, Centre, Page };
    VirtualList();
    ~VirtualList() override;
    void setSource(ListSource source);
    void setColumns(int columns);
    void setFlow(Flow flow);
    void setSnap(Snap snap);
    void setPadding(float before, float after);
    void refresh(Hold hold = Hold::Top, bool animated = false);
    void changed(int index);
    Node* cell(int index) const;
    int firstVisible() const;
    void pin(int kind);
    void setGap(int after, float height, Ref<Node> panel);
    void showItem(int index, float place = 0, float seconds = 0);  // place 0 top, 0.5 centre, 1 bottom
    void select(int index, float seconds = 0);
    int selected() const;
    void onSelect(Fn<int> fn);
    void onMore(Fn<> fn, float pull = 50);
    void onArmed(Fn<bool> fn);
    void setMore(bool thereIsMore);

protected:
    Ref<Node> blank() const override;

private:
    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
