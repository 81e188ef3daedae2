#include "engine/texture/art.h"

#include <gtest/gtest.h>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/render/target.h"
#include "engine/text/text.h"

using namespace engine;

namespace {
bool allBlack(const std::vector<uint8_t>& pixels) {
    for (size_t i = 0; i < pixels.size(); i += 4)
        if (pixels[i] || pixels[i + 1] || pixels[i + 2]) return false;
    return true;
}
std::vector<uint8_t> screenPixels() { return readPixels(frameTarget().framebuffer, {0, 0, int(windowPixels().w), int(windowPixels().h)}); }

/// All named frames on as many pictures as they need, to be looked at: gallery-1.png and on in the folder for temporary files.
class Gallery {
public:
    explicit Gallery(Stage& stage) : stage_(stage) { clear(); }
    void add(const std::string& name) {
        constexpr float widest = 300, highest = 230, label = 16, gap = 10;
        auto sprite = create<Sprite>(name);
        const Size natural = sprite->size();
        const Size size{std::min(natural.w, widest), std::min(natural.h, highest)};
        const float column = std::max(size.w, 76.f);
        if (x_ + column > 632) x_ = 12, top_ -= row_ + label + gap, row_ = 0;
        if (top_ - size.h - label < 8) save();
        sprite->setSize(size);
        sprite->setPosition({x_ + column / 2, top_ - size.h / 2});
        stage_.root().add(sprite);
        auto text = create<Text>();
        text->setStyle({.size = 10, .outline = 1});
        text->setText(name);
        text->setFit(Fit::Shrink, {column + 6, 12});
        text->setStyle({.size = 10, .align = Align::Centre, .outline = 1});
        text->setPosition({x_ + column / 2, top_ - size.h - 10});
        stage_.root().add(text);
        x_ += column + gap, row_ = std::max(row_, size.h);
    }
    void save() {
        stage_.steps();
        EXPECT_TRUE(stage_.screenshot(testing::TempDir() + "gallery-" + std::to_string(++page_) + ".png"));
        clear();
    }

private:
    void clear() {
        stage_.root().removeChildren();
        auto back = create<Shapes>();
        back->polygon({{0, 0}, {640, 0}, {640, 1386}, {0, 1386}}, Colour::hex(0x5d4a86));
        stage_.root().add(back);
        x_ = 12, top_ = 1372, row_ = 0;
    }
    Stage& stage_;
    float x_ = 0, top_ = 0, row_ = 0;
    int page_ = 0;
};
}  // namespace

TEST(Art, EveryNamedFrameShowsSomething) {
    Stage stage;
    forgetLog();
    for (const std::string& name : namedFrames()) {
        stage.root().removeChildren();
        auto& sprite = stage.root().add(create<Sprite>(name));
        sprite.setPosition({320, 480});
        drawFrame();
        EXPECT_EQ(allBlack(screenPixels()), name == "clear" || name == "bg_transparent" || name == "tab_off") << name;
    }
    EXPECT_TRUE(recentLog().empty()) << recentLog().front();
}

TEST(Art, NamesSpeakForThemselves) {
    Stage stage;
    struct Case {
        const char *name, *like;  // a named frame that looks the same
    };
    for (const Case& c : std::initializer_list<Case>{{"#btn_green_normal_01.png", "btn_green"}, {"ui/btn_yellow_small_01.png", "btn_amber"}, {"btn_red_pressed", "btn_red_pressed"},
                                                     {"icon_small_food.png", "icon_food"}, {"frame_arrow_02.png", "arrow_right"}, {"bg_transparent.png", "clear"}}) {
        const Drawing &drawing = findDrawing(stemOf(c.name)), &like = findDrawing(c.like);
        EXPECT_EQ(drawing.recipe, like.recipe) << c.name;
        if (drawing.recipe == findRecipe("icon")) EXPECT_EQ(drawing.symbol, like.symbol) << c.name;
        else EXPECT_EQ(drawing.tones.mid, like.tones.mid) << c.name;
    }
    EXPECT_TRUE(hasFrame("#btn_green.png"));
    EXPECT_FALSE(hasFrame("icon_of_nothing_known"));
    EXPECT_EQ(frameSize("btn_green"), (Size{200, 72}));
    EXPECT_EQ(frameSize("icon_of_nothing_known"), (Size{80, 80}));
}

TEST(Art, Gallery) {
    Stage stage(1386, "en");
    Gallery gallery(stage);
    for (const std::string& name : namedFrames()) gallery.add(name);
    gallery.save();
}
