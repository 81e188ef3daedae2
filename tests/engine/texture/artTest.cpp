#include "engine/texture/art.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/render/target.h"
#include "engine/store/files.h"
#include "engine/text/text.h"
#include "engine/texture/model.h"

using namespace engine;

namespace {
/// All named frames on as many pictures as they need, to be looked at: out/gallery-1.png and on.
class Gallery {
public:
    explicit Gallery(Stage& stage) : stage_(stage) {
        std::filesystem::create_directories(folder_);
        clear();
    }

    void add(const std::string& name) {
        constexpr float widest = 300, highest = 230, label = 16, gap = 10;
        auto sprite = create<Sprite>(name + ".png");  // "jztdfs.s1" ends in nothing else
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
        stage_.steps();
        EXPECT_TRUE(stage_.screenshot(folder_ + "/gallery-" + std::to_string(++page_) + ".png"));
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
    const std::string folder_ = std::filesystem::path(resourceFolder()).parent_path() / "out";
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
    EXPECT_EQ(gallery.blank(), (std::vector<std::string>{"bg_transparent", "btn_gfyh_an3", "btn_secondarybtn_long_02", "clear", "tab_off"}))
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
    EXPECT_EQ(findDrawing("light_build_star_04").tones.mid, findDrawing("icon_build_star_05").tones.mid) << "each has the colour beside it";
    EXPECT_NE(findDrawing("some_activity_1").symbol, findDrawing("some_activity_2").symbol) << "neighbours in a series look alike";
    EXPECT_EQ(findDrawing(stemOf("fbchest_01.png_pressed")).number, 1) << "a closed chest opens under the finger";
    EXPECT_TRUE(hasFrame("#btn_green.png"));
    EXPECT_FALSE(hasFrame("icon_of_nothing_known"));
    EXPECT_TRUE(findDrawing("icon_of_nothing_known").isBlank) << "nothing else stands in for it";
    EXPECT_EQ(frameSize("btn_green"), (Size{200, 72}));
    EXPECT_EQ(frameSize("icon_of_nothing_known"), (Size{80, 80}));
    EXPECT_EQ(frameSize("frame_of_nothing_known"), (Size{100, 100}));
}

TEST(Art, PicturesOfAnAnimationThatLookAlikeAreOneDrawing) {
    Stage stage;
    EXPECT_EQ(&findDrawing("dh_xwxuzhuang_01"), &findDrawing("dh_xwxuzhuang_02"));
    EXPECT_NE(&findDrawing("shibing1_07"), &findDrawing("shibing1_08")) << "soldiers walk";
}

/// The pixels of a frame that is shown alone, over nothing.
static std::vector<uint8_t> pixelsOf(Sprite& sprite, int width, int height) {
    Layer layer;
    layer.resize(width, height);
    drawTree(sprite, {layer.framebuffer(), {0, 0, width, height}, {0, 0, sprite.size().w, sprite.size().h}}, Vec4(0));
    return readPixels(layer.framebuffer(), {0, 0, width, height});
}

static int mostApart(const std::vector<uint8_t>& one, const std::vector<uint8_t>& other) {
    int most = one.size() == other.size() ? 0 : 256;
    for (size_t i = 0; i < one.size() && most < 256; ++i) most = std::max(most, std::abs(one[i] - other[i]));
    return most;
}

TEST(Art, ATallTowerStandsWhereItsFootIs) {
    Stage stage;
    auto tower = create<Sprite>("city_watchtower");
    const Size size = tower->size();
    ASSERT_GT(size.h, 1.5f * size.w);
    tower->setPosition({size.w / 2, size.h / 2});
    const int width = int(size.w), height = int(size.h);
    const std::vector<uint8_t> pixels = pixelsOf(*tower, width, height);  // from the top
    const auto row = [&](int y) {  // from the ground up: where its solid part begins and ends; shadows are not solid
        int from = width, to = 0;
        for (int x = 0; x < width; ++x)
            if (pixels[(size_t(height - 1 - y) * size_t(width) + size_t(x)) * 4 + 3] > 250) from = std::min(from, x), to = x + 1;
        return std::pair(from, to);
    };
    // Its pavement is round, twice as wide as deep from above: half of it lies before the foot.
    const Vec2 foot = frameFoot("city_watchtower") * Vec2(size.w, size.h);
    const auto [from, to] = row(int(foot.y));
    int lowest = 0;
    while (row(lowest).second == 0) ++lowest;
    EXPECT_NEAR(float(from + to) / 2, foot.x, 2);
    EXPECT_NEAR(foot.y - float(lowest), float(to - from) / 4, 3);
}

TEST(Art, AModelIsWholeWithinItsPicture) {
    Stage stage;
    constexpr float hair = 1, band = 5;  // they are measured in bands of that height
    const auto art = modelArt();
    std::set<std::string> cut;
    for (const std::string& name : namedFrames()) {
        const Drawing& drawing = findDrawing(name);
        for (const Part& part : drawing.recipe->parts) {
            if (part.kind != Part::Model) continue;
            const Model& model = *findModel(part.text);
            for (const Rect& seen : bandsOf(buildModel(
                     *art, model, {.own = drawing.tones, .stage = drawing.number, .dress = drawing.symbol, .frame = drawing.name}))) {
                const Vec2 from = model.foot + Vec2(seen.x, seen.y), to = from + Vec2(seen.w, seen.h);
                if (from.x < -hair || to.x > model.size.w + hair || from.y < -band || to.y > model.size.h + band) cut.insert(part.text);
            }
        }
    }
    EXPECT_EQ(cut, (std::set<std::string>{"allianceCobraHead", "allianceFalconHead", "allianceGuardianHead", "allianceLionHead",
                                          "allianceWolfHead", "bustArcher", "bustCavalry", "bustChariot", "bustInfantry", "huntCrossbow",
                                          "lordBust", "smithHearth"}))
        << "only portraits, and what stands at a picture's foot, go on beyond it by intention";
}

TEST(Art, CastlesAreToldApartByTheirShadowsAlone) {
    Stage stage;
    constexpr int width = 60;           // as one sees them on the map
    constexpr size_t leastApart = 140;  // pixels
    std::map<std::string, std::vector<bool>> shadows;
    for (const std::string& name : namedFrames()) {
        const Drawing& drawing = findDrawing(name);
        if (!name.starts_with("map_skin_") || drawing.symbol.find("palace=") == std::string::npos) continue;
        const Model& model = *findModel(drawing.recipe->parts.front().text);
        const float density = width / model.size.w;
        const Bitmap picture =
            paintModel(buildModel(*modelArt(), model, {.dress = drawing.symbol}), model.foot, width, int(model.size.h * density), density);
        for (size_t i = 3; i < picture.rgba.size(); i += 4) shadows[drawing.symbol].push_back(picture.rgba[i] > 200);
    }
    EXPECT_GT(shadows.size(), 30u);
    for (auto one = shadows.begin(); one != shadows.end(); ++one)
        for (auto other = std::next(one); other != shadows.end(); ++other) {
            size_t apart = 0;
            for (size_t i = 0; i < one->second.size(); ++i) apart += one->second[i] != other->second[i];
            EXPECT_GT(apart, leastApart) << one->first << " and " << other->first;
        }
}

TEST(Art, ALargeModelLosesOnlyItsAirAndIsTheSameWhenItComesBack) {
    Stage stage;
    const Drawing& drawing = findDrawing("house_2");
    const Model& model = *findModel(drawing.recipe->parts.front().text);
    auto sprite = create<Sprite>("house_2");
    const Size size = sprite->size();
    sprite->setPosition({size.w / 2, size.h / 2});
    const int width = int(std::lround(size.w * pixelsPerPoint())), height = int(std::lround(size.h * pixelsPerPoint()));
    const std::vector<uint8_t> painted =
        paintModel(
            buildModel(*modelArt(), model, {.own = drawing.tones, .stage = drawing.number, .dress = drawing.symbol, .frame = drawing.name}),
            model.foot, width, height, float(width) / model.size.w)
            .rgba;

    const std::vector<uint8_t> first = pixelsOf(*sprite, width, height);
    EXPECT_LE(mostApart(first, painted), 1);
    {
        const Picture picture = findPicture("house_2", size);
        EXPECT_LT(picture.texture->pixels().w * picture.texture->pixels().h, width * height * 0.9f);
        sprite->setRotation(180);  // then all of its box is drawn, the air too
        std::vector<uint8_t> turned = pixelsOf(*sprite, width, height);
        for (size_t from = 0, to = turned.size() - 4; from < to; from += 4, to -= 4)
            std::swap_ranges(&turned[from], &turned[from] + 4, &turned[to]);
        EXPECT_LE(mostApart(turned, painted), 3);
        sprite->setRotation(0);
    }
    const WeakRef<Texture> gone = findPicture("house_2", size).texture;
    stage.steps(700);
    forgetPictures();
    stage.steps(1);
    EXPECT_FALSE(gone.get());
    EXPECT_EQ(pixelsOf(*sprite, width, height), first);
}

TEST(Art, APortraitKeepsItsGroundAlsoWhenItsFigureWasPaintedAhead) {
    Stage stage;
    auto sprite = create<Sprite>("head_m_001");
    const Size size = sprite->size();
    sprite->setPosition({size.w / 2, size.h / 2});
    prepareFrame("head_m_001", size);
    stage.steps();
    ASSERT_TRUE(prepareFrame("head_m_001", size));
    const int width = int(std::lround(size.w * pixelsPerPoint())), height = int(std::lround(size.h * pixelsPerPoint()));
    const std::vector<uint8_t> pixels = pixelsOf(*sprite, width, height);
    const size_t besideHisNeck = (size_t(height / 2) * size_t(width) + size_t(width / 16)) * 4;
    EXPECT_EQ(pixels[besideHisNeck + 3], 255);
}
