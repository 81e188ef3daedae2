#include <glm/gtc/matrix_transform.hpp>

#include "engine/animation/animation.h"
#include "engine/animation/skeleton.h"
#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "engine/texture/art.h"

namespace engine {
namespace {
constexpr float unknownLasts = 1;  // seconds

constexpr float shoulder = 0.65f;     // of a figure's height
constexpr float turnSeconds = 0.06f;  // from one frame of a model to the next

/// One of the frames of a model that turns.
struct Stance {
    static constexpr int left = 1, ahead = 4, right = 7;
    std::string_view hand = "level";  // or "up", "down"
    int side = ahead;
    bool operator==(const Stance&) const = default;
    std::string name() const { return std::string(hand) + '_' + std::to_string(side); }
    /// The next one on the way there.
    Stance towards(const Stance& goal) const {
        const int next = side + std::clamp(goal.side - side, -1, 1);
        return {next == ahead ? "level" : goal.hand, next};
    }
};

/// `way`: from the shoulder to what is shown.
Stance showing(Vec2 way) {
    const float slope = way.y / std::max(std::abs(way.x), 1.f);
    return {slope > 0.5f ? "up" : slope < -0.5f ? "down" : "level", way.x < 0 ? Stance::left : Stance::right};
}

/// Pictures are sharp at a few densities, so that a figure that grows is not painted anew in every frame.
float sharpAt(float density) { return density > 2 ? 3 : density > 1.5f ? 2 : density > 1 ? 1.5f : density > 0.5f ? 1 : 0.5f; }

Size paintedAt(std::string_view frame, float density) {
    const Size size = frameSize(frame);
    const float scale = sharpAt(density) / pixelsPerPoint();
    return {size.w * scale, size.h * scale};
}

/// How a costume's limb is drawn.
const Drawing& limbOf(const Costume& costume, const std::string& recipe) {
    static auto& known = *new std::map<std::pair<const Costume*, std::string>, Drawing>;
    const auto [place, fresh] = known.try_emplace({&costume, recipe});
    if (!fresh) return place->second;
    if (const Recipe* drawn = findRecipe(recipe))
        place->second = {.recipe = drawn, .tones = costume.tones, .symbol = costume.symbol, .size = drawn->size};
    return place->second;
}
}  // namespace

struct Figure::State {
    std::string name, animation;
    const Costume* costume = nullptr;
    const Skeleton::Gesture* gesture = nullptr;
    float scale = 1, alive = 0, at = 0;  // seconds since it was made and since the animation began
    bool loop = true, playing = false;
    Fn<const std::string&> done;
    std::optional<Vec2> shown;  // the point of the screen that it turns to
    Stance stance;
    float turnedAt = 0;

    float length() const { return gesture ? gesture->seconds : unknownLasts; }
    /// Where each limb's pivot stands and how it is turned.
    std::vector<glm::mat4> pose() const;
    /// The picture of a model, a step further on its way to `goal` when that frame has been painted.
    Picture turned(const std::string& stem, const Stance& goal, float density, bool mirrored);
};

Picture Figure::State::turned(const std::string& stem, const Stance& goal, float density, bool mirrored) {
    const auto frameOf = [&](const Stance& of) { return stem + '_' + of.name(); };
    const Size natural = frameSize(frameOf(stance)), painted = paintedAt(frameOf(stance), density);
    for (Stance ahead = stance; ahead != goal;) prepareFrame(frameOf(ahead = ahead.towards(goal)), painted);
    const Stance next = stance.towards(goal);
    if (next != stance && alive >= turnedAt + turnSeconds && prepareFrame(frameOf(next), painted)) stance = next, turnedAt = alive;
    Picture picture = findPicture(frameOf(stance), painted);
    picture.bleed *= natural.w / picture.size.w, picture.size = natural;
    if (mirrored) picture.uv.x += picture.uv.w, picture.uv.w = -picture.uv.w;  // back again: the sun stays on the left
    return picture;
}

std::vector<glm::mat4> Figure::State::pose() const {
    const Skeleton& skeleton = *costume->skeleton;
    struct Change {
        float turn = 0, rise = 0, stretch = 0;
    };
    std::vector<Change> changes(skeleton.limbs.size());
    const auto add = [&](const Skeleton::Gesture& gesture, float seconds) {
        const float time = std::fmod(seconds, gesture.seconds) / gesture.seconds;
        for (const Skeleton::Move& move : gesture.moves) {
            Change& change = changes[size_t(move.limb)];
            change.turn += move.turn.at(time), change.rise += move.rise.at(time), change.stretch += move.stretch.at(time);
        }
    };
    if (!skeleton.gestures.empty()) add(skeleton.gestures[0], alive);
    if (playing && gesture && gesture != &skeleton.gestures[0]) add(*gesture, at);

    std::vector<glm::mat4> places(skeleton.limbs.size());
    std::vector<bool> placed(skeleton.limbs.size());
    const std::function<const glm::mat4&(size_t)> place = [&](size_t i) -> const glm::mat4& {
        if (placed[i]) return places[i];
        placed[i] = true;
        const Skeleton::Limb& limb = skeleton.limbs[i];
        glm::mat4 at = limb.on >= 0 ? place(size_t(limb.on)) : glm::scale(glm::mat4(1), Vec3(scale));
        at = glm::translate(at, Vec3(limb.at.x, limb.at.y + changes[i].rise, 0));
        at = glm::rotate(at, glm::radians(-limb.turn - changes[i].turn), Vec3(0, 0, 1));
        return places[i] = glm::scale(at, Vec3(limb.mirror ? -1 : 1, 1 + changes[i].stretch / 100, 1));
    };
    for (size_t i = 0; i < places.size(); ++i) place(i);
    return places;
}

Figure::Figure() : state_(std::make_unique<State>()) {}
Figure::~Figure() = default;

Ref<Figure> Figure::load(std::string_view name, float scale) {
    name.remove_prefix(name.rfind('/') + 1);
    const Ref<Figure> figure = create<Figure>();
    figure->state_->name = name.substr(0, name.rfind('.'));
    figure->state_->costume = &findCostume(figure->state_->name);
    figure->state_->scale = scale;
    figure->wake();
    return figure;
}

void Figure::play(std::string_view animation, bool loop) {
    state_->animation = animation;
    state_->gesture = state_->costume ? state_->costume->skeleton->gesture(animation) : nullptr;
    state_->loop = loop;
    state_->at = 0;
    state_->playing = true;
    wake();
}
void Figure::onDone(Fn<const std::string&> fn) { state_->done = std::move(fn); }

void Figure::turnTo(std::optional<Vec2> world) { state_->shown = world; }
std::string Figure::stance() const { return state_->stance.name(); }

Size Figure::drawnSize() const {
    const Size size = state_->costume ? state_->costume->skeleton->size : Size{};
    return {size.w * state_->scale, size.h * state_->scale};
}

bool Figure::tick(float dt) {
    state_->alive += dt;
    state_->at += dt;
    if (state_->playing && !state_->loop && state_->at + 1e-4f >= state_->length()) {
        state_->playing = false;
        const std::string animation = state_->animation;
        state_->done(animation);  // may play the next
    }
    return true;  // it breathes
}

void Figure::draw(Canvas& canvas) {
    if (!state_->costume) return;
    const Size size = drawnSize();
    if (!canvas.shows(*this, {-size.w / 2, 0, size.w, size.h})) return;
    const float density = canvas.density(*this).y * state_->scale;
    const auto places = state_->pose();
    const auto& limbs = state_->costume->skeleton->limbs;
    const bool mirrored = (worldMatrix()[0][0] < 0) != flippedX();
    const Stance goal = state_->shown ? showing(*state_->shown - toWorld({0, size.h * shoulder})) : Stance{};
    for (size_t i = 0; i < limbs.size(); ++i) {
        if (!limbs[i].only.empty() && !state_->costume->has.contains(limbs[i].only)) continue;
        const auto worn = state_->costume->recipes.find(limbs[i].recipe);
        const std::string& recipe = worn == state_->costume->recipes.end() ? limbs[i].recipe : worn->second;
        if (recipe.empty() && limbs[i].turns.empty()) continue;
        const Picture picture = recipe.empty() ? state_->turned(limbs[i].turns, goal, density, mirrored)
                                               : findPicture(limbOf(*state_->costume, recipe), sharpAt(density));
        if (!picture.texture) continue;
        const Vec2 low = -limbs[i].pivot * Vec2(picture.size.w, picture.size.h) - picture.bleed;
        const Vec2 high = low + Vec2(picture.size.w, picture.size.h) + 2 * picture.bleed;
        const auto corner = [&](float x, float y, float u, float v) -> Canvas::Vertex {
            Vec2 at = places[i] * Vec4(x, y, 0, 1);
            if (flippedX()) at.x = -at.x;
            return {at, {picture.uv.x + u * picture.uv.w, picture.uv.y + v * picture.uv.h}};
        };
        const Canvas::Vertex corners[] = {corner(low.x, low.y, 0, 0), corner(high.x, low.y, 1, 0), corner(low.x, high.y, 0, 1),
                                          corner(high.x, high.y, 1, 1)};
        static constexpr uint16_t quad[] = {0, 1, 2, 2, 1, 3};
        canvas.draw(*this, picture.texture.get(), corners, quad);
    }
}

Ref<Node> Figure::blank() const { return create<Figure>(); }
void Figure::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const State& from = *static_cast<const Figure&>(other).state_;
    state_->name = from.name, state_->costume = from.costume, state_->scale = from.scale;
    if (from.playing && from.loop) play(from.animation, true);
    wake();
}
}  // namespace engine
