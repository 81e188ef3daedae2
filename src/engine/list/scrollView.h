#pragma once
#include "engine/widget/widgets.h"

namespace engine {
/// A window on a larger content. The offset is the content's lower-left corner against that of the view.
class ScrollView : public Panel {
public:
    enum class Axis { Vertical, Horizontal, Both };
    enum class Edge { Top, Bottom, Left, Right };
    enum class Hold { Offset, Top, End, Start };
    ScrollView();
    Node& content() { return *content_; }
    const Node& content() const { return *content_; }
    Vec2 offset() const;
    void setOffset(Vec2 offset);
    void setContentSize(Size size, Hold hold = Hold::Offset);
    void setAxis(Axis axis);
    Axis axis() const { return axis_; }
    void setBounce(bool bounce);
    void setInertia(float factor);
    void scrollTo(Edge edge, float seconds = 0, bool eased = true);
    void scrollToPercent(float percent, float seconds = 0, bool eased = true);
    void onMoved(Fn<> fn);
    void onEnded(Fn<> fn);
    void onBounced(Fn<Edge> fn);
    bool isDragged() const;
    bool isMoving() const;
    void setSize(Size size) override;

protected:
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    Node* content_;
    Axis axis_ = Axis::Vertical;
};
}  // namespace engine
