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

/// The bag as the guide shows it, without its texts.
TEST(Art, ScreenOfFrames) {
    Stage stage(1136);
    const auto put = [&](const char* frame, float x, float y, float w, float h) -> Sprite& {  // from the upper left
        auto sprite = create<Sprite>(frame);
        sprite->setAnchor({0, 1});
        sprite->setSize({w, h});
        sprite->setPosition({x, 1136 - y});
        return stage.root().add(sprite);
    };
    put("city_sky", 0, 0, 640, 1136);
    put("panel_blue", 12, 440, 616, 570);
    put("title_plate", 190, 416, 260, 52);
    put("btn_close", 18, 428, 46, 46);
    put("tab_well", 30, 478, 580, 42);
    put("tab_on", 467, 481, 140, 36);
    put("badge_red", 164, 472, 24, 24);
    const char* tiles[] = {"tile_green", "tile_blue", "tile_chosen", "tile_orange", "tile_blue", "tile_grey", "tile_purple", "tile_red", "tile_orange", "tile_green"};
    const char* goods[] = {"icon_food", "icon_wood", "icon_time", "icon_gift", "icon_shield", "icon_scroll", "icon_potion", "icon_crown", "icon_key", "icon_meat"};
    for (int i = 0; i < 10; ++i) {
        const float x = 504 - i % 5 * 117.f, y = 534 + i / 5 * 114.f;
        put(tiles[i], x, y, 102, 102);
        put(goods[i], x + 13, y + 10, 76, 76);
    }
    put("card", 30, 766, 580, 152);
    put("tile_purple", 512, 776, 84, 84);
    put("icon_time", 522, 784, 64, 64);
    put("inset", 44, 780, 112, 60);
    put("slider_bg", 152, 884, 402, 16);
    put("slider_bar", 353, 884, 201, 16);
    put("slider_thumb", 337, 876, 32, 32);
    put("btn_plus", 566, 876, 32, 32);
    put("btn_minus", 108, 876, 32, 32);
    put("amount", 42, 876, 58, 32);
    put("btn_green", 328, 934, 270, 62);
    put("btn_amber", 42, 934, 270, 62);
    put("footer", 0, 1020, 640, 116);
    put("input", 10, 1027, 620, 28);
    put("footer_chosen", 392, 1058, 112, 76);
    const char* nav[] = {"icon_map", "icon_bag", "icon_army", "icon_alliance", "icon_mail"};
    for (int i = 0; i < 5; ++i) put(nav[i], 576 - i * 128.f - 28, 1056, 56, 56);
    for (int i = 0; i < 4; ++i) put("plate", 412 - i * 132.f, 14, 124, 30);
    put("portrait", 544, 10, 86, 86);
    put("plate_name", 557, 84, 60, 22);
    stage.steps();
    EXPECT_TRUE(stage.screenshot("/tmp/bag.png"));
}

TEST(Art, NamesWithoutRules) {
    Stage stage(1386);
    float x = 12, top = 1374, row = 0;
    for (const char* name : {"btn_green_normal_01.png", "btn_yellow_small_01.png", "btn_alliance_help.png", "btn_red_small_02", "btn_blue_small_01_pressed",
                             "btn_blue_small_01_disabled", "btn_alliance_help_disabled", "btn_alliance_help_pressed", "icon_small_gold.png", "icon_ranking_1.png", "icon_chat_sys.png",
                             "icon_alliance_flag", "icon_mail_lock.png", "icon_activity_9001068.png", "icon_activity_9001069.png", "icon_activity_9001070.png", "icon_hourglass",
                             "frame_sheer_black_07", "frame_square_25_red", "frame_item_base_01", "frame_title", "frame_alliance_pank_05.png", "frame_chat_dialogue_02",
                             "frame_alliance_input", "frame_line_05", "frame_arrow", "bg_activity_9001438.png", "bg_activity_03.png", "bg_xwjq_01", "icon_star1_02.png",
                             "icon_lordskill_lock.png", "icon_czhl_x.png", "icon_yjzz_world_boss.png", "icon_jjys_03", "icon_equip_arrow_01", "icon_king_support", "icon_set_music_open",
                             "img_red_point", "icon_alliance_R4", "icon_building_askforhelp", "icon_main_build_05", "icon_ranking_lord_rose", "frame_round_16"}) {
        auto sprite = create<Sprite>(name);
        Size size = sprite->size();
        if (size.w > 200) size.w = 200;
        if (size.h > 120) size.h = 120;
        sprite->setSize(size);
        if (x + size.w > 630) x = 12, top -= row + 14, row = 0;
        sprite->setAnchor({0, 1});
        sprite->setPosition({x, top});
        stage.root().add(sprite);
        x += size.w + 14, row = std::max(row, size.h);
    }
    stage.steps();
    EXPECT_TRUE(stage.screenshot("/tmp/names.png"));
}

TEST(Art, City) {
    Stage stage(1386);
    const auto put = [&](const std::string& frame, float x, float y, float w = 0, float h = 0) {
        auto sprite = create<Sprite>(frame);
        sprite->setAnchor({0, 1});
        if (w > 0) sprite->setSize({w, h});
        sprite->setPosition({x, 1386 - y});
        stage.root().add(sprite);
        return sprite->size();
    };
    put("city_sky", 0, 0, 640, 420);
    put("city_sun", 60, 140);
    put("city_cloud", 380, 180);
    put("city_dune_far", 0, 330);
    put("city_dune_near", 0, 350);
    put("city_ground", 0, 400, 640, 986);
    put("city_castle", 150, 160);
    put("city_palm", 40, 380), put("city_camel", 520, 390, 50, 50), put("city_rocks", 560, 430);
    float x = 10, y = 480, row = 0;
    for (const std::string& name : namedFrames()) {
        const Size size = findDrawing(name).size;
        if (!name.starts_with("city_") || size.w > 200 || name == "city_cloud" || name == "city_sky" || name == "city_sun") continue;
        if (x + size.w * 0.62f > 635) x = 10, y += row + 4, row = 0;
        put(name, x, y, size.w * 0.62f, size.h * 0.62f);
        x += size.w * 0.62f + 4, row = std::max(row, size.h * 0.62f);
    }
    stage.steps();
    EXPECT_TRUE(stage.screenshot("/tmp/city.png"));
}
