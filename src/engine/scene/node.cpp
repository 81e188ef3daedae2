/*
 * Holds the tree of nodes: who stands where, what enters and leaves the scene, and how each node
 * is placed, stepped and drawn. Parents own their children through references, while children
 * point back with a plain pointer that must be cleared when they part. Entering runs from a parent
 * down and leaving from the children up; call-backs in between may change the tree, hence the
 * copied lists and repeated checks. Matrices and sizes are worked out when asked for, and a node
 * joins its clock just while something moves in it.
 */
#include "engine/scene/node.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/action/runner.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/render/canvas.h"
#include "engine/scene/overlaps.h"
#include "engine/time/clock.h"

namespace engine {
Body::Body(Node& standing) : node_(&standing) {}
Body::Body(Ref<Node> made) : node_(std::move(made)) {}
Body::Body(const char* layout) : node_(loadLayout(layout)) {
    if (node_) return;
    // A layout that cannot be loaded gives an empty node of that name, so a behaviour still has
    // something to drive.
    node_ = create<Node>();
    node_->name = layout;
}
Body::Body(const std::string& layout) : Body(layout.c_str()) {}

Behaviour::Behaviour(Body body) : node_(body.node().get()) {
    shareLifeOf(*node_);
    node_->behaviours_.push_back(this);
}

void Behaviour::finishCreation() {
    Object::finishCreation();
    created_ = true;
    enter();
}

void Behaviour::enter() {
    // Reached from finishCreation() and from the node's own entry, whichever comes first. Before
    // creation is finished onEnter() could not reach the derived class.
    if (!created_ || entered_ || !node_->inScene()) return;
    entered_ = true;
    onEnter();
}

void Behaviour::exit() {
    if (std::exchange(entered_, false)) onExit();
}

Behaviour::~Behaviour() = default;

Node::Node() = default;

Node::~Node() {
    dismantle();
    setOverlaps(*this, false);
    // Children held elsewhere may outlive this node and must not point back to it.
    for (const Ref<Node>& child : children_) child->parent_ = nullptr;
}

void Node::dismantle() {
    while (!behaviours_.empty()) {
        const Behaviour* last = behaviours_.back();
        // Taken off the list before it is deleted, so its destructor does not find itself there.
        behaviours_.pop_back();
        delete last;
    }
}

void Node::addChild(Ref<Node> child, float z, const Node* below) {
    if (!child) return;
    // Starts at this node itself, so neither it nor anything above it can become its own child,
    // which would close a ring.
    for (const Node* above = this; above; above = above->parent_)
        if (above == child.get()) return log(LogLevel::Error, "scene", child->name + " cannot stand in itself");
    if (child->parent_) child->detach();
    // z must be set before take(), which sorts by it; entry comes last, when the child is fully
    // linked.
    child->z_ = z;
    child->parent_ = this;
    child->moved();
    take(*child, below);
    if (inScene_) child->enter();
}

void Node::take(Node& child, const Node* below) {
    const auto found = std::find(children_.begin(), children_.end(), below);
    const auto after =
        std::upper_bound(children_.begin(), children_.end(), child.z_, [](float z, const Ref<Node>& other) { return z < other->z_; });
    // With no `below` among the children the new one goes behind all of equal z: 1 added to 0, 1,
    // 1, 2 lands just before the 2.
    children_.insert(found != children_.end() ? std::next(found) : after, &child);
}

void Node::remove() {
    for (Behaviour* behaviour : behaviours_)
        if (behaviour->takesOverRemoval()) return;
    // The reference keeps the node alive until its timers are ended, as the parent's may have been
    // the last.
    const Ref<Node> self = detach();
    endTimers();
}

Ref<Node> Node::detach() {
    const Ref<Node> self = this;
    if (!parent_) return self;
    if (inScene_) exit();
    // Asked again because a call-back during exit() may have detached the node already.
    if (parent_) {
        parent_->giveUp(*this);
        parent_ = nullptr;
        moved();
    }
    pauseTimers(true);
    return self;
}

void Node::giveUp(const Node& child) {
    // The newest go first when a list is emptied.
    const auto place = std::find(children_.rbegin(), children_.rend(), &child);
    // Turns the reverse iterator into a forward one to the same element. This drops the parent's
    // reference, so callers hold their own.
    if (place != children_.rend()) children_.erase(std::next(place).base());
}

void Node::removeChildren() {
    // A copy, since removal changes the list; a child that a call-back has moved elsewhere
    // meanwhile is passed over.
    const std::vector<Ref<Node>> leaving = children_;
    for (size_t i = leaving.size(); i-- > 0;)
        if (leaving[i]->parent_ == this) leaving[i]->remove();
}

void Node::enter() {
    const Ref<Node> self = this;
    // Set before anything else, because wake(), the behaviours and addChild() all ask for it.
    inScene_ = true;
    if (paused_) pauseTimers(false);
    if (active_) wake();
    onEnter();
    // By index, as a call-back may attach more behaviours and make the list move in memory.
    for (size_t i = 0; i < behaviours_.size(); ++i) behaviours_[i]->enter();
    for (const Ref<Node>& child : std::vector(children_))
        if (inScene_ && child->parent_ == this && !child->inScene_) child->enter();
}

void Node::exit() {
    inScene_ = false;  // what is added from here on does not enter
    for (const Ref<Node>& child : std::vector(children_))
        if (child->inScene_) child->exit();
    if (touch) cancelTouches(*this);
    for (size_t i = 0; i < behaviours_.size(); ++i) behaviours_[i]->exit();
    onExit();
}

void Node::endTimers() {
    stopActions();
    endTimersOf(id());
    for (const Behaviour* behaviour : behaviours_) endTimersOf(behaviour->id());
    for (const Ref<Node>& child : children_) child->endTimers();
}

void Node::pauseTimers(bool paused) {
    paused_ = paused;
    pauseTimersOf(id(), paused);
    for (const Behaviour* behaviour : behaviours_) pauseTimersOf(behaviour->id(), paused);
    // Pausing reaches the whole subtree at once; resuming does not, because each child resumes in
    // its own enter().
    if (paused)
        for (const Ref<Node>& child : children_) child->pauseTimers(true);
}

Node* Node::findNode(std::string_view wanted, bool directOnly) const {
    for (const Ref<Node>& child : children_)
        if (child->name == wanted) return child.get();
    if (!directOnly)
        for (const Ref<Node>& child : children_)
            if (Node* found = child->findNode(wanted, false)) return found;
    return nullptr;
}

std::vector<Node*> Node::findSeries(std::string_view stem, int first, int count) const {
    std::vector<Node*> found;
    for (int i = first; i < first + count; ++i) {
        Node* next = find(std::string(stem) + std::to_string(i));
        if (!next) break;
        found.push_back(next);
    }
    return found;
}

Ref<Node> Node::clone() const {
    Ref<Node> copy = blank();
    copy->copyFrom(*this);
    copy->removeChildren();  // a class may make its own: they come from this node too
    for (const Ref<Node>& child : children_) copy->addChild(child->clone(), child->z_);
    // Copied once the cloned children stand in their places.
    if (timeline_) copy->timeline_ = timeline_->copyFor(*copy);
    return copy;
}

Ref<Node> Node::blank() const { return create<Node>(); }

void Node::copyFrom(const Node& other) {
    name = other.name, tag = other.tag;
    position_ = other.position_, anchor_ = other.anchor_, scale_ = other.scale_, skew_ = other.skew_, rotation_ = other.rotation_;
    // Asking size() settles a measurement that is still due, so the copy starts with the right
    // size.
    size_ = other.size(), z_ = other.z_, opacity_ = other.opacity_, globalZ_ = other.globalZ_, colour_ = other.colour_;
    blend_ = other.blend_, flipX_ = other.flipX_, flipY_ = other.flipY_, inherits_ = other.inherits_, grey_ = other.grey_;
    // The effect is shared with the copy, whereas of the touch handling just the mode is taken
    // over.
    cascades_ = other.cascades_, visible_ = other.visible_, culls_ = other.culls_, effect = other.effect;
    if (other.touch) setTouch(*this, touchMode(other));
    setOverlaps(*this, overlaps(other));
    moved();
}

void Node::setPosition(Vec2 position) {
    if (position == position_) return;
    position_ = position;
    moved();
}
void Node::setAnchor(Vec2 anchor) { anchor_ = anchor, moved(); }
void Node::setSize(Size size) { size_ = size, moved(); }
void Node::measureNow() const {
    // Cleared first, or a size() call within measureContent() would start measuring again without
    // end.
    unmeasured_ = false;
    const_cast<Node*>(this)->measureContent();
}
void Node::setScale(Vec2 scale) { scale_ = scale, moved(); }
void Node::setRotation3D(Vec3 degrees) { rotation_ = degrees, moved(); }
void Node::setSkew(Vec2 degrees) { skew_ = degrees, moved(); }
void Node::setZoom(float factor) { zoom_ = factor, moved(); }
void Node::setFlip(bool x, bool y) { flipX_ = x, flipY_ = y; }

// Grey is not inherited when drawing, so a whole subtree has to be set node by node.
void Node::setGrey(bool grey, bool deep) {
    grey_ = grey;
    if (deep)
        for (const Ref<Node>& child : children_) child->setGrey(grey, true);
}

void Node::setZ(float z) {
    z_ = z;
    if (!parent_) return;
    // giveUp() drops the parent's reference, so one is held here until take() has put the node
    // back, above siblings of equal z.
    const Ref<Node> self = this;
    parent_->giveUp(*this);
    parent_->take(*this);
}

bool Node::visibleInScene() const {
    const Node* node = this;
    for (; node->visible_ && node->parent_; node = node->parent_) {
    }
    return node->visible_ && inScene_;
}

void Node::moved() {
    // Holds because worldMatrix() refreshes the parents before the child: a fresh node never
    // stands below a stale one.
    if (worldStale_) return;  // then all below are stale too
    worldStale_ = true;
    for (const Ref<Node>& child : children_) child->moved();
}

glm::mat4 Node::localMatrix() const {
    glm::mat4 local(1);
    if (rotation_ != Vec3(0)) {  // clockwise positive
        // Later factors act first on a point: it is turned about x, then y, then z.
        local = glm::rotate(local, glm::radians(-rotation_.z), Vec3(0, 0, 1));
        if (rotation_.y != 0) local = glm::rotate(local, glm::radians(rotation_.y), Vec3(0, 1, 0));
        if (rotation_.x != 0) local = glm::rotate(local, glm::radians(rotation_.x), Vec3(1, 0, 0));
    }
    if (skew_ != Vec2(0)) {
        glm::mat4 skew(1);
        skew[1][0] = std::tan(glm::radians(skew_.x));
        skew[0][1] = std::tan(glm::radians(skew_.y));
        local *= skew;
    }
    local[0] *= scale_.x;
    local[1] *= scale_.y;
    // The anchor stands at the position; the zoom is about the middle.
    const Vec2 size(this->size().w, this->size().h), corner = size / 2.f * (1 - zoom_) - anchor_ * size;
    // The zoom must not be in the axes yet, as the corner already allows for it. Width 100, anchor
    // 0.5 and zoom 0.9 give 5 - 50 = -45, and the box runs from -45 to 45.
    local[3] = Vec4(position_, 0, 1) + local[0] * corner.x + local[1] * corner.y;
    local[0] *= zoom_;
    local[1] *= zoom_;
    return local;
}

const glm::mat4& Node::worldMatrix() const {
    if (!worldStale_) return world_;
    world_ = parent_ ? parent_->worldMatrix() * localMatrix() : localMatrix();
    worldStale_ = false;
    return world_;
}

float eyeDistance() { return screenSize().h * 0.866f; }  // as far away as gives an opening of 60 degrees

Vec2 Node::toWorld(Vec2 local) const {
    const Vec4 at = worldMatrix() * Vec4(local, 0, 1);
    if (at.z == 0) return at;
    const Vec2 middle(screenSize().w / 2, screenSize().h / 2);
    // What is nearer to the eye moves away from the middle: at half the eye's distance, z makes
    // the offset twice as large.
    return middle + (Vec2(at) - middle) / (1 - at.z / eyeDistance());
}

std::optional<Vec2> Node::under(Vec2 world) const {
    // Where the line from the eye through the point meets the node's plane: two equations for x and y.
    const glm::mat4& m = worldMatrix();
    const Vec2 slope = (world - Vec2(screenSize().w / 2, screenSize().h / 2)) / eyeDistance();
    const Vec2 x = Vec2(m[0]) + slope * m[0].z, y = Vec2(m[1]) + slope * m[1].z, to = world - Vec2(m[3]) - slope * m[3].z;
    // Cramer's rule. For a flat node at (100, 100) with scale 2, the point (120, 140) gives an
    // area of 4 and (40, 80) / 4 = (10, 20). An area of zero means the plane is seen edge-on or
    // scaled to nothing.
    const float area = x.x * y.y - x.y * y.x;
    if (area == 0) return {};
    return Vec2(to.x * y.y - to.y * y.x, x.x * to.y - x.y * to.x) / area;
}
Vec2 Node::toLocal(Vec2 world) const { return under(world).value_or(Vec2(0)); }

Rect Node::box() const {
    const glm::mat4 toParent = localMatrix();
    Vec2 low(1e9f), high(-1e9f);
    // Each corner counts, since a turn may bring any of them to the edge: 100 by 50 turned by 90
    // degrees needs 50 by 100.
    for (const Vec2 corner : {Vec2(0, 0), Vec2(size().w, 0), Vec2(0, size_.h), Vec2(size_.w, size_.h)}) {
        const Vec2 at = toParent * Vec4(corner, 0, 1);
        low = glm::min(low, at), high = glm::max(high, at);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Node::contains(Vec2 world) const { return isAround(world, size()); }

bool Node::isAround(Vec2 world, Size area) const {
    const std::optional<Vec2> at = under(world);
    const Vec2 middle(size().w / 2, size_.h / 2);
    // Multiplying by the zoom undoes it, so a button that shrinks when pressed keeps its touch
    // area: 45 from the middle at zoom 0.9 comes back as 50 and is 45 again here.
    return at && Rect{middle.x - area.w / 2, middle.y - area.h / 2, area.w, area.h}.contains(middle + (*at - middle) * zoom_);
}

uint64_t Node::run(Action action, int tag) {
    if (!actions_) actions_ = std::make_unique<ActionRunner>();
    const uint64_t id = actions_->start(action, tag);
    wake();
    return id;
}
void Node::stop(int tag) {
    if (actions_) actions_->stop(tag);
}
void Node::stopActions() {
    if (actions_) actions_->stopAll();
}
void Node::pauseActions(bool paused) {
    if (!actions_) return;
    actions_->setPaused(paused);
    if (!paused) wake();
}

void Node::useClock(Ref<Clock> clock, bool deep) {
    // Must come before clock_ changes, while clock() still gives the one that was joined.
    if (joined_) this->clock().leave(*this);
    clock_ = std::move(clock);
    joined_ = false;
    if (active_) wake();
    if (deep)
        for (const Ref<Node>& child : children_) child->useClock(clock_, true);
}
Clock& Node::clock() const { return clock_ ? *clock_ : mainClock(); }

void Node::dropHandlers() { dropTouchHandlers(*this); }

Timeline* Node::timeline() const { return timeline_.get(); }
void Node::setTimeline(Ref<Timeline> timeline) { timeline_ = std::move(timeline); }

void Node::wake() {
    active_ = true;
    // Outside the scene the wish is just remembered in active_, and enter() calls this again.
    if (!inScene_ || joined_) return;
    joined_ = true;
    clock().join(*this);
}

bool Node::advance(float dt) {
    // active_ is left as it was, so a node that comes back goes on moving.
    if (!inScene_) return joined_ = false;
    active_ = false;  // a call-back may wake it again
    if (actions_) actions_->advance(*this, dt);
    bool busy = timeline_ && timeline_->advance(dt);
    busy |= tick(dt);
    // Asked last, because tick() may have started new actions; |= lets every part run even when an
    // earlier one is busy already.
    busy |= actions_ && actions_->busy();
    active_ |= busy;
    return joined_ = active_;
}

void Node::visit(Canvas& canvas) {
    if (!visible_) return;
    // Reads what the parent wrote in its own visit, so parents must be visited first. Opacity 128
    // under 128 comes to about 0.25.
    const Shade above = parent_ && inherits_ && parent_->cascades_ ? parent_->shade_ : Shade{};
    shade_.tint = above.tint * Vec4(colour_.r / 255.f, colour_.g / 255.f, colour_.b / 255.f, opacity_ / 255.f);
    shade_.grey = grey_;
    // A fully transparent node skips its own drawing, but its children are still visited, as one
    // that does not inherit may show.
    if (shade_.tint.a > 0) draw(canvas);
    for (size_t i = 0; i < children_.size(); ++i) {
        if (children_[i]->globalZ_ != 0) canvas.lift(*children_[i]);
        else children_[i]->visit(canvas);
    }
}

namespace {
Ref<Node>& root() {
    // Starts as an empty node, so showScene() finds an old scene even the first time.
    static Ref<Node>& root = *new Ref<Node>(create<Node>());
    return root;
}
}  // namespace

void showScene(Ref<Node> next) {
    // The new root is in place before the old one leaves, so call-backs that ask for scene() get
    // the new one. `old` keeps the leaving tree alive until its timers are ended.
    const Ref<Node> old = std::exchange(root(), next);
    if (old->inScene_) old->exit();
    old->endTimers();
    next->enter();
}
Node& scene() { return *root(); }
}  // namespace engine
