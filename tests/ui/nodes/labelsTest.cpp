/*
 * Exercises the helpers that fill and animate labels and bars: cutting text to a width, typing it
 * out, counting numbers up and moving a progress bar. The animations run on the steps of a stage,
 * so the tests step it by hand and look at the values on the way as well as at the end. Starting
 * an animation again on the same label or bar is a case of its own, as the old run must not
 * disturb the new one.
 */
#include <gmock/gmock.h>

#include "engine/dev/stage.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/labels.h"

using testing::ElementsAre;

TEST(Labels, AreCutOffInWholeCharacters) {
    engine::Stage stage(960, "en");
    const engine::TextStyle style{.size = 24};
    const auto width = [&](std::string_view text) { return engine::layoutText(text, style)->size().w; };
    // The Arabic letters take two bytes each in UTF-8, so a split by bytes would tear them apart.
    EXPECT_THAT(VeskDConvertStringToArray("مرA"), ElementsAre("م", "ر", "A"));
    EXPECT_EQ(VeskDConvertOmissionText(width("short"), "short", style), "short");
    // Not even one letter fits into a width of 1, and the dots remain alone.
    EXPECT_EQ(VeskDConvertOmissionText(1, "a long text", style), "...");

    const std::string text = "Everybody in the kingdom knows this name", cut = VeskDConvertOmissionText(200, text, style);
    ASSERT_TRUE(cut.ends_with("..."));
    const std::string kept = cut.substr(0, cut.size() - 3);
    EXPECT_TRUE(text.starts_with(kept));
    // The cut text may be up to 10 wider than the 200 asked for. The next line adds one more
    // character and goes beyond 210, so the cut is also the longest that fits.
    EXPECT_LE(width(cut), 210);
    EXPECT_GT(width(text.substr(0, kept.size() + 1) + "..."), 210);
}

TEST(Labels, TakeThePlaceOfAPicture) {
    engine::Stage stage;
    auto& picture = stage.root().add(engine::create<engine::Sprite>("icon_item_common.png"));
    picture.setPosition({30, 40});
    auto& label = VeskDChangeDanToText(picture);
    label.setText("Gold");
    EXPECT_FALSE(picture.visible());
    // The label becomes a sibling of the hidden picture, not its child; a child would be hidden
    // along with it.
    EXPECT_EQ(label.parent(), &stage.root());
    EXPECT_EQ(label.position(), picture.position());
}

TEST(Labels, TypeAndStartAgain) {
    engine::Stage stage;
    auto& label = stage.root().add(engine::create<engine::Text>());
    int first = 0, second = 0;
    VeskDTalkModelShowText(label, "never finished", 1, [&] { ++first; });
    stage.steps(3);
    EXPECT_EQ(label.text(), "nev");
    // Starting again on the same label ends the first run, whose callback then never comes.
    VeskDTalkModelShowText(label, "ab", 1, [&] { ++second; });
    stage.steps(2);
    EXPECT_EQ(label.text(), "ab");
    // The callback comes after the text is complete, not in the step that shows the last letter.
    EXPECT_EQ(second, 0);
    stage.steps(5);
    EXPECT_EQ(first, 0);
    EXPECT_EQ(second, 1);
}

TEST(Labels, ABarMovesFromItsSecondValueOn) {
    engine::Stage stage;
    auto& bar = stage.root().add(engine::create<engine::ProgressBar>());
    std::vector<float> shown;
    const auto note = [&](float percent) { shown.push_back(percent); };
    VeskDLoadingBarAction(bar, 40, note);
    EXPECT_THAT(shown, ElementsAre(40));
    VeskDLoadingBarAction(bar, 70, note);
    // A later call starts from the value shown, 40, and not from 0 or straight at 70.
    EXPECT_EQ(bar.percent(), 40);
    stage.steps(40);
    // One call came from the first value. The way from 40 to 70 adds 31, one more than the
    // distance of 30.
    EXPECT_EQ(shown.size(), 1 + 31);
    EXPECT_EQ(shown.back(), 70);
}

TEST(Labels, MarksWithNumbers) {
    engine::Stage english(960, "en");
    EXPECT_EQ(VeskDGetLvImg(3), "icon_army_level_Roman_3.png");
    const auto badge = VeskDSetVipImage(40);
    EXPECT_EQ(badge->find<engine::Text>("fnt_vip_num_lv")->text(), "SVIP 11");
    // Handing the badge back in changes its number in place; level 0 is shown as 1.
    VeskDSetVipImage(0, badge);
    EXPECT_EQ(badge->find<engine::Text>("fnt_vip_num_lv")->text(), "1");
}

TEST(Labels, ANumberCountsUpToItsLastValue) {
    engine::Stage stage;
    auto& label = stage.root().add(engine::create<engine::Text>());
    auto& score = VeskDCreateScoreLabel(label, true);
    score.runScoreAnimation(0, 1234567, 0.5f);
    EXPECT_EQ(label.text(), "0");
    // After 15 steps the half second of counting is still under way; after 35 it is over and the
    // exact last value stands.
    stage.steps(15);
    EXPECT_NE(label.text(), "0");
    EXPECT_NE(label.text(), "1,234,567");
    stage.steps(20);
    EXPECT_EQ(label.text(), "1,234,567");
    std::vector<int64_t> shown;
    // Asking again for the same label reaches the counter it already has, so this handler hears
    // the animation started through score.
    VeskDCreateScoreLabel(label).setUpdateHandler([&](int64_t number) { shown.push_back(number); });
    // Counting down past zero has to end exactly on its last value too.
    score.runScoreAnimation(5, -1000, 0.1f);
    stage.steps(10);
    EXPECT_EQ(shown.back(), -1000);
    auto& bar = stage.root().add(engine::create<engine::ProgressBar>());
    VeskDCreateScoreBar(bar).runScoreAnimation(10, 70, 0.1f);
    stage.steps(10);
    EXPECT_EQ(bar.percent(), 70);
}

TEST(Labels, TheGuidesHeadStaysInHerWindow) {
    engine::Stage stage;
    for (const GuideOptions& options : {GuideOptions{}, GuideOptions{.scale = 2}, GuideOptions{.contentSize = {200, 100}}}) {
        const auto guide = VeskDCreateGuideNPC(options);
        const engine::Node &window = *guide->children().front(), &figure = *window.children().front();
        // The upper edge of the scaled figure may not pass the height of the window; 0.01 allows
        // for rounding.
        EXPECT_LE(figure.position().y + figure.drawnSize().h * figure.scale().y, window.size().h + 0.01f);
    }
}
