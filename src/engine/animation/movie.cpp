#include "engine/animation/animation.h"
#include "engine/particle/particles.h"
#include "engine/store/table.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr const char* partsName = "film";
constexpr float opensIn = 0.35f;                      // seconds until the picture behind stands
constexpr float figureRoom = 460, emitterRoom = 150;  // points that one takes at its own size

/// A film is a picture, a figure and particles, as long as stated.
struct Film {
    float seconds = 2, width = 400, height = 400;
    std::string picture, figure;
    std::vector<std::string> emitters;
    void read(const Cells& cells) {
        cells(NAMED(seconds, width, height, picture, figure, emitters));
        seconds = std::max(seconds, 0.05f);
    }
};

const Table<Film> films("films");
}  // namespace

struct Movie::State {
    Film film;
    Ref<Node> parts;                     // what the film shows
    Ref<Clock> clock = create<Clock>();  // theirs: they stand still while the film does
    uint64_t namedIn = 0;                // step
    float at = 0;
    bool loop = false, playing = false, paused = false, readyTold = true, first = true;
    Fn<> ready, end;
};

Movie::Movie() : state_(std::make_unique<State>()) {}
Movie::~Movie() = default;

Ref<Movie> Movie::load(std::string_view name, bool loop) {
    const Ref<Movie> movie = create<Movie>();
    movie->state_->loop = loop;
    movie->setFrame(name);
    return movie;
}

void Movie::setFrame(std::string_view name) {
    name.remove_prefix(name.rfind('/') + 1);
    frame_ = name.substr(0, name.rfind('.'));
    const Film film = state_->film = films.at(frame_);
    state_->at = 0;
    state_->readyTold = false;
    state_->first = true;
    state_->namedIn = stepCount();
    setSize({film.width, film.height});

    if (Node* before = find(partsName, true)) before->remove();
    state_->parts = create<Node>();
    state_->parts->name = partsName;
    state_->parts->setVisible(state_->playing);
    const auto show = [&](Ref<Node> part, Vec2 at) {
        part->setPosition(at);
        part->useClock(state_->clock);
        state_->parts->add(part);
    };
    const Vec2 middle(film.width / 2, film.height / 2);
    if (!film.picture.empty()) {
        const auto picture = create<Sprite>(film.picture);
        picture->setSize(size());
        show(picture, middle);
    }
    for (const std::string& emitter : film.emitters) {
        const auto particles = Particles::load(emitter);
        particles->setScale(std::clamp(std::min(film.width, film.height) / emitterRoom, 0.5f, 3.f));
        show(particles, middle);
    }
    if (!film.figure.empty()) show(Figure::load(film.figure, film.height / figureRoom), {middle.x, 0});  // before the lights
    add(state_->parts);
    wake();
}

/// A clone's parts came from the film that it was copied from, and moved by that one's time.
void Movie::onEnter() {
    if (state_->parts && state_->parts->parent() != this) setFrame(frame_);
}

void Movie::play() {
    if (!state_->playing) begin();
    state_->playing = true;
    state_->paused = false;
    wake();
}

void Movie::begin() {
    state_->at = 0;
    if (!state_->parts) return;
    state_->parts->setVisible(true);
    for (const Ref<Node>& part : state_->parts->children()) part->setVisible(true);
    restartParticles(*state_->parts);
}

void Movie::setPaused(bool paused) {
    state_->paused = paused;
    wake();
}
void Movie::setLoop(bool loop) { state_->loop = loop; }
void Movie::onReady(Fn<> fn) { state_->ready = std::move(fn); }
void Movie::onEnd(Fn<> fn) { state_->end = std::move(fn); }

bool Movie::tick(float dt) {
    State& state = *state_;
    if (!state.parts) return false;
    if (!state.readyTold) {
        if (state.namedIn == stepCount()) return true;
        state.readyTold = true;
        state.ready();
    }
    if (!state.playing || state.paused) return !state.readyTold;
    state.at += dt;
    show();
    state.clock->step(dt);
    if (state.at + 1e-4f < state.film.seconds) return true;
    state.first = false;
    if (state.loop) {
        state.at = std::fmod(state.at, state.film.seconds);
        return true;
    }
    state.playing = false;
    // A picture stays as the background that it is; lights go.
    for (const Ref<Node>& part : state.parts->children())
        if (dynamic_cast<Particles*>(part.get())) part->setVisible(false);
    state.end();  // may play another
    return state.playing || !state.readyTold;
}

/// The picture opens when the film first begins, and covers its place meanwhile; the lights of one played once are gone at its end.
void Movie::show() {
    const float opened = state_->first ? std::min(1.f, state_->at / opensIn) : 1, eased = 1 - (1 - opened) * (1 - opened);
    const float left = state_->loop ? 1 : std::min(1.f, (state_->film.seconds - state_->at) / std::min(0.5f, state_->film.seconds / 2));
    const auto& parts = state_->parts->children();
    for (const Ref<Node>& part : parts) {
        const bool light = dynamic_cast<Particles*>(part.get());
        part->setOpacity(255 * std::max(0.f, light ? left : eased));
        if (!light && !state_->film.picture.empty() && part == parts.front()) part->setScale(1.1f - 0.1f * eased);
    }
}

void Movie::draw(Canvas&) {}
Ref<Node> Movie::blank() const { return create<Movie>(); }
void Movie::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& film = static_cast<const Movie&>(other);
    state_->loop = film.state_->loop;
    if (!film.frame_.empty()) setFrame(film.frame_);
    setSize(other.size());
    if (film.state_->playing) play();
}
}  // namespace engine
