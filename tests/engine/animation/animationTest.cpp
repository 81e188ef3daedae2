#include "engine/animation/animation.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"

using namespace engine;

TEST(Movie, IsReadyInTheNextStepAndEndsOnceAlsoWhenMissing) {
    Stage stage;
    int ready = 0, ended = 0;
    const auto movie = Movie::load("no such film.usm", false);
    movie->onReady([&] {
        ++ready;
        movie->play();
    });
    movie->onEnd([&] { ++ended; });
    stage.root().add(movie);
    EXPECT_EQ(ready, 0);
    stage.steps(2);
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(ended, 0);
    stage.steps(1000);
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(ended, 1);
    movie->play();
    stage.steps(1000);
    EXPECT_EQ(ended, 2) << "it was played once more";
}

TEST(Movie, AnExchangedOneEndsOnceAndALoopedOneNever) {
    Stage stage;
    int ready = 0, ended = 0;
    const auto movie = Movie::load("sp_jrlm_001.usm", false);
    movie->onReady([&] { ++ready; });
    movie->onEnd([&] { ++ended; });
    movie->play();
    stage.root().add(movie);
    stage.steps(60);
    movie->setFrame("sp_jrlm_002.usm");
    stage.steps(60);
    EXPECT_EQ(ready, 2);
    EXPECT_EQ(ended, 0);
    movie->setPaused(true);
    stage.steps(600);
    EXPECT_EQ(ended, 0);
    movie->play();
    stage.steps(600);
    EXPECT_EQ(ended, 1);
    movie->setLoop(true);
    movie->play();
    stage.steps(1000);
    EXPECT_EQ(ended, 1);
}

TEST(Figure, ReportsEachAnimationPlayedOnceAndMayPlayTheNextInItsEnd) {
    Stage stage;
    std::string done;
    const auto figure = Figure::load("elder");
    figure->onDone([&](const std::string& name) {
        done += name + ' ';
        if (name == "greet") figure->play("no such animation", false);
    });
    figure->play("greet", false);
    stage.root().add(figure);
    stage.steps(1);
    EXPECT_EQ(done, "");
    stage.steps(600);
    EXPECT_EQ(done, "greet no such animation ");
    figure->play("idle", true);
    stage.steps(600);
    EXPECT_EQ(done, "greet no such animation ");
}

TEST(Movie, ACloneEndsOnItsOwn) {
    Stage stage;
    int ended = 0;
    const auto movie = Movie::load("G_JNBH.usm", false);
    movie->play();
    const Ref<Node> copy = movie->clone();
    static_cast<Movie*>(copy.get())->onEnd([&] { ++ended; });
    stage.root().add(copy);
    EXPECT_EQ(copy->children().size(), 1u);
    stage.steps(200);
    EXPECT_EQ(ended, 1);
}

TEST(Figure, TheAdviserTurnsToWhatSheShowsAlsoWhenMirrored) {
    Stage stage;
    Figure& adviser = stage.root().add(Figure::load("madeling", 0.2f));
    adviser.setPosition({320, 400});
    adviser.setScale({-1, 1});
    const std::pair<std::optional<Vec2>, std::string> cases[] = {{Vec2(40, 900), "up_1"}, {Vec2(600, 450), "level_7"}, {{}, "level_4"}};
    for (const auto& [point, stance] : cases) {
        adviser.turnTo(point);
        for (int i = 0; i < 8; ++i) drawFrame(), stage.steps(5);
        EXPECT_EQ(adviser.stance(), stance);
    }
}
