#include "engine/mesh/mesh.h"

#include <gtest/gtest.h>

#include "engine/dev/log.h"
#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/mesh/turningPage.h"
#include "engine/render/render.h"
#include "engine/render/target.h"
#include "engine/store/files.h"
#include "engine/store/table.h"
#include "engine/texture/sampling.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
struct Shot {
    std::vector<uint8_t> pixels;
    Shot() {
        drawFrame();  // asks for patterns, which are painted in the background
        for (int i = 0; i < 3; ++i) step();
        drawFrame();
        pixels = readPixels(frameTarget().framebuffer, {0, 0, int(windowPixels().w), int(windowPixels().h)});
    }
    std::array<int, 3> at(float x, float y) const {
        const uint8_t* pixel =
            &pixels[(size_t(windowPixels().h - 1 - int(y * pixelsPerPoint())) * size_t(windowPixels().w) + size_t(x * pixelsPerPoint())) *
                    4];
        return {pixel[0], pixel[1], pixel[2]};
    }
    /// Mean light of a box, 0 to 765.
    float light(Rect box) const {
        float sum = 0;
        for (int i = 0; i < 400; ++i) {
            const auto colour = at(box.x + box.w * float(i % 20) / 20, box.y + box.h * float(i / 20) / 20);
            sum += float(colour[0] + colour[1] + colour[2]);
        }
        return sum / 400;
    }
};

Ref<MeshNode> hold(Ref<MeshNode> node, Vec2 at, float scale, float t) {
    node->setPosition(at);
    node->setScale(scale);
    node->set("time", Vec4(t / 10, t, 2 * t, 4 * t));
    return node;
}

/// A square of 100 points.
Mesh square() { return {.vertices = {{0, 0}, {100, 0}, {0, 100}, {100, 100}}, .uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}}; }
}  // namespace

TEST(Meshes, TheRingBurnsAlongItsBeltAndNowhereElse) {
    const auto ring = [](float t) {
        Stage stage;
        for (const std::string half : {"2", "1"}) {
            auto node =
                MeshNode::load("SM_Ring_sstshd_00" + half + "_meshData", "shishitongshuai", "SM_Ring_sstshd_00" + half + "_shaderCfg");
            node->setBlend(Blend::Additive);
            stage.root().add(hold(node, {320, 480}, 0.16f, t));
        }
        return Shot();
    };
    const Shot start = ring(0), again = ring(0), later = ring(1.2f);
    EXPECT_TRUE(start.pixels == again.pixels);
    EXPECT_TRUE(start.pixels != later.pixels);
    for (const Shot* shot : {&start, &later}) {
        EXPECT_GT(shot->light({230, 425, 180, 30}), 30) << "the near side";
        EXPECT_LT(shot->light({260, 520, 120, 40}), 12) << "inside";
        EXPECT_LT(shot->light({0, 0, 640, 380}), 1) << "below";
        for (float x = 150; x < 490; x += 10) {
            const auto [red, green, blue] = shot->at(x, 440);
            EXPECT_TRUE(red >= green && green >= blue) << "fire is never blue or green";
        }
    }
}

TEST(Meshes, TheWaterfallIsWaterThatMoves) {
    const auto fall = [](float t) {
        Stage stage;
        stage.root().add(hold(MeshNode::load("waterFallMeshData", "waterfall", "waterFallShaderCfg"), {430, 480}, 1, t));
        return Shot();
    };
    const Shot shot = fall(3);
    EXPECT_GT(shot.light({290, 400, 60, 150}), 200);
    EXPECT_EQ(shot.light({0, 0, 200, 960}), 0);
    const auto [red, green, blue] = shot.at(320, 520);
    EXPECT_TRUE(red <= green && green <= blue);
    EXPECT_TRUE(shot.pixels != fall(3.1f).pixels);
}

TEST(Meshes, AFailingProgramIsLoggedAndItsNodeDrawnPlainly) {
    Stage stage;
    forgetLog();
    auto node = create<MeshNode>();
    node->setMesh(square());
    EXPECT_FALSE(node->setProgram({.fragment = "void main() { gl_FragColor = nonsense; }"}));
    ASSERT_FALSE(recentLog().empty());
    EXPECT_NE(recentLog().back().find("nonsense"), std::string::npos) << recentLog().back();
    node->setColour({255, 0, 0});
    stage.root().add(node);
    EXPECT_EQ(Shot().at(50, 50), (std::array<int, 3>{255, 0, 0}));
    EXPECT_TRUE(node->setProgram({.fragment = "uniform float red; void main() { gl_FragColor = vec4(red, 1., 0., 1.); }"}));
    node->set("red", 0.f);
    node->set("no such value", 1.f);
    EXPECT_EQ(Shot().at(50, 50), (std::array<int, 3>{0, 255, 0}));
}

TEST(Meshes, AChangedProgramIsReadAnew) {
    Stage stage;
    setPlayerFolder(testing::TempDir());
    const auto drawnIn = [&](const std::string& colour) {
        writeFile("shaders/changing.frag", "void main() { gl_FragColor = vec4(" + colour + ", 1.); }");
        reloadTables();
        auto node = create<MeshNode>();
        node->setMesh(square());
        EXPECT_TRUE(node->setProgram({.fragment = "changing"}));
        stage.root().add(node);
        return Shot().at(50, 50);
    };
    EXPECT_EQ(drawnIn("1., 0., 0."), (std::array<int, 3>{255, 0, 0}));
    EXPECT_EQ(drawnIn("0., 1., 0."), (std::array<int, 3>{0, 255, 0}));
}

TEST(Meshes, FaultyListsAreMended) {
    Stage stage;
    auto node = create<MeshNode>();
    Mesh mesh = square();
    mesh.uv.pop_back();
    mesh.triangles = {0, 1, 2, 1, 2, 9, 1};
    node->setMesh(mesh);
    stage.root().add(node);
    const Shot shot;
    EXPECT_EQ(shot.at(20, 20)[0], 255);
    EXPECT_EQ(shot.at(80, 80)[0], 0) << "the triangle with a corner that isn't there";
}

TEST(Effects, StayInsideTheClipsAroundThemAndEnd) {
    Stage stage;
    auto clip = create<ClipNode>();
    auto shape = create<Shapes>();
    shape->circle({100, 100}, 40, {});
    clip->setShape(shape);
    auto& sprite = clip->add(create<Sprite>("square"));
    sprite.setSize({200, 200});
    sprite.setPosition({100, 100});
    sprite.setColour({255, 0, 0});
    stage.root().add(clip);
    setEffect(sprite, "hue", {{"mat3_1", Vec3(0, 1, 0)}, {"mat3_2", Vec3(0, 0, 1)}, {"mat3_3", Vec3(1, 0, 0)}});
    const Shot turned;
    EXPECT_EQ(turned.at(100, 100), (std::array<int, 3>{0, 0, 255}));
    EXPECT_EQ(turned.at(30, 30), (std::array<int, 3>{0, 0, 0}));
    setEffect(sprite, "");
    EXPECT_EQ(Shot().at(100, 100), (std::array<int, 3>{255, 0, 0}));
}

TEST(Effects, APictureBurnsAwayByItselfUntilItGetsAPattern) {
    Stage stage;
    auto& sprite = stage.root().add(create<Sprite>("square"));
    sprite.setSize({200, 200});
    sprite.setPosition({100, 100});
    setEffect(sprite, "dissolve", {{"_Amount", 0.8f}});
    EXPECT_GT(Shot().light({50, 50, 100, 100}), 700) << "a white one stays to the end";
    setEffectValue(sprite, "_DissolveSrc", std::string("clouds"));
    setEffectValue(sprite, "_HasPattern", 1.f);
    EXPECT_LT(Shot().light({50, 50, 100, 100}), 600);
}

TEST(Effects, FiltersAreSetOnSquaresOfAPowerOfTwoOrByForce) {
    Stage stage;
    constexpr int nearest = 0x2600;
    const auto filterOf = [](Size pixels, bool force) {
        const auto texture = create<Texture>(pixels);
        const uint32_t before = texture->revision();
        setSampling(*texture, {.texParam = {nearest, nearest, 0x2901, 0x2901}, .texForce = force});
        return texture->revision() != before;
    };
    EXPECT_TRUE(filterOf({256, 256}, false));
    EXPECT_FALSE(filterOf({256, 128}, false));
    EXPECT_TRUE(filterOf({256, 128}, true));
}

TEST(Effects, EveryProgramCanBeUsed) {
    Stage stage;
    for (const std::string& file : resourceFiles("shaders", ".frag")) {
        const std::string stem = file.substr(file.rfind('/') + 1, file.rfind('.') - file.rfind('/') - 1);
        EXPECT_TRUE(create<MeshNode>()->setProgram({.vertex = stem, .fragment = stem})) << stem;
    }
}

TEST(TurningPage, ShowsOneSideAndThenTheOtherOfOneSheet) {
    Stage stage;
    const auto addPage = [&](TurningPage::Side side, Colour colour) {
        TurningPage& page = stage.root().add(create<TurningPage>());
        auto& sheet = page.content().add(create<Panel>());
        sheet.setSize({200, 300});
        sheet.setBackground(colour, 255);
        page.setPosition({320, 300});
        page.setGrid({0, 0, 200, 300}, 10, 10);
        page.setSide(side);
        return &page;
    };
    TurningPage* pages[] = {addPage(TurningPage::Side::Front, {255, 0, 0}), addPage(TurningPage::Side::Back, {0, 0, 255})};
    const auto turn = [&](float progress) {
        for (TurningPage* page : pages) page->setProgress(progress);
        return Shot();
    };
    using Rgb = std::array<int, 3>;
    const Shot flat = turn(0);
    EXPECT_EQ(flat.at(500, 450), (Rgb{255, 0, 0}));
    EXPECT_EQ(flat.at(140, 450), (Rgb{0, 0, 0}));
    const Shot bent = turn(0.5f);
    EXPECT_NE(bent.at(500, 450), (Rgb{255, 0, 0}));
    const Shot turned = turn(1);
    EXPECT_EQ(turned.at(500, 450), (Rgb{0, 0, 0}));
    EXPECT_EQ(turned.at(140, 450), (Rgb{0, 0, 255}));
}
