#include "engine/texture/art.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/render/canvas.h"
#include "engine/render/render.h"

using namespace engine;

/// Every named frame on one picture, to be looked at.
TEST(Art, Gallery) {
    Stage stage(1386);
    auto back = create<Shapes>();
    back->polygon({{0, 0}, {640, 0}, {640, 1386}, {0, 1386}}, Colour::hex(0x8a4a7c));
    stage.root().add(back);
    float x = 12, top = 1374, row = 0;
    for (const std::string& name : namedFrames()) {
        auto sprite = create<Sprite>(name);
        Size size = sprite->size();
        if (size.w > 300) size.w = 200;
        if (size.h > 160) size.h = 160;
        sprite->setSize(size);
        if (x + size.w > 630) x = 12, top -= row + 14, row = 0;
        sprite->setAnchor({0, 1});
        sprite->setPosition({x, top});
        stage.root().add(sprite);
        x += size.w + 14, row = std::max(row, size.h);
    }
    stage.steps();
    EXPECT_TRUE(stage.screenshot("/tmp/gallery.png"));
}
