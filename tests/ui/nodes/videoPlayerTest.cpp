#include "ui/nodes/videoPlayer.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/sound/sound.h"

TEST(VideoPlayer, RunsOverTheSceneWhileTheMusicWaits) {
    engine::Stage stage(960, "en");
    std::string heard;
    const auto say = [&](char what) { return [&heard, what](VideoPlayer&) { heard += what; }; };
    EXPECT_EQ(VeskDCreateVideoPlayer(""), nullptr);
    const auto first = VeskDCreateVideoPlayer("opening.mp4", say('c'), say('p'), say('s'));
    first->play();
    EXPECT_TRUE(engine::isPaused(engine::SoundGroup::Music));

    const auto second = VeskDCreateVideoPlayer("opening.mp4", say('C'), say('P'), say('S'));
    EXPECT_EQ(heard, "s") << "the second takes the place of the first";
    EXPECT_FALSE(first->inScene());
    EXPECT_FALSE(engine::isPaused(engine::SoundGroup::Music));
    second->play();
    second->addSkipButton();
    second->addSkipButton();
    EXPECT_EQ(std::ranges::count(stage.texts(), "Skip"), 1);
    second->removeSkipButton();
    EXPECT_FALSE(second->isAddBtn());

    engine::Node& beside = *stage.root().find("touchPanel");
    stage.drag({20, 20}, {29, 20});
    EXPECT_EQ(heard, "sP");
    stage.drag({20, 20}, {40, 20});
    EXPECT_EQ(heard, "sP") << "that was no tap";
    EXPECT_TRUE(beside.inScene());
    stage.steps(600);
    EXPECT_EQ(heard, "sPC");
    EXPECT_EQ(stage.root().find("videoNode"), nullptr);
    EXPECT_FALSE(engine::isPaused(engine::SoundGroup::Music));
}

TEST(VideoPlayer, BeginsAgainAfterAStop) {
    engine::Stage stage;
    const auto stepsToItsEnd = [&](bool isStopped) {
        bool hasEnded = false;
        const auto player = VeskDCreateVideoPlayer("opening.mp4", [&](VideoPlayer&) { hasEnded = true; });
        player->play();
        if (isStopped) stage.steps(60), player->stop(), player->play();
        int steps = 0;
        for (; !hasEnded && steps < 2000; ++steps) stage.steps(1);
        return steps;
    };
    EXPECT_NEAR(stepsToItsEnd(true), stepsToItsEnd(false), 2);
}
