#include "engine/texture/pictures.h"

#include <gmock/gmock.h>
#include <jpeglib.h>
#include <png.h>

#include <filesystem>
#include <fstream>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"
#include "engine/store/files.h"
#include "engine/store/keptWork.h"
#include "engine/text/text.h"
#include "engine/texture/ahead.h"
#include "engine/texture/atlas.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
/// 30 x 10: a third red, a third half-clear green, a third blue.
std::string stripes() {
    std::vector<uint8_t> pixels;
    for (int i = 0; i < 300; ++i) {
        const int third = i % 30 / 10;
        pixels.insert(pixels.end(), {uint8_t(third == 0 ? 255 : 0), uint8_t(third == 1 ? 255 : 0), uint8_t(third == 2 ? 255 : 0),
                                     uint8_t(third == 1 ? 128 : 255)});
    }
    png_image image{.version = PNG_IMAGE_VERSION, .width = 30, .height = 10, .format = PNG_FORMAT_RGBA};
    png_alloc_size_t size = 0;
    png_image_write_to_memory(&image, nullptr, &size, 0, pixels.data(), 0, nullptr);
    std::string bytes(size, 0);
    png_image_write_to_memory(&image, bytes.data(), &size, 0, pixels.data(), 0, nullptr);
    return bytes;
}

/// 16 x 8.
std::string orangePhoto() {
    jpeg_compress_struct image{};
    jpeg_error_mgr errors{};
    image.err = jpeg_std_error(&errors);
    jpeg_create_compress(&image);
    uint8_t* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&image, &bytes, &size);
    image.image_width = 16, image.image_height = 8, image.input_components = 3, image.in_color_space = JCS_RGB;
    jpeg_set_defaults(&image);
    jpeg_start_compress(&image, TRUE);
    std::vector<uint8_t> row;
    for (int x = 0; x < 16; ++x) row.insert(row.end(), {240, 130, 40});
    for (uint8_t* line = row.data(); image.next_scanline < 8;) jpeg_write_scanlines(&image, &line, 1);
    jpeg_finish_compress(&image);
    jpeg_destroy_compress(&image);
    const std::string photo(reinterpret_cast<char*>(bytes), size);
    std::free(bytes);
    return photo;
}
}  // namespace

TEST(Pictures, AreCheckedAndCutToTheirMiddle) {
    std::string why;
    const auto whole = decodePicture(stripes(), 0, why);
    ASSERT_TRUE(whole) << why;
    EXPECT_EQ(whole->width, 30);
    EXPECT_EQ(whole->rgba[15 * 4 + 1], 128) << "premultiplied";
    const auto middle = decodePicture(stripes(), 10, why);
    ASSERT_TRUE(middle);
    EXPECT_EQ(middle->width, 10);
    const uint8_t* edge = &middle->rgba[(5 * 10 + 1) * 4];
    EXPECT_EQ(edge[0], 0);
    EXPECT_EQ(edge[1], 128);
    EXPECT_LT(middle->rgba[1], 64) << "a round corner";
    EXPECT_FALSE(decodePicture("no picture", 0, why));
    EXPECT_FALSE(decodePicture(stripes().substr(0, 60), 0, why)) << "cut off";
}

TEST(Pictures, PhotosAreReadToo) {
    const std::string photo = orangePhoto();
    std::string why;
    const auto whole = decodePicture(photo, 0, why);
    ASSERT_TRUE(whole) << why;
    EXPECT_EQ(whole->width, 16);
    EXPECT_NEAR(whole->rgba[0], 240, 4);
    EXPECT_NEAR(whole->rgba[2], 40, 4);
    EXPECT_EQ(whole->rgba[3], 255);
    EXPECT_EQ(decodePicture(photo, 10, why)->width, 10) << "cut, not shrunk";
    EXPECT_EQ(decodePicture(photo, 64, why)->width, 16);
    EXPECT_FALSE(decodePicture(photo.substr(0, photo.size() / 2), 0, why)) << "cut off";
    EXPECT_FALSE(decodePicture(photo.substr(0, photo.size() - 12), 0, why)) << "cut off near its end";
}

TEST(Pictures, AreKnownUnderTheirPathOnceLoaded) {
    Stage stage;
    setPlayerFolder(testing::TempDir() + "pictures");
    ASSERT_TRUE(writeFile("avatars/7.png", stripes()));
    std::vector<bool> done;
    const auto note = [&](bool good) { done.push_back(good); };
    EXPECT_FALSE(hasFrame("avatars/7.png"));
    loadPicture("avatars/7.png", 1, note);
    loadPicture("avatars/missing.png", 2, note);
    EXPECT_TRUE(done.empty()) << "never inside the call that asked";
    stage.steps(2);
    EXPECT_THAT(done, testing::UnorderedElementsAre(true, false));
    EXPECT_TRUE(hasFrame("avatars/7.png"));
    EXPECT_EQ(frameSize("avatars/7.png"), (Size{30, 10}));
}

TEST(Pictures, AFrameNarrowerThanItsEndsShowsHalfOfEither) {
    Stage stage;
    setPlayerFolder(testing::TempDir() + "pictures");
    ASSERT_TRUE(writeFile("avatars/7.png", stripes()));
    loadPicture("avatars/7.png", 1, [](bool) {});
    stage.steps(2);
    auto& frame = stage.root().add(create<Image>());
    frame.setFrame("avatars/7.png");
    frame.setNineSlice({10, 0, 10, 10});
    frame.setPosition({320, 480});
    const auto at = [](float x) {  // from its middle
        const auto pixel = readPixels(frameTarget().framebuffer, frameTarget().pixels({320 + x, 480, 1, 1}));
        return pixel[0] > 200 ? "red" : pixel[2] > 200 ? "blue" : "green";
    };
    for (const float width : {100.f, 12.f}) {
        frame.setSize({width, 10});
        drawFrame();
        EXPECT_EQ(std::string(at(-width / 2 + 3)) + at(width / 2 - 4), "redblue") << width;
        EXPECT_EQ(std::string(at(-2)) + at(1), width < 20 ? "redblue" : "greengreen") << width;
    }
}

TEST(Pictures, SheetsAnswerOnceAlsoWhenTheirArtIsDrawn) {
    Stage stage;
    int ready = 0;
    const auto lease = loadSheets({"alliance", "chat"}, 1, [&] { ++ready; });
    EXPECT_EQ(ready, 0);
    stage.steps(3);
    EXPECT_EQ(ready, 1);
    EXPECT_TRUE(lease);
}

TEST(Pictures, AScreenDoesNotWaitForItsFigures) {
    Stage stage;
    const Size size{317, 301};  // which no other test asks for
    const FiguresFollow follow;
    EXPECT_FALSE(findPicture("house_3", size).texture);
    EXPECT_TRUE(findPicture("btn_green").texture) << "all else is there at once";
    stage.steps();
    EXPECT_TRUE(findPicture("house_3", size).texture);
}

TEST(Pictures, LongPlayStaysWithinItsMemory) {
    Stage stage;
    size_t early = 0;
    for (int screen = 0; screen < 24; ++screen) {
        stage.root().removeChildren();
        for (int i = 0; i < 12; ++i) {
            auto sprite = create<Sprite>("tile_" + std::string(i % 2 ? "blue" : "green"));
            sprite->setSize({150 + float(screen) * 2, 150 + float(i)});
            sprite->setPosition({320, 480});
            stage.root().add(sprite);
        }
        drawFrame();
        stage.steps(700);
        if (screen == 10) early = atlasBytes();
    }
    EXPECT_LE(atlasBytes(), early) << "nothing that left the screen was given back";
}

TEST(Pictures, LettersThatNoTextShowsAnyMoreGiveTheirPlaceBack) {
    Stage stage;
    size_t early = 0;
    for (int size = 10; size < 70; ++size) {
        stage.root().removeChildren();
        for (int line = 0; line < 5; ++line) {
            auto text = create<Text>();
            text->setStyle({.size = float(size) + float(line) / 5, .outline = 2});
            text->setText("The quick brown fox jumps over the lazy dog 0123456789");
            text->setPosition({320, 480});
            stage.root().add(text);
        }
        drawFrame();
        stage.steps(2);
        if (size == 40) early = atlasBytes();
    }
    EXPECT_LE(atlasBytes(), 2 * early);
}

TEST(Pictures, LettersKeepNoPagesWhenTheFramesBetweenThemHaveGone) {
    Stage stage;
    const auto line = [&](float size) {
        auto text = create<Text>();
        text->setStyle({.size = size});
        text->setText("The quick brown fox jumps over the lazy dog 0123456789");
        text->setPosition({320, 480});
        stage.root().add(text);
        return text;
    };
    for (int page = 0; page < 6; ++page) {
        for (int i = 0; i < 25; ++i) {
            auto sprite = create<Sprite>("tile_blue");
            sprite->setSize({120 + float(page), 110 + float(i)});
            sprite->setPosition({320, 480});
            stage.root().add(sprite);
        }
        line(20 + float(page));
        drawFrame();
        stage.steps(2);
    }
    const size_t crowded = atlasBytes();
    stage.root().removeChildren();
    const auto kept = line(24);
    stage.steps(700);
    drawFrame();
    forgetPictures();
    tidyPictures();
    drawFrame();
    EXPECT_LE(atlasBytes(), 8u << 20);
    EXPECT_GT(crowded, 12u << 20);
}

TEST(Pictures, AFewThatStandInManyTexturesMoveTogetherAndLookTheSame) {
    Stage stage;
    const auto picture = [] {
        drawFrame();
        return readPixels(frameTarget().framebuffer, frameTarget().area);
    };
    const auto show = [&](float size, Vec2 at) {
        auto sprite = create<Sprite>("tile_blue");
        sprite->setSize({150, size});
        sprite->setPosition(at);
        stage.root().add(sprite);
        return sprite;
    };
    std::vector<Ref<Sprite>> passing;
    for (int i = 0; i < 90; ++i) {
        const bool stays = i % 15 == 0;
        const auto sprite = show(70 + float(i), stays ? Vec2{120 + 40 * float(i % 4), 100 + float(i) * 8} : Vec2{320, 480});
        if (!stays) passing.push_back(sprite);
        drawFrame();
    }
    const size_t crowded = atlasBytes();
    for (const auto& sprite : passing) sprite->remove();
    const auto before = picture();
    for (int second = 0; second < 12; ++second) stage.steps(60), drawFrame();
    forgetPictures();
    tidyPictures();
    EXPECT_EQ(picture(), before);
    EXPECT_LE(atlasBytes(), 4u << 20);
    EXPECT_GE(crowded, 12u << 20);
}

TEST(Pictures, WhatNobodyShowsAnyMoreIsNotKept) {
    namespace fs = std::filesystem;
    const fs::path folder = testing::TempDir() + "kept";
    fs::create_directories(folder);
    const auto keep = [&](const char* name, int daysAgo, size_t megabytes) {
        std::ofstream(folder / name) << "pixels";
        fs::resize_file(folder / name, megabytes << 20);
        fs::last_write_time(folder / name, fs::file_time_type::clock::now() - std::chrono::days(daysAgo));
    };
    const char *const today = "00000000000000a1", *const yesterday = "00000000000000a2";
    keep(today, 0, 60), keep(yesterday, 1, 30), keep("00000000000000a3", 7, 30), keep("00000000000000a4", 365, 0);
    keep("holiday.jpg", 365, 0);  // the player's own
    fs::create_symlink("holiday.jpg", folder / "00000000000000a5");
    dropOutdatedWork(folder);
    std::set<std::string> left;
    for (const auto& entry : fs::directory_iterator(folder)) left.insert(entry.path().filename());
    EXPECT_EQ(left, (std::set<std::string>{today, yesterday, "holiday.jpg", "00000000000000a5"}));
}
