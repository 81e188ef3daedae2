#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

namespace engine {
/// A figure with named animations, dressed as res/tables/figures.csv says. It stands on its position and breathes.
class Figure : public Node {
public:
    static Ref<Figure> load(std::string_view name, float scale = 1);
    Figure();
    ~Figure() override;
    /// Takes the place of the running animation, which then never reports its end.
    void play(std::string_view animation, bool loop);
    void onDone(Fn<const std::string&> fn);  // of each one played once; also of an unknown one, after a second
    /// One that is made of a model turns to that point of the screen and shows it with a hand; without one, back to the viewer.
    void turnTo(std::optional<Vec2> world);
    std::string stance() const;  // how it stands now: "level_4" faces the viewer, "up_1" shows the upper left
    Size drawnSize() const override;

protected:
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    struct State;
    std::unique_ptr<State> state_;
};

/// An effect film, made of pictures, figures and particles as res/tables/films.csv says. It moves only in the scene and after play().
class Movie : public Sprite {
public:
    static Ref<Movie> load(std::string_view name, bool loop);
    Movie();
    ~Movie() override;
    void play();  // from its start, or on from a pause
    void setPaused(bool paused);
    void setLoop(bool loop);
    /// Another film instead, also while one is playing: then the new one goes on playing from its start.
    void setFrame(std::string_view name) override;
    void onReady(Fn<> fn);  // for each film, in the step after it was named
    void onEnd(Fn<> fn);    // once for each film played once to its end, also when the film is missing

protected:
    void onEnter() override;
    bool tick(float dt) override;
    void draw(Canvas& canvas) override;
    Ref<Node> blank() const override;
    void copyFrom(const Node& other) override;

private:
    void begin();
    void show();
    struct State;
    std::unique_ptr<State> state_;
};
}  // namespace engine
