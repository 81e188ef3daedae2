#pragma once
#include "engine/scene/node.h"
#include "engine/object/fn.h"

namespace engine {
/// A figure with named animations, from res/art/figures/ or a breathing one drawn from its name.
class Figure : public Node {
public:
    static Ref<Figure> load(std::string_view name, float scale = 1);
    ~Figure() override;
    void play(std::string_view animation, bool loop);
    void onDone(Fn<const std::string&> fn);  // also for an unknown animation, after a second

protected:
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    struct State;
    std::unique_ptr<State> state_;
};

/// An effect film. onEnd comes exactly once for each one played once, also when the film is missing.
class Movie : public Sprite {
public:
    static Ref<Movie> load(std::string_view name, bool loop);
    ~Movie() override;
    void play();
    void setPaused(bool paused);
    void onReady(Fn<> fn);
    void onEnd(Fn<> fn);

protected:
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;

private:
    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
