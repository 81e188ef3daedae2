/*
 * Reads the motion of a layout and plays it on a tree of nodes. readAnimation makes sorted tracks
 * and events, which are shared unchanged by all timelines of that layout; Timeline::load and
 * copyFor tie the tracks to nodes by name. play() sets the range and shows its first frame, and
 * advance() then moves on, shows the tracks, tells the events and handles the end or the next
 * loop. Call-backs may start something else at any of these points, so play() and holdAt() raise a
 * counter by which advance() notices that its own run is over.
 */
#include "engine/dev/log.h"
#include "engine/layout/animation.h"
#include "engine/layout/layout.h"
#include "engine/layout/layoutFile.h"
#include "engine/text/language.h"

namespace engine {
/// What a track moves: how many numbers a key has (0: a word), and where they go.
struct Property {
    int numbers;
    void (*set)(Node&, Vec3 value, const std::string& text);
};

namespace {
constexpr double framesASecond = 60;

const std::map<std::string_view, Property>& properties() {
    // Tracks keep pointers to these entries and load() compares them, so the map must stay one and
    // the same; it is not changed after it is made.
    static const std::map<std::string_view, Property> all = {
        {"position", {2, [](Node& node, Vec3 to, const std::string&) { node.setPosition(to); }}},
        {"scale", {2, [](Node& node, Vec3 to, const std::string&) { node.setScale(Vec2(to)); }}},
        {"rotation", {1, [](Node& node, Vec3 to, const std::string&) { node.setRotation(to.x); }}},
        {"skew", {2, [](Node& node, Vec3 to, const std::string&) { node.setSkew(to); }}},
        {"opacity", {1, [](Node& node, Vec3 to, const std::string&) { node.setOpacity(to.x); }}},
        {"colour",
         {3,
          [](Node& node, Vec3 to, const std::string&) {
              // Converting a float outside the range of uint8_t would be undefined.
              const Vec3 sound = glm::clamp(to, 0.f, 255.f);  // easings reach beyond both keys
              node.setColour({uint8_t(sound.x), uint8_t(sound.y), uint8_t(sound.z)});
          }}},
        {"z",
         {1,
          [](Node& node, Vec3 to, const std::string&) {
              if (node.z() != to.x) node.setZ(to.x);
          }}},
        {"visible", {0, [](Node& node, Vec3, const std::string& word) { node.setVisible(word != "no"); }}},
        {"frame",
         {0,
          [](Node& node, Vec3, const std::string& name) {
              if (auto* sprite = dynamic_cast<Sprite*>(&node); sprite && sprite->frame() != name) sprite->setFrame(name);
          }}},
    };
    return all;
}

Ease easing(const Attribute& value) {
    // The index is cast to Ease, so the order must be that of its enumerators.
    static constexpr std::string_view names[] = {
        "Linear",      "QuadIn", "QuadOut", "QuadInOut", "CubicIn",  "CubicOut",  "CubicInOut", "QuintIn",  "QuintOut",
        "QuintInOut",  "SineIn", "SineOut", "SineInOut", "ExpoIn",   "ExpoOut",   "ExpoInOut",  "CircleIn", "CircleOut",
        "CircleInOut", "BackIn", "BackOut", "BackInOut", "BounceIn", "BounceOut", "BounceInOut"};
    const auto found = std::find(std::begin(names), std::end(names), value.as<std::string_view>());
    if (found == std::end(names)) return value.report("is no easing"), Ease::Linear;
    return Ease(found - std::begin(names));
}

/// A node of the driven tree and its track.
struct Driven {
    // Points into the Animation, which the State beside it keeps alive.
    const Animation::Track* track;
    // A node that has gone is skipped by show(), and the other tracks play on.
    WeakRef<Node> node;
    std::optional<float> mirroredIn;  // the width in which its positions are turned round
};

// Between two keys the value is eased by the earlier one: keys 0 at frame 10 and 100 at frame 20
// give 50 at frame 15 when linear. Before the first key and after the last, the nearest key holds.
// Words don't blend and change when their key is reached. The track must have a key, which
// readAnimation sees to.
void show(const Driven& driven, double frame) {
    Node* node = driven.node.get();
    if (!node) return;
    const auto& keys = driven.track->keys;
    const Property& property = *driven.track->property;
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), frame, [](double at, const Animation::Key& key) { return at < key.frame; });
    // The last key at or before the frame; of several at one frame, the last. The next one is
    // truly later, so the division below never has a zero.
    const Animation::Key& from = next == keys.begin() ? *next : *(next - 1);
    Vec3 value = from.value;
    if (property.numbers && next != keys.begin() && next != keys.end())
        value += (next->value - from.value) * eased(from.ease, float((frame - from.frame) / (next->frame - from.frame)));
    // In a parent 800 wide, x = 100 becomes 700. This comes after the easing, so the motion itself
    // is turned round.
    if (driven.mirroredIn) value.x = *driven.mirroredIn - value.x;
    property.set(*node, value, from.text);
}
}  // namespace

std::shared_ptr<const Animation> readAnimation(const LayoutFile& file, pugi::xml_node timeline) {
    if (!timeline) return nullptr;
    const auto made = std::make_shared<Animation>();
    for (const pugi::xml_node element : timeline.children("Track")) {
        const auto property = properties().find(element.attribute("property").value());
        if (property == properties().end()) {
            file.report(element.offset_debug(), "a track needs a property that can move");
            continue;
        }
        Animation::Track track{.node = element.attribute("node").value(), .property = &property->second};
        for (const pugi::xml_node key : element.children("Key")) {
            const Attribute value(file, key, key.attribute("value"));
            Animation::Key read{.frame = Attribute(file, key, key.attribute("frame")).as<int>(), .text = value.as<std::string>()};
            // Asked before the count of numbers, because a colour has its own notation and the
            // other branch reads two numbers at most.
            if (property->first == "colour") {
                const Colour colour = value.as<Colour>();
                read.value = {colour.r, colour.g, colour.b};
            } else if (property->second.numbers) {
                read.value = Vec3(value.as<Vec2>(), 0);
            }
            if (const auto ease = key.attribute("ease")) read.ease = easing(Attribute(file, key, ease));
            track.keys.push_back(std::move(read));
        }
        if (track.keys.empty()) continue;
        // show() searches by halves and needs this order; stable, so that keys of one frame stay
        // as they were written.
        std::ranges::stable_sort(track.keys, {}, &Animation::Key::frame);
        made->last = std::max(made->last, track.keys.back().frame);
        made->tracks.push_back(std::move(track));
    }
    for (const pugi::xml_node event : timeline.children("Event")) {
        made->events.push_back({Attribute(file, event, event.attribute("frame")).as<int>(), event.attribute("name").value()});
        made->last = std::max(made->last, made->events.back().frame);
    }
    std::ranges::stable_sort(made->events, {}, &Animation::Event::frame);
    // `frames` can lengthen the timeline but not cut it: with the last key at 40, 60 gives 60 and
    // 30 still gives 40.
    if (const auto frames = timeline.attribute("frames")) made->last = std::max(made->last, Attribute(file, timeline, frames).as<int>());
    return made;
}

struct Timeline::State {
    std::shared_ptr<const Animation> animation;
    WeakRef<Node> root;
    std::vector<Driven> driven;
    Fn<const std::string&> event;
    Fn<> end;
    double at = 0;
    float speed = 1;
    int from = 0, to = 0;
    int heard = -1;    // the events up to this frame were told
    uint64_t run = 0;  // counts what play() and holdAt() started: a call-back may start anew
    bool playing = false, loop = false, paused = false;
    std::optional<bool> byItself;  // looped or once

    void showAll(double frame) {
        at = frame;
        for (const Driven& each : driven) show(each, frame);
    }
    /// False when a call-back has started something else.
    bool tellEvents(int upTo) {
        const uint64_t running = run;
        // Moved on before any call-back runs, so that a play() from inside one sets `heard` for
        // its own run and isn't overwritten.
        const int after = std::exchange(heard, upTo);
        const auto told = animation;
        for (const Animation::Event& each : told->events) {
            // Tells the events after `after` up to and including `upTo`. A run from 0 starts with
            // `heard` at -1, so an advance to frame 3 tells those of 0 to 3, and the next begins
            // with 4.
            if (each.frame <= after || each.frame > upTo) continue;
            at = each.frame;  // what frame() says in the call-back
            event(each.name);
            // The rest belongs to a run that is over.
            if (run != running) return false;
        }
        return true;
    }
    void wake() {
        if (Node* node = root.get(); node && playing && !paused) node->wake();
    }
};

Timeline::Timeline() : state_(std::make_unique<State>()) {}
Timeline::~Timeline() = default;

namespace {
/// Whether a layout's author exempted the node of that name from mirroring.
bool keepsSides(const LayoutFile& file, std::string_view name) {
    const Element* node = file.named(name);
    // Holders stand before what they hold, so the search can end at the node itself. An element
    // holds it when its span reaches past it: one at index 1 with length 3 covers 1 to 3, so it
    // holds 3 but not 4.
    return node && std::any_of(file.elements.data(), node + 1, [&](const Element& each) {
               return &each + each.length > node && each.word("mirror") == "no";  // it, or what it stands in
           });
}
}  // namespace

Ref<Timeline> Timeline::load(std::string_view layout, Node& root) {
    const auto file = LayoutFile::find(layout);
    if (!file || !file->animation) return nullptr;
    const Ref<Timeline> made = create<Timeline>();
    State& state = *made->state_;
    state.animation = file->animation;
    state.root = &root;
    for (const Animation::Track& track : file->animation->tracks) {
        // A track without a node, or with the root's name, moves the root.
        Node* node = track.node.empty() || track.node == root.name ? &root : root.find(track.node);
        if (!node) {
            logOnce(LogLevel::Warning, "layout", file->path + ": its timeline moves " + track.node + ", which " + root.name + " lacks");
            continue;
        }
        // Layouts are authored right to left, so only the other direction needs turning. The root
        // is left out because its position isn't one inside the layout.
        const bool mirrors =
            track.property == &properties().at("position") && node != &root && !readsRightToLeft() && !keepsSides(*file, track.node);
        // The width is taken now; a parent that changes its size later doesn't change the
        // mirroring.
        state.driven.push_back({&track, node, mirrors ? std::optional(node->parent()->size().w) : std::nullopt});
    }
    // State refers to the root weakly, so the two can't keep each other alive.
    root.setTimeline(made);
    return made;
}

// Finds the nodes again by name and drops tracks whose node the other tree lacks. Speed and
// mirroring go along, but call-backs and the present frame don't. Unlike load(), it leaves it to
// the caller to give the timeline to the root.
Ref<Timeline> Timeline::copyFor(Node& root) const {
    const Ref<Timeline> made = create<Timeline>();
    State& copy = *made->state_;
    copy.animation = state_->animation;
    copy.root = &root;
    copy.speed = state_->speed;
    for (const Driven& each : state_->driven) {
        const bool isRoot = each.node.get() == state_->root.get();
        if (Node* node = isRoot ? &root : root.find(each.track->node)) copy.driven.push_back({each.track, node, each.mirroredIn});
    }
    // Last, as playing shows the first frame at once on the nodes bound above.
    if (state_->byItself) made->playByItself(*state_->byItself);
    return made;
}

void Timeline::play(bool loop, int from, int to) {
    State& state = *state_;
    ++state.run;
    state.loop = loop;
    state.from = std::max(0, from);
    // The end is never before the start: from 30 to 10 becomes 30 to 30.
    state.to = std::max(state.from, to < 0 ? state.animation->last : to);
    // One before the start, so that events on the first frame are told too, by the next advance().
    state.heard = state.from - 1;
    state.playing = true, state.paused = false;
    state.showAll(state.from);
    state.wake();
}

void Timeline::playByItself(bool loop) {
    // Remembered even if this timeline is held later, so copies made after that still start
    // playing.
    state_->byItself = loop;
    play(loop);
}

// Shows a frame without telling events or the end.
void Timeline::holdAt(int frame) {
    ++state_->run;
    state_->playing = false;
    state_->showAll(frame);
}

void Timeline::setPaused(bool paused) {
    state_->paused = paused;
    state_->wake();
}
// Not below zero: time must not run backwards, as events are told by rising frames.
void Timeline::setSpeed(float speed) { state_->speed = std::max(0.f, speed); }
// Summed steps can fall just short of a whole frame; 29.9995 still counts as 30.
int Timeline::frame() const { return int(state_->at + 0.001); }
void Timeline::onEvent(Fn<const std::string&> fn) { state_->event = std::move(fn); }
void Timeline::onEnd(Fn<> fn) { state_->end = std::move(fn); }

bool Timeline::advance(float dt) {
    State& state = *state_;
    if (!state.playing || state.paused) return false;
    double next = state.at + dt * framesASecond * state.speed;
    while (true) {
        // Never beyond the end, however long the step was, so the last frame is shown before a
        // loop starts over.
        const double shown = std::min<double>(next, state.to);
        state.showAll(shown);
        // The tree is shown first, so call-backs find it at the new frame. If one has started
        // something else, its state must not be touched here.
        if (!state.tellEvents(frame())) return state.playing;
        // tellEvents() leaves `at` on the frame of the last event told.
        state.at = shown;
        if (next < state.to - 0.001) return true;
        const uint64_t running = state.run;
        // Cleared before the call-back, so that a play() inside it stays in force.
        if (!state.loop) state.playing = false;
        state.end();
        if (!state.playing || state.run != running) return state.playing;
        state.heard = state.from - 1;
        // Carries the surplus over: from 0 to 60, a step to 62.5 goes on at 2.5. A very long step
        // takes several rounds, each with its events and its end.
        next = state.to == state.from ? state.from : next - (state.to - state.from);
        // A range of one frame has no length to take off, so the loop would never finish; it gets
        // one round for each call.
        if (state.to == state.from) return true;
    }
}
}  // namespace engine
