#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/guideDef.h"
#include "base/settings.h"
#include "engine/input/touch.h"
#include "screens/guide/gameGuideView.h"
#include "screens/warGems/wargemCompositeView.h"
#include "screens/warGems/wargemView.h"
#include "state/guide/guideCtrl.h"

TEST(WarGemGuide, TellsOnceWhatNewStarsOfTheMiracleUnlocked) {
    struct Case {
        int64_t told;  // at so many stars
        int stars;
        bool tells;
        int64_t toldAfter;
    };
    TestClient client;
    client.command("cheat tutorials");
    for (const auto& [told, stars, tells, toldAfter] :
         {Case{0, 40, true, 40}, {40, 54, false, 40}, {40, 55, true, 55}, {70, 80, false, 70}}) {
        client.command("cheat city 130 " + std::to_string(stars));
        client.frames(3);
        VeskDConfigSet(Config::warGemView_starLv, told);
        const auto view = engine::create<wargemView>();
        view->show();
        client.frames(3);
        EXPECT_EQ(gameGuideView::running() != nullptr, tells) << stars;
        EXPECT_EQ(VeskDConfigGet(Config::warGemView_starLv), toldAfter) << stars;
        client.wait(0.6f);
        if (tells) client.command("tap 320 700");
        view->closePanel();
        client.frames(3);
    }
}

TEST(WarGemGuide, EndsWhenNoGemFitsItsSocket) {
    TestClient client;
    client.command("cheat city 12");
    client.command("cheat chapters");
    client.frames(3);
    client.realm().give(12000101, -client.realm().count(12000101));  // the smithy's rubies
    client.open("wargemView");
    for (int taps = 0; taps < 2; ++taps) client.command("tap hand");
    client.wait(1);
    EXPECT_EQ(gameGuideView::running(), nullptr);
    EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::WAR_GEM));
}

TEST(WarGemMerging, TellsWhatAnArmHoldsWithoutLeavingTheScreen) {
    TestClient client;
    client.realm().give(12000107, 4);
    client.open("wargemCompositeView", {{"gemID", 12000107}});
    client.wait(1);
    for (const engine::Vec2 arm : {engine::Vec2(537, 522), {320, 739}, {103, 522}, {320, 305}}) {
        engine::input::press(arm);
        client.frames(2);
        int shown = 0;
        for (const char* side : {"right", "top", "left", "bottom"}) {
            const engine::Node& tip = *engine::scene().find("CCS_wargemCompositeSingle_" + std::string(side))->find("Image_tip");
            if (!tip.visibleInScene()) continue;
            ++shown;
            const engine::Vec2 low = tip.toWorld({0, 0}), high = tip.toWorld({tip.size().w, tip.size().h});
            EXPECT_TRUE(low.x >= 0 && high.x <= 640 && low.x < high.x && low.y < high.y) << side << " " << low.x << " to " << high.x;
        }
        EXPECT_EQ(shown, 1);
        engine::input::lift(arm);
        client.frames(1);
    }
}

TEST(WarGemMerging, ItsUprightArmsFollowTheHeight) {
    TestClient client;
    client.open("wargemCompositeView", {{"gemID", 12000107}});
    client.wait(1);
    const engine::Node& bar = *engine::scene().find("CCS_wargemCompositeSingle_top")->find("Image_bg");
    const float width = bar.size().w;
    client.command("resize 853");
    EXPECT_LT(bar.size().w, width);
    client.command("resize 1386");
    EXPECT_GT(bar.size().w, width);
    client.command("resize 960");
    EXPECT_EQ(bar.size().w, width);
}
