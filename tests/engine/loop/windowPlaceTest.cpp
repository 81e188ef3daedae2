#include "engine/loop/windowPlace.h"

#include <gtest/gtest.h>

#include "engine/store/settings.h"

using engine::Value;

TEST(WindowPlace, IsWhereItWasLeftUnlessItsDisplayIsGone) {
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

    engine::setSetting("System:window~table", Value{{"x", 9000}, {"y", 30}, {"w", 400}, {"h", 600}});
    const auto centred = engine::leftWindowPlace();
    ASSERT_TRUE(centred);
    EXPECT_EQ(centred->area.x, int(SDL_WINDOWPOS_CENTERED));
    EXPECT_EQ(centred->area.h, 600);
    SDL_Quit();
}
