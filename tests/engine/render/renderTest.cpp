#include "engine/render/render.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/render/canvas.h"

using namespace engine;

TEST(Render, AThousandSpritesOfOneSheetAreOneCall) {
    Stage stage;
    for (int i = 0; i < 1000; ++i) {
        auto sprite = create<Sprite>(i % 2 ? "btn_green" : "btn_red");
        sprite->setPosition({float(i * 37 % 640), float(i * 91 % 960)});
        sprite->setRotation(float(i));
        stage.root().add(sprite);
    }
    stage.steps();
    EXPECT_TRUE(stage.screenshot("/tmp/art.png"));
    EXPECT_EQ(drawCalls(), 1);
}
