#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "engine/render/stalePixels.h"

/// Pixels drawn anew in the next frames, which must all show what the scene would if it were drawn afresh.
static int pixelsDrawnIn(TestClient& client, int frames) {
    int pixels = 0;
    for (int i = 0; i < frames; ++i) {
        client.frames(7);
        engine::drawFrame();
        pixels += engine::lastFrame().pixels;
        EXPECT_EQ(stalePixels(), 0) << client.panels() << ", frame " << i;
    }
    return pixels;
}

TEST(Rest, TheCityDrawsOnlyWhatLivesInItAndNothingUnderAnOpaqueScreen) {
    TestClient client;
    engine::drawFrame();
    client.wait(2);
    pixelsDrawnIn(client, 2);
    const int living = pixelsDrawnIn(client, 2), screen = engine::frameTarget().area.area();
    EXPECT_GT(living, 0);
    EXPECT_LT(living, screen);

    client.open("lordView");
    pixelsDrawnIn(client, 2);
    client.wait(2);
    for (int i = 0; i < 30; ++i) client.frames(1), engine::drawFrame();  // scaled pictures become sharp, one in a frame
    EXPECT_EQ(pixelsDrawnIn(client, 2), 0);

    client.command("back");
    pixelsDrawnIn(client, 3);
}
