#include "engine/input/touch.h"

#include "engine/input/heard.h"
#include "engine/input/inList.h"
#include "engine/input/keyboard.h"
#include "engine/object/valueIn.h"
#include "engine/time/clock.h"

namespace engine {
struct TouchPart {
    Touch::Mode mode = Touch::Off;
    int priority = 0;
    std::function<bool(Touch&, Phase)> listener;
    std::function<bool(Vec2)> wheel;
    std::function<Vec2()> leadsTo;
    Fn<Touch&, Phase> observer;
    Fn<Touch&> tap, hold;
    Fn<> released, whenReleased;  // the second only while it is held
    TapOptions options;
    float holdSeconds = 0;
    TimerId timer = 0;
    Touch last;
};

namespace {
using Part = std::shared_ptr<TouchPart>;
constexpr float holdSlop = 8;
constexpr float tapSlip = 24;  // that of a hasty thumb, under which a button clicks all the same
constexpr float firstRepeat = 0.5f;

/// A finger on the screen and the nodes that hear it, front to back.
struct Finger {
    Touch touch;
    std::vector<Ref<Node>> hearers;
    Vec2 way{0};  // from the finger to the touch that it is
    bool captured = false;
    bool hasty = false;
    bool spent = false;  // hasty, or it closed a text entry: it drags, and does nothing else
    bool held = false;   // by one of them, so it is a tap for none
};
std::map<int, std::shared_ptr<Finger>> fingers;
bool freeTaps = false;
std::optional<input::Lift> lifted;
std::function<bool(Vec2)> isHasty;
double present = 0;  // when he last was

std::shared_ptr<Finger> fingerOf(int id) { return valueIn(fingers, id); }

Part& partOf(Node& node) {
    if (!node.touch) node.touch = std::make_shared<TouchPart>();
    return node.touch;
}
Part& listening(Node& node) {
    Part& part = partOf(node);
    if (part->mode == Touch::Off) part->mode = Touch::Swallow;
    return part;
}
bool swallows(Touch::Mode mode) { return mode == Touch::Swallow || mode == Touch::Around; }
bool joinsTouchesWithin(Touch::Mode mode) { return mode == Touch::Watch || mode == Touch::Around; }

bool standsWithin(const Node& node, const Node& above) {
    for (const Node* each = node.parent(); each; each = each->parent())
        if (each == &above) return true;
    return false;
}

/// What has a touch part under the point, by priority and then by layers: that of the scene, then those of nodes with a global z.
using Layers = std::map<std::tuple<int, bool, int>, std::vector<Node*>>;
void collect(Node& node, Vec2 at, int layer, Layers& layers) {
    if (!node.visible()) return;
    if (node.globalZ() != 0) layer = node.globalZ();
    if (node.touch && node.touch->mode != Touch::Off && node.contains(at))
        layers[{-node.touch->priority, layer != 0, layer}].push_back(&node);
    if (node.children().empty() || !node.admits(at)) return;
    for (const Ref<Node>& child : node.children()) collect(*child, at, layer, layers);
}
std::vector<Ref<Node>> frontToBack(Vec2 at) {
    Layers layers;
    collect(scene(), at, 0, layers);
    std::vector<Ref<Node>> nodes;
    for (const auto& [layer, found] : layers) nodes.insert(nodes.end(), found.begin(), found.end());
    std::reverse(nodes.begin(), nodes.end());
    return nodes;
}

/// The node that leads a press there elsewhere, if it comes to that.
Node* leaderAt(Vec2 at) {
    for (const Ref<Node>& node : frontToBack(at)) {
        if (node->touch->leadsTo) return node.get();
        if (swallows(node->touch->mode)) break;
    }
    return nullptr;
}

/// Goes through what a press reaches. `accepts` says whether a node takes the touch.
template <class Accepts>
void reach(Vec2 at, Accepts accepts) {
    std::vector<Ref<Node>> taken;
    bool closed = false;
    for (const Ref<Node>& node : frontToBack(at)) {
        if (!node->inScene() || !node->touch || node->touch->mode == Touch::Off) continue;  // an earlier one's doing
        if (node->touch->leadsTo) continue;
        const Touch::Mode mode = node->touch->mode;
        const bool within = joinsTouchesWithin(mode) &&
                            std::any_of(taken.begin(), taken.end(), [&](const auto& each) { return standsWithin(*each, *node); });
        if ((closed && !within) || !accepts(*node)) continue;
        taken.push_back(node);
        closed |= swallows(mode);
    }
}

bool insideScrollViews(const Node& node, Vec2 point) {
    for (const Node* each = node.parent(); each; each = each->parent())
        if (each->touch && each->touch->mode == Touch::Around && !each->contains(point)) return false;
    return true;
}

void endHold(TouchPart& part) {
    scheduler().cancel(std::exchange(part.timer, 0));
    std::exchange(part.whenReleased, nullptr)();
}

/// Whether the touch may act by lasting: not on a node that was hidden meanwhile.
bool holds(const Node& node, const TouchPart& part) {
    const auto finger = fingerOf(part.last.finger);
    if (!finger || finger->spent || !node.visibleInScene()) return false;
    return finger->held = true;
}

void startHold(const Node& node, const Part& part) {
    endHold(*part);
    const OwnerId owner = node.id();
    if (part->hold) {
        part->timer = scheduler().once(owner, part->holdSeconds, [part, &node] {
            if (!holds(node, *part)) return;
            part->whenReleased = part->released;
            part->hold(part->last);
        });
    } else if (part->tap && part->options.repeat > 0) {
        const auto again = [part, &node](float) {
            if (holds(node, *part)) part->tap(part->last);
        };
        part->timer = scheduler().once(owner, firstRepeat, [part, owner, again] {
            part->timer = scheduler().every(owner, part->options.repeat, again);
            again(0);
        });
    }
}

/// Tells one node. On Began the answer says whether it takes the touch.
bool tell(Node& node, Touch& touch, Phase phase) {
    const Part part = node.touch;
    if (!part) return false;
    part->last = touch;
    part->observer(touch, phase);
    bool accepted = true;
    if (const auto listener = part->listener) accepted = listener(touch, phase);
    if (phase == Phase::Began) {
        if (accepted && node.inScene()) startHold(node, part);
        return accepted;
    }
    if (phase == Phase::Moved) {
        if (touch.dragged(holdSlop)) endHold(*part);
        return true;
    }
    endHold(*part);
    const auto finger = fingerOf(touch.finger);
    const bool tapped = phase == Phase::Ended && finger && !finger->held && !touch.dragged(part->options.slop);
    if (tapped && (freeTaps || insideScrollViews(node, touch.point))) part->tap(touch);
    return true;
}

void cancel(Finger& finger, Node& node, Touch::Reason reason) {
    const Ref<Node> kept = &node;
    if (std::erase(finger.hearers, kept) == 0) return;
    finger.touch.reason = reason;
    tell(*kept, finger.touch, Phase::Cancelled);
}

/// Tells all that hear it, front to back, and skips those that were cancelled meanwhile.
void tellAll(Finger& finger, Phase phase) {
    for (const Ref<Node>& node : std::vector(finger.hearers)) {
        if (std::find(finger.hearers.begin(), finger.hearers.end(), node) == finger.hearers.end()) continue;
        if (!node->visibleInScene()) cancel(finger, *node, Touch::Removed);
        else if (phase == Phase::Moved) tell(*node, finger.touch, phase);
        else if (phase == Phase::Ended && !finger.spent && node->contains(finger.touch.point)) {
            std::erase(finger.hearers, node);
            finger.touch.reason = Touch::Lifted;
            tell(*node, finger.touch, Phase::Ended);
        } else cancel(finger, *node, finger.spent ? Touch::Captured : Touch::Outside);
    }
}

void follow(Finger& finger, Vec2 to) {
    finger.touch.previous = finger.touch.point;
    finger.touch.point = to;
    finger.touch.farthest = std::max(finger.touch.farthest, glm::distance(finger.touch.start, to));
}
}  // namespace

void Touch::capture(Node& by) {
    const auto held = fingerOf(finger);
    if (!held || held->captured) return;
    held->captured = true;
    for (const Ref<Node>& node : std::vector(held->hearers))
        if (node.get() != &by && touchMode(*node) != Watch) cancel(*held, *node, Captured);
}

void setTouch(Node& node, Touch::Mode mode) {
    if (mode == Touch::Off && !node.touch) return;
    partOf(node)->mode = mode;
    if (mode == Touch::Off) cancelTouches(node);
}
void setTouchPriority(Node& node, int priority) { partOf(node)->priority = priority; }
Touch::Mode touchMode(const Node& node) { return node.touch ? node.touch->mode : Touch::Off; }
void onTouch(Node& node, std::function<bool(Touch&, Phase)> fn) { listening(node)->listener = std::move(fn); }
void observeTouch(Node& node, Fn<Touch&, Phase> fn) { partOf(node)->observer = std::move(fn); }
void onTap(Node& node, Fn<Touch&> fn, TapOptions options) {
    Part& part = listening(node);
    part->tap = std::move(fn);
    part->options = options;
}
void onHold(Node& node, float seconds, Fn<Touch&> held, Fn<> released) {
    Part& part = listening(node);
    part->holdSeconds = seconds;
    part->hold = std::move(held);
    part->released = std::move(released);
}
void leadTouches(Node& node, std::function<Vec2()> to) {
    partOf(node)->leadsTo = std::move(to);
    setTouch(node, Touch::Pass);
}
void onWheel(Node& node, std::function<bool(Vec2)> fn) { listening(node)->wheel = std::move(fn); }

void dropTouchHandlers(Node& node) {
    if (!node.touch) return;
    cancelTouches(node);
    const Touch::Mode mode = node.touch->mode;
    node.touch = std::make_shared<TouchPart>();
    node.touch->mode = mode;
}

void cancelTouches(Node& node) {
    for (const auto& [id, finger] : std::map(fingers)) cancel(*finger, node, Touch::Removed);
}

void setFreeTaps(bool on) { freeTaps = on; }
const Touch& lastTouch(const Node& node) {
    static const Touch none;
    return node.touch ? node.touch->last : none;
}

bool standsInList(const Node& node) {
    for (const Node* above = node.parent(); above; above = above->parent())
        if (touchMode(*above) == Touch::Around) return true;
    return false;
}

bool answersTouches(const Node& node) {
    const TouchPart* part = node.touch.get();
    return part && (part->listener || part->tap || part->hold || part->observer);
}

bool isTouched() { return !fingers.empty(); }

namespace input {
static void findHearers(Finger& finger) {
    reach(finger.touch.start, [&](Node& node) {
        if (finger.captured && touchMode(node) != Touch::Watch) return false;
        finger.hearers.push_back(&node);  // first, so that it may capture the touch at once
        if (tell(node, finger.touch, Phase::Began)) return true;
        std::erase(finger.hearers, Ref<Node>(&node));
        return false;
    });
}

static void beginTouch(Vec2 at, int id, bool hasty) {
    const auto finger = std::make_shared<Finger>();
    if (const Node* leader = leaderAt(at)) finger->way = leader->touch->leadsTo() - at;
    at += finger->way;
    finger->touch = {.start = at, .previous = at, .point = at, .finger = id};
    fingers[id] = finger;
    finger->hasty = hasty;
    finger->spent = hasty || closeKeyboardUnlessAt(at);
    if (!hasty) findHearers(*finger);
}

void press(Vec2 at, int id) {
    notePresence();
    if (fingerOf(id)) letGo();  // its end was missed
    beginTouch(at, id, isHasty && isHasty(at));
}
void judgePresses(std::function<bool(Vec2)> judge) { isHasty = std::move(judge); }

void honourPress(const Touch& touch) {
    if (const auto finger = fingerOf(touch.finger)) finger->spent = finger->hasty;
}

void move(Vec2 to, int id) {
    const auto finger = fingerOf(id);
    if (!finger) return;
    follow(*finger, to + finger->way);
    if (finger->hasty && finger->hearers.empty() && finger->touch.dragged(tapSlip)) findHearers(*finger);
    tellAll(*finger, Phase::Moved);
}

static void endTouch(Vec2 at, int id) {
    const auto finger = fingerOf(id);
    if (!finger) return;
    follow(*finger, at + finger->way);
    tellAll(*finger, Phase::Ended);
    if (fingerOf(id) == finger) fingers.erase(id);
}

void lift(Vec2 at, int id) {
    const auto finger = fingerOf(id);
    if (finger && (finger->captured || !finger->hasty)) lifted = {at, stepCount(), !finger->captured && !finger->touch.dragged(tapSlip)};
    endTouch(at, id);
}

void tapForPlayer(Vec2 at) {
    constexpr int finger = 9;  // his own count from 0
    beginTouch(at, finger, false);
    endTouch(at, finger);
}

std::optional<Lift> lastLift() { return lifted; }
double secondsWithoutPlayer() {
    present = std::min(present, wallSeconds());  // the device's clock was set back
    return wallSeconds() - present;
}
bool isPlayerThere() { return secondsWithoutPlayer() < 120; }
void notePresence() { present = wallSeconds(); }

void letGo() {
    lifted.reset();
    for (const auto& [id, finger] : std::exchange(fingers, {}))
        for (const Ref<Node>& node : std::vector(finger->hearers)) cancel(*finger, *node, Touch::Captured);
}

void wheel(Vec2 at, Vec2 by) {
    for (Node* node : nodesAt(at))
        if (const auto wheel = node->touch->wheel; wheel && wheel(by)) return;
}

std::vector<Node*> inSightAt(Vec2 point) {
    std::vector<Node*> nodes;
    for (const Ref<Node>& node : frontToBack(point)) {
        nodes.push_back(node.get());
        const auto [width, height] = node->size();
        if (swallows(node->touch->mode) && (width < scene().size().w || height < scene().size().h)) break;
    }
    return nodes;
}

std::vector<Node*> nodesAt(Vec2 point) {
    std::vector<Node*> nodes;
    if (Node* leader = leaderAt(point)) nodes.push_back(leader), point = leader->touch->leadsTo();
    reach(point, [&](Node& node) {
        nodes.push_back(&node);
        return true;
    });
    return nodes;
}
}  // namespace input
}  // namespace engine
