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
/// All named frames on as many pictures as they need, to be looked at: gallery-1.png and on in the folder for temporary files.
class Gallery {
public:
    explicit Gallery(Stage& stage) : stage_(stage) { clear(); }

    void add(const std::string& name) {
        constexpr float widest = 300, highest = 230, label = 16, gap = 10;
        auto sprite = create<Sprite>(name);
        const Size size{std::min(sprite->size().w, widest), std::min(sprite->size().h, highest)};
        const float column = std::max(size.w, 76.f);
        if (x_ + column > 632) x_ = 12, top_ -= row_ + label + gap, row_ = 0;
        if (top_ - size.h - label < 8) save();
        sprite->setSize(size);
        sprite->setPosition({x_ + column / 2, top_ - size.h / 2});
        stage_.root().add(sprite);
        shown_.emplace_back(name, sprite->box());
        auto text = create<Text>();
        text->setStyle({.size = 10, .align = Align::Centre, .outline = 1});
        text->setText(name);
        text->setFit(Fit::Shrink, {column + 6, 12});
        text->setPosition({x_ + column / 2, top_ - size.h - 10});
        stage_.root().add(text);
        x_ += column + gap, row_ = std::max(row_, size.h);
    }

    void save() {
        drawFrame();  // large ones are painted in the background from here on
        finishBackground();
        stage_.steps();
        EXPECT_TRUE(stage_.screenshot(testing::TempDir() + "gallery-" + std::to_string(++page_) + ".png"));
        for (const auto& [name, box] : shown_)
            if (isBlank(box)) blank_.push_back(name);
        clear();
    }
    const std::vector<std::string>& blank() const { return blank_; }

private:
    static constexpr Colour behind = Colour::hex(0x5d4a86);
    static bool isBlank(Rect box) {
        const auto pixels = readPixels(frameTarget().framebuffer, frameTarget().pixels(box));
        for (size_t i = 0; i < pixels.size(); i += 4)
            if (Colour{pixels[i], pixels[i + 1], pixels[i + 2]} != behind) return false;
        return true;
    }
    void clear() {
        stage_.root().removeChildren();
        auto back = create<Shapes>();
        back->polygon({{0, 0}, {640, 0}, {640, 1386}, {0, 1386}}, behind);
        stage_.root().add(back);
        shown_.clear();
        x_ = 12, top_ = 1372, row_ = 0;
    }
    Stage& stage_;
    std::vector<std::pair<std::string, Rect>> shown_;
    std::vector<std::string> blank_;
    float x_ = 0, top_ = 0, row_ = 0;
    int page_ = 0;
};
}  // namespace

TEST(Art, EveryNamedFrameShowsSomething) {
    Stage stage(1386, "en");
    forgetLog();
    Gallery gallery(stage);
    for (const std::string& name : namedFrames()) gallery.add(name);
    gallery.save();
    EXPECT_EQ(gallery.blank(), (std::vector<std::string>{"bg_transparent", "btn_gfyh_an3", "clear", "tab_off"}))
        << "only these are clear by intention";
    EXPECT_TRUE(recentLog().empty()) << recentLog().front();
}

TEST(Art, NamesSpeakForThemselves) {
    Stage stage;
    struct Case {
        const char *name, *like;  // a named frame that looks the same
    };
    for (const Case& c : std::initializer_list<Case>{{"#btn_green_normal_01.png", "btn_green"},
                                                     {"ui/btn_yellow_small_01.png", "btn_amber"},
                                                     {"btn_red_small_02_pressed", "btn_red_pressed"},
                                                     {"icon_small_food.png", "icon_food"},
                                                     {"frame_arrow_02.png", "arrow_right"},
                                                     {"shibing1_07", "shibing1_03"}}) {
        const Drawing &drawing = findDrawing(stemOf(c.name)), &like = findDrawing(c.like);
        EXPECT_EQ(drawing.recipe, like.recipe) << c.name;
        if (drawing.recipe == findRecipe("icon")) EXPECT_EQ(drawing.symbol, like.symbol) << c.name;
        else EXPECT_EQ(drawing.tones.mid, like.tones.mid) << c.name;
    }
    EXPECT_NE(findDrawing("some_activity_1").symbol, findDrawing("some_activity_2").symbol) << "neighbours in a series look alike";
    EXPECT_TRUE(hasFrame("#btn_green.png"));
    EXPECT_FALSE(hasFrame("icon_of_nothing_known"));
    EXPECT_EQ(frameSize("btn_green"), (Size{200, 72}));
    EXPECT_EQ(frameSize("icon_of_nothing_known"), (Size{80, 80}));
    EXPECT_EQ(frameSize("frame_of_nothing_known"), (Size{100, 100}));
}
