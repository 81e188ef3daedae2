#pragma once
#include "engine/list/tappedRow.h"
#include "engine/widget/widgets.h"

namespace engine {
/// A window on a larger content. The offset is the content's lower-left corner against that of the view: 0 at the bottom end,
/// view - content at the top. What scrolls stands in content().
class ScrollView : public Panel {
public:
    enum class Axis { Vertical, Horizontal, Both };
    enum class Edge { Top, Bottom, Left, Right };
    /// What stays where it is when the content's size changes: the offset, the rows in view, the bottom end when it is near (else
    /// the rows in view); Start goes to the top.
    enum class Hold { Offset, Top, End, Start };

    ScrollView();
    Node& content() const;
    Vec2 offset() const { return content().position(); }
    void setOffset(Vec2 offset);  // held within the range
    Size contentSize() const { return content().size(); }
    /// Never smaller than the view. New content starts at its top, and what stands there stays so far below the top when the view's height
    /// changes.
    void setContentSize(Size size, Hold hold = Hold::Offset);
    void setAxis(Axis axis) { axis_ = axis; }
    Axis axis() const { return axis_; }
    void setBounce(bool bounce) { bounces_ = bounce; }
    void setInertia(float factor) { inertia_ = factor; }               // of a fling's way
    void setScrollable(bool scrollable) { scrollable_ = scrollable; }  // by the finger; code may always
    void scrollTo(Edge edge, float seconds = 0, bool eased = true);
    void scrollToPercent(float percent, float seconds = 0, bool eased = true);  // 0 top or left, 100 bottom or right
    void scrollToOffset(Vec2 offset, float seconds = 0, bool eased = true);
    void stopScrolling();

    /// Two fingers and the mouse wheel zoom between these; the content always fills the view.
    void setZoomRange(float least, float most);
    float zoom() const { return content().scale().x; }
    Vec2 centre() const;  // the content's point in the middle of the view
    /// Brings a point of the content into the middle, as near to it as the range allows.
    void lookAt(Vec2 point, std::optional<float> zoom = {}, float seconds = 0, bool eased = true);

    void onMoved(Fn<> fn) { moved_ = std::move(fn); }          // by code too
    void onEnded(Fn<> fn) { ended_ = std::move(fn); }          // at rest after a drag, a fling or a timed scroll
    void onBounced(Fn<Edge> fn) { bounced_ = std::move(fn); }  // springs back after a pull past that end
    bool isDragged() const { return motion_ == Motion::Drag; }
    bool isMoving() const { return motion_ != Motion::Rest; }
    void setSize(Size size) override;
    /// At rest a small arrow stands at an edge beyond which there is more, unless a cut row says so.
    void visit(Canvas& canvas) override;
    void setPointsOn(bool points) { pointsOn_ = points; }  // no: the screen says so itself, or it is a chat
    bool pointsOn(Edge edge) const;
    Rect arrowAt(Edge edge) const;  // where that arrow stands in the view
    bool admits(Vec2 world) const override { return Panel::admits(world) && !tapped_.isDeafAt(world); }
    void dropHandlers() override;

protected:
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;
    void onExit() override;
    bool tick(float dt) override;

    /// For lists: after each movement, before the others hear of it.
    virtual void placeContent() {}
    /// Where to rest instead, for a finger that let go and whose fling would end there.
    virtual std::optional<Vec2> landing(Vec2 /*naturalEnd*/) { return {}; }
    /// A wheel or pages, of which one expects more.
    virtual bool snaps() const { return false; }
    /// On each movement of the finger and, with `released`, when it lets go: how far the content is beyond its range.
    virtual void pulled(Vec2 /*beyond*/, bool /*released*/) {}
    Vec2 fingerSpeedAtRelease() const { return speed_; }  // in points a second
    Vec2 lowest() const;                                  // the offset at the top right end
    Vec2 held(Vec2 offset) const;
    /// New size and offset at once. Drags, flings and springs go on from there.
    void reshape(Size content, Vec2 offset);
    void setDragSlop(float points) { dragSlop_ = points; }

private:
    enum class Motion { Rest, Drag, Fling, Glide, Spring };
    struct Sample {
        uint64_t step;
        Vec2 at;
    };
    struct Finger {
        int id;
        Vec2 at;
    };
    void listen();
    void hear(Touch& touch, Phase phase);
    void follow(Touch& touch, Vec2 at);
    void pinch(Vec2 from, Vec2 to, float factor);
    bool turn(Vec2 notches);
    bool wants(Vec2 way) const;
    bool canMove(Axis along) const;
    void drag(Vec2 way);
    void moveTo(Vec2 offset, std::optional<float> zoomed = {});  // zoomed: and held within the range
    void letGo();
    void springBack();
    void glide(Motion motion, Vec2 to, float seconds, bool eased);
    void advanceFling(float dt);
    void advanceGlide(float dt);
    float heldZoom(float zoom) const;
    Vec2 offsetFor(Vec2 centre, float zoom) const;
    Size shown() const { return {contentSize().w * zoom(), contentSize().h * zoom()}; }
    void rest();
    void report();
    Vec2 along(Vec2 way) const;
    Vec2 fingerSpeed() const;

    mutable Ref<Node> content_;
    Axis axis_ = Axis::Vertical;
    bool bounces_ = true, scrollable_ = true, sized_ = false, pointsOn_ = true;
    Size wanted_;  // of the content, which the view may exceed
    float inertia_ = 1, leastZoom_ = 1, mostZoom_ = 1;
    float dragSlop_ = 8;  // a finger that went farther scrolls, and taps nothing
    Fn<> moved_, ended_;
    Fn<Edge> bounced_;

    Motion motion_ = Motion::Rest;
    Vec2 speed_{0};         // of a fling, in points a second
    Vec2 from_{0}, to_{0};  // of a glide: offsets, or centres while it zooms
    float zoomFrom_ = 1, zoomTo_ = 1;
    float passed_ = 0, seconds_ = 0;
    bool eased_ = true;
    Vec2 pulledTo_{0};             // where the content would be if it followed the finger past the ends
    std::vector<Finger> fingers_;  // the first one drags, two zoom
    std::vector<Sample> samples_;
    bool caught_ = false;  // a press stopped a motion
    TappedRow tapped_;
    bool reporting_ = false, movedMeanwhile_ = false;
};
}  // namespace engine
