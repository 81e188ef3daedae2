#pragma once
#include <glm/mat4x4.hpp>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/object.h"
#include "engine/object/types.h"

namespace engine {
class Action;
class ActionRunner;
class Behaviour;
class Canvas;
class Clock;
class Node;
class Timeline;
struct TouchPart;
struct EffectPart;

enum class Blend { Normal, Additive, Straight };  // Straight: source alpha, one minus source alpha

/// Colour and opacity as they reach the screen, every parent's share included.
struct Shade {
    Vec4 tint{1, 1, 1, 1};
    bool grey = false;
};

/// What a behaviour drives: a node that stands already, a new one, or one loaded from a layout.
class Body {
public:
    Body(Node& standing);
    Body(Ref<Node> made);
    Body(const char* layout);
    Body(const std::string& layout);
    const Ref<Node>& node() const { return node_; }

private:
    Ref<Node> node_;
};

/// Anything that stands in the scene. Positions are in the parent's space, whose origin is its lower-left corner whatever its anchor.
class Node : public Object {
public:
    Node();
    ~Node() override;

    std::string name;
    int64_t tag = 0;  // holds player ids too

    /// Takes a node, or the node that a view drives. Siblings draw by z, ties by order of adding. The entry runs before it returns.
    template <class T>
    T& add(Ref<T> child, float z = 0) {
        if constexpr (std::is_base_of_v<Node, T>) addChild(child, z);
        else addChild(&child->node(), z);
        return *child;
    }
    /// Directly above that child of this node, whatever else has its z.
    void addAbove(const Node& below, Ref<Node> child) { addChild(std::move(child), below.z(), &below); }
    void remove();       // ends the actions and timers of all that leaves
    Ref<Node> detach();  // pauses them: pools, moved markers
    void removeChildren();
    Node* parent() const { return parent_; }
    bool inScene() const { return inScene_; }
    const std::vector<Ref<Node>>& children() const { return children_; }

    /// All direct children first, then each child in order by the same rule. Null also when the named one is of another class.
    template <class T = Node>
    T* find(std::string_view wanted, bool directOnly = false) const {
        return dynamic_cast<T*>(findNode(wanted, directOnly));
    }
    /// stem + first, stem + (first + 1), ...: ends at the first gap.
    std::vector<Node*> findSeries(std::string_view stem, int first, int count) const;

    /// A copy of the subtree with all that was set, but without handlers, timers, running actions and behaviours.
    Ref<Node> clone() const;

    template <class T>
    T& attach() {
        T* have = attached<T>();
        return have ? *have : *create<T>(*this);
    }
    template <class T>
    T* attached() const {
        for (Behaviour* behaviour : behaviours_)
            if (T* wanted = dynamic_cast<T*>(behaviour)) return wanted;
        return nullptr;
    }
    const std::vector<Behaviour*>& behaviours() const { return behaviours_; }

    void setPosition(Vec2 position);
    void setAnchor(Vec2 anchor);
    virtual void setSize(Size size);
    void setScale(Vec2 scale);
    void setScale(float scale) { setScale(Vec2(scale)); }
    void setRotation(float degrees) { setRotation3D({rotation_.x, rotation_.y, degrees}); }
    void setRotation3D(Vec3 degrees);
    void setSkew(Vec2 degrees);
    void setZoom(float factor);  // about its middle, children too, but not what contains() tells: a pressed button
    void setFlip(bool x, bool y);
    virtual void setColour(Colour colour) { colour_ = colour; }
    void setOpacity(float opacity) { opacity_ = opacity; }  // 0 to 255
    void setInherit(bool inherit) { inherits_ = inherit; }  // colour and opacity of its parents
    void setCascade(bool cascade) { cascades_ = cascade; }  // hands them on to its children
    void setGrey(bool grey, bool deep = false);
    void setVisible(bool visible) { visible_ = visible; }
    void setZ(float z);
    void setGlobalZ(int z) { globalZ_ = z; }
    void setBlend(Blend blend) { blend_ = blend; }
    void setCull(bool cull) { culls_ = cull; }

    Vec2 position() const { return position_; }
    Vec2 anchor() const { return anchor_; }
    Size size() const {
        if (unmeasured_) measureNow();
        return size_;
    }
    virtual Size drawnSize() const { return size(); }  // what its text or picture covers
    Vec2 scale() const { return scale_; }
    float rotation() const { return rotation_.z; }
    Vec3 rotation3D() const { return rotation_; }
    Vec2 skew() const { return skew_; }
    bool flippedX() const { return flipX_; }
    bool flippedY() const { return flipY_; }
    virtual Colour colour() const { return colour_; }
    float opacity() const { return opacity_; }
    bool grey() const { return grey_; }
    bool visible() const { return visible_; }
    float z() const { return z_; }
    int globalZ() const { return globalZ_; }
    Blend blend() const { return blend_; }
    bool culls() const { return culls_; }
    /// Itself and all its parents are.
    bool visibleInScene() const;

    const glm::mat4& worldMatrix() const;
    /// Where a point of its plane is seen on the screen, and back, in perspective when something is turned in space.
    Vec2 toWorld(Vec2 local) const;
    Vec2 toLocal(Vec2 world) const;
    Rect box() const;  // in the parent's space
    virtual bool contains(Vec2 world) const;
    bool isAround(Vec2 world, Size area) const;  // an area of that size about its middle
    /// Whether what stands below this node can be seen and touched at that point: false outside a clip.
    virtual bool admits(Vec2) const { return true; }

    /// Forgets what others hear from it, as when the view that bound it is gone. A widget keeps its own handling of touches.
    virtual void dropHandlers();

    uint64_t run(Action action, int tag = 0);
    void stop(int tag);
    void stopActions();
    void pauseActions(bool paused);  // this node's own, not its children's
    void useClock(Ref<Clock> clock, bool deep = false);
    Clock& clock() const;
    Timeline* timeline() const;  // of the layout it came from
    void setTimeline(Ref<Timeline> timeline);

    /// Draws itself, then its children. A node that clips or captures wraps this.
    virtual void visit(Canvas& canvas);
    const Shade& shade() const { return shade_; }

    /// Has tick() called in every step, from the next one on, as long as it returns true.
    void wake();
    /// For the clock: false when nothing moves here any more.
    bool advance(float dt);

    /// What other modules keep with a node.
    std::shared_ptr<TouchPart> touch;
    std::shared_ptr<EffectPart> effect;

protected:
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void draw(Canvas&) {}
    virtual bool tick(float) { return false; }
    /// For a node as large as its content: after contentChanged(), measureContent() runs before anybody reads the size, and once only.
    virtual void measureContent() {}
    void contentChanged() { unmeasured_ = true, moved(); }
    /// clone() in two steps: an empty node of the same class, then what was set on this one. Children are copied by clone().
    virtual Ref<Node> blank() const;
    virtual void copyFrom(const Node& other);
    void dismantle() override;

private:
    friend class Behaviour;
    friend void showScene(Ref<Node> root);
    void addChild(Ref<Node> child, float z, const Node* below = nullptr);
    void take(Node& child, const Node* below = nullptr);
    void giveUp(const Node& child);
    Node* findNode(std::string_view wanted, bool directOnly) const;
    void enter();
    void exit();
    void endTimers();
    void pauseTimers(bool paused);
    void moved();
    glm::mat4 localMatrix() const;
    std::optional<Vec2> under(Vec2 world) const;
    void measureNow() const;

    Node* parent_ = nullptr;
    std::vector<Ref<Node>> children_;
    std::vector<Behaviour*> behaviours_;
    std::unique_ptr<ActionRunner> actions_;
    Ref<Timeline> timeline_;
    Ref<Clock> clock_;

    Vec2 position_{0}, anchor_{0}, scale_{1}, skew_{0};
    Vec3 rotation_{0};
    Size size_;
    float z_ = 0, opacity_ = 255, zoom_ = 1;
    int globalZ_ = 0;
    Colour colour_;
    Blend blend_ = Blend::Normal;
    bool flipX_ = false, flipY_ = false, inherits_ = true, cascades_ = true, grey_ = false, visible_ = true, culls_ = true;
    bool inScene_ = false, paused_ = false, active_ = false, joined_ = false;
    Shade shade_;
    mutable glm::mat4 world_{1};
    mutable bool worldStale_ = true, unmeasured_ = false;
};

/// What a view, widget or mark adds to a node. The node owns it; a Ref to it counts on the node, so the two live and die together.
class Behaviour : public Object {
public:
    explicit Behaviour(Body body);
    ~Behaviour() override;
    Node& node() const { return *node_; }
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual bool takesOverRemoval() { return false; }
    void finishCreation() override;  // enters at once when its node already stands in the scene

private:
    friend class Node;
    void enter();
    void exit();
    Node* node_;
    bool created_ = false, entered_ = false;
};

class Sprite : public Node {
public:
    Sprite();
    explicit Sprite(std::string_view frame);
    virtual void setFrame(std::string_view name);  // also takes the frame's natural size
    const std::string& frame() const { return frame_; }

protected:
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;
    std::string frame_;
};

void showScene(Ref<Node> root);  // the old one leaves first
Node& scene();
constexpr float lowestScreen = 853, highestScreen = 1386;
Size screenSize();  // 640 wide, and as high as the window's shape lets it be within these limits
inline bool isLowestScreen() { return screenSize().h < lowestScreen + 1; }
float eyeDistance();  // from the screen's middle, for what is turned in space
Size windowPixels();
}  // namespace engine
