/*
 * Adds several fingers to one stage and checks which is seen: the newest visible one, unless there
 * is a tutorial finger, which takes precedence until it is removed.
 */
#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "ui/nodes/ornaments.h"

TEST(Finger, OnlyOneIsSeenAtATime) {
    engine::Stage stage;
    const auto seen = [&](engine::Node& finger) {
        // Which finger shows is settled while the stage runs, not on adding.
        stage.steps(2);
        return finger.find("shouzhi")->visible();
    };
    engine::Node &older = stage.root().add(VeskDFingerAction()), &newer = stage.root().add(VeskDFingerAction());
    EXPECT_FALSE(seen(older));
    EXPECT_TRUE(seen(newer));
    newer.setVisible(false);
    EXPECT_TRUE(seen(older));

    engine::Node& tutorial = stage.root().add(VeskDFingerAction({.isTutorial = true}));
    engine::Node& latest = stage.root().add(VeskDFingerAction());
    EXPECT_TRUE(seen(tutorial));
    EXPECT_FALSE(seen(latest));
    tutorial.remove();
    EXPECT_TRUE(seen(latest));
}
