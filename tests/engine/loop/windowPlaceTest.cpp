#include "engine/loop/windowPlace.h"

#include <gtest/gtest.h>

#include "engine/store/settings.h"

using engine::Value;

TEST(WindowPlace, IsWhereItWasLeftAndWhollyOnADisplay) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    ASSERT_EQ(SDL_Init(SDL_INIT_VIDEO), 0) << SDL_GetError();
    EXPECT_FALSE(engine::leftWindowPlace());
    const SDL_Rect left{120, 30, 400, 600};
    SDL_Window* window = SDL_CreateWindow("", left.x, left.y, left.w, left.h, SDL_WINDOW_RESIZABLE);
    engine::keepWindowPlace(window);
    SDL_DestroyWindow(window);
    const auto place = engine::leftWindowPlace();
    ASSERT_TRUE(place);
    EXPECT_TRUE(SDL_RectEquals(&place->area, &left));

    SDL_Rect display;
    ASSERT_EQ(SDL_GetDisplayUsableBounds(0, &display), 0);
    for (const auto& [x, y, h] : {std::tuple(9000, 30, 600), {120, 400, 600}, {120, 100, 5000}}) {  // of a display that was larger
        engine::setSetting("System:window~table", Value{{"x", x}, {"y", y}, {"w", 400}, {"h", h}, {"above", 20}});
        const auto moved = engine::leftWindowPlace();
        ASSERT_TRUE(moved);
        const SDL_Rect framed{moved->area.x, moved->area.y, moved->area.w, moved->area.h + 20};
        SDL_Rect seen;
        EXPECT_TRUE(SDL_IntersectRect(&framed, &display, &seen) && SDL_RectEquals(&framed, &seen)) << x << ", " << y << ", " << h;
    }

    engine::setSetting("System:window~table", Value{{"x", 0}, {"y", 0}, {"w", 1280}, {"h", 1920}});
    const SDL_Rect smaller = engine::leftWindowPlace()->area;
    EXPECT_EQ(smaller.h, display.h);
    EXPECT_NEAR(smaller.w, display.h * 2 / 3, 1) << "it keeps its shape";
    window = SDL_CreateWindow("", smaller.x, smaller.y, smaller.w, smaller.h, SDL_WINDOW_RESIZABLE);
    const auto kept = [] { return engine::getSetting<Value>("System:window~table")->value("h", 0); };
    engine::keepWindowPlace(window);
    EXPECT_EQ(kept(), 1920) << "where there is room it is as large as he made it";
    SDL_SetWindowSize(window, 400, 600);
    engine::keepWindowPlace(window);
    EXPECT_EQ(kept(), 600);
    SDL_DestroyWindow(window);
    SDL_Quit();
}
