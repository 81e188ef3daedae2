#include "engine/animation/animation.h"
#include "engine/dev/log.h"
#include "engine/store/table.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
struct Film {
    std::string name;
    float seconds = 2, width = 400, height = 400;
    void read(const Cells& cells) {
        cells("name", name);
        cells("seconds", seconds);
        cells("width", width);
        cells("height", height);
    }
};

const Film& findFilm(std::string_view name) {
    static const Table<Film> films("films");
    static const Film unknown;
    if (const Film* film = films.find(name)) return *film;
    logOnce(LogLevel::Warning, "movie", "no film " + std::string(name));
    return unknown;
}
}  // namespace

struct Movie::State {
    const Film* film = nullptr;
    uint64_t namedIn = 0;  // step
    float at = 0;
    bool loop = false, playing = false, paused = false, readyTold = false;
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
    frame_ = name.substr(0, name.rfind('.'));
    state_->film = &findFilm(frame_);
    state_->at = 0;
    state_->readyTold = false;
    state_->namedIn = stepCount();
    setSize({state_->film->width, state_->film->height});
    wake();
}

void Movie::play() {
    if (!state_->playing) state_->at = 0;
    state_->playing = true;
    state_->paused = false;
    wake();
}

void Movie::setPaused(bool paused) {
    state_->paused = paused;
    wake();
}
void Movie::setLoop(bool loop) { state_->loop = loop; }
void Movie::onReady(Fn<> fn) { state_->ready = std::move(fn); }
void Movie::onEnd(Fn<> fn) { state_->end = std::move(fn); }

bool Movie::tick(float dt) {
    State& film = *state_;
    if (!film.film) return false;
    if (!film.readyTold) {
        if (film.namedIn == stepCount()) return true;
        film.readyTold = true;
        film.ready();
    }
    if (!film.playing || film.paused) return false;
    film.at += dt;
    if (film.at + 1e-4f < film.film->seconds) return true;
    if (film.loop) {
        film.at = std::fmod(film.at, film.film->seconds);
        return true;
    }
    film.at = film.film->seconds;
    film.playing = false;
    film.end();  // may play another
    return film.playing || !film.readyTold;
}

void Movie::draw(Canvas&) {}
Ref<Node> Movie::blank() const { return create<Movie>(); }
void Movie::copyFrom(const Node& other) {
    Sprite::copyFrom(other);
    const auto& film = static_cast<const Movie&>(other);
    state_->loop = film.state_->loop;
    if (film.state_->film) setFrame(film.frame_);
    setSize(other.size());
    if (film.state_->playing) play();
}
}  // namespace engine
