#include "app/play.h"

#include <gmock/gmock.h>

#include <csignal>

#include "app/console.h"
#include "app/editedFiles.h"
#include "app/play/script.h"
#include "app/play/thumb.h"
#include "app/testClient.h"
#include "base/constants/edition.h"
#include "engine/dev/commands.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"

using testing::HasSubstr;

TEST(Play, SaysHowACommandIsUsedAndWhatCannotBeDone) {
    TestClient client;
    client.open("itemSingleUse");
    const std::pair<const char*, const char*> cases[] = {
        {"tap", "tap TARGET or X Y"},
        {"tap nobody", "nothing is called nobody"},
        {"tap -5 20", "off the screen"},
        {"tap mainUI/Button_messages", "is covered"},
        {"drag 1 2 3", "drag X1 Y1 X2 Y2 [SECONDS]"},
        {"hold Button_use", "hold TARGET SECONDS"},
        {"type 12", "no text entry is open"},
        {"wait long", "wait SECONDS"},
        {"clock", "clock SECONDS"},
        {"open nosuch", "no screen is called nosuch"},
        {"open itemSingleUse {\"id\" 5}", "no JSON at 1:7"},
        {"give 500501", "give ITEM COUNT"},
        {"give 99999999 1", "no item or resource has the number 99999999"},
        {"have", "have ID"},
        {"screenshot /nowhere/x.png", "not written"},
        {"start fresh", "at the top"},
        {"pinch 300 400 0", "pinch TARGET FACTOR"},
        {"expect panel bagView", "itemSingleUse is on top"},
        {"expect no Button_use", "is there"},
        {"expect see mainUI/Button_messages", "is covered"},
        {"expect have 1001 499", "he has 500 of 1001"},
        {"expect text mainUI/Text_gold 50", "reads \"500\""},
        {"expect text Button_use key:common_text_307", "reads \"Use\""},
        {"expect waiting", "no waiting indicator"},
        {"repeat 3 expect no Button_use", "round 1"},
        {"dance", "no command is called dance"},
    };
    for (const auto& [line, fault] : cases) {
        const play::Answer answer = play::command(line);
        EXPECT_FALSE(answer.ok) << line;
        EXPECT_THAT(answer.text, HasSubstr(fault)) << line;
    }
}

TEST(Play, EndsWhenTheClientIsToldTo) {
    testing::GTEST_FLAG(death_test_style) = "threadsafe";
    const auto playOn = [](const char* script) {
        const TestClient client;
        engine::endOnSignals();
        std::raise(SIGTERM);
        std::exit(play::Script("test", script).play() ? 0 : 1);
    };
    for (const char* endless : {"repeat 10000 wait 1000", "random 1000000 1"})
        EXPECT_EXIT(playOn(endless), testing::ExitedWithCode(1), "told to end") << endless;
}

TEST(Play, TellsOnlyTheTextsThatCanBeRead) {
    TestClient client;
    client.open("bagView");
    client.wait(1);
    const std::string texts = client.command("texts");
    EXPECT_THAT(texts, HasSubstr("My Items"));
    for (size_t at = 0; (at = texts.find(" -", at)) != texts.npos; ++at)
        EXPECT_FALSE(std::isdigit(texts[at + 2])) << "beside the screen: " << texts.substr(at, 40);
}

TEST(Play, LeavesOutTheTextsUnderAPopUp) {
    TestClient client;
    EXPECT_THAT(client.command("texts"), HasSubstr("Alliance"));
    client.open("itemSingleUse");
    client.wait(1);
    EXPECT_THAT(client.command("texts"), testing::Not(HasSubstr("Alliance")));
}

TEST(Play, KeepsALineToItsEdition) {
    EXPECT_FALSE(play::command(byEdition("yul: dance", "wib: dance")).ok);
    EXPECT_TRUE(play::command(byEdition("wib: dance", "yul: dance")).ok);
}

TEST(Play, LeafsThroughAListToARowThatHasNoCellYet) {
    TestClient client("en", 853);
    client.open("bagView", {{"shop", true}});
    client.tap("Button_right1");
    ASSERT_FALSE(client.sees("key:item_name_300401"));
    client.command("expect see key:item_name_300401");
    EXPECT_EQ(play::find("key:item_name_300401/Text_gold"), play::find("buy_300401/Text_gold")) << "the price in its own row";
    client.command("expect see ScrollView_shop/row:1");
    EXPECT_FALSE(client.sees("key:item_name_300401"));
}

TEST(Play, AThumbNoticesWhatHearsOnlyInItsMiddle) {
    TestClient client;
    client.open("itemSingleUse");
    client.wait(1);
    engine::Node& button = *play::find("Button_use");
    const auto [width, height] = button.size();
    for (const float x : {0.f, width / 2 + 6}) {
        engine::Node& side = engine::scene().add(engine::create<engine::Node>(), 1000);
        side.setPosition(button.toWorld({x, 0}));
        side.setSize({width / 2 - 6, height});
        engine::setTouch(side, engine::Touch::Swallow);
    }
    play::setThumb(1);
    const play::Answer missed = play::command("tap Button_use");
    play::setThumb(0);
    EXPECT_THAT(missed.text, HasSubstr("is covered"));
    EXPECT_TRUE(play::command("tap Button_use").ok);
}

TEST(Play, ZoomsByWheelAndPinch) {
    TestClient client;
    const auto width = [] { return play::find("build:101")->toWorld({1, 0}).x - play::find("build:101")->toWorld({0, 0}).x; };
    const float before = width();
    client.command("pinch build:101 1.2");
    const float pinched = width();
    EXPECT_GT(pinched, before * 1.1f);
    client.command("wheel 320 480 -2");
    client.wait(0.5f);
    EXPECT_LT(width(), pinched);
}

TEST(Play, AScriptsHeadSaysHowTheClientStarts) {
    const play::Script script("x.play", "# a comment\r\nphone ios\r\n\r\nstart member\r\nphone android\r\n");
    EXPECT_EQ(script.phone, "ios");
    EXPECT_EQ(script.start, "member");
    ASSERT_EQ(script.lines.size(), 3u);
    EXPECT_EQ(script.lines[2].number, 5);
    EXPECT_FALSE(script.lines[2].isHead);
}

TEST(Play, AScriptActsOnScreensThatHaveComeToRest) {
    TestClient client;
    EXPECT_TRUE(play::Script("x.play", "tap Button_items\nopen itemSingleUse\nback\nback\nexpect panel mainCityView").play());
}

TEST(Play, AStartMayBeginWithAnotherAndNamesItsFaultyLine) {
    TestClient client;
    EditedFiles files;
    files.write("realm/starts/rich.play", "give 1001 100\n");
    files.write("realm/starts/richer.play", "start rich\ngive 1001 20\n");
    files.write("realm/starts/faulty.play", "# what for\ngive 1001\n");
    files.write("realm/starts/round.play", "start round\n");
    const int64_t gold = client.realm().count(1001);
    EXPECT_TRUE(play::leadTo("richer").ok);
    EXPECT_EQ(client.realm().count(1001), gold + 120);
    EXPECT_THAT(play::leadTo("faulty").text, HasSubstr("faulty.play:2"));
    EXPECT_THAT(play::leadTo("round").text, HasSubstr("begins with itself"));
}

TEST(Play, AStartLeadsAPlayerThereWhoCannotCheat) {
    TestClient client;
    engine::setBuild(engine::Build::Release);
    const play::Answer start = play::leadTo("member"), cheat = play::command("cheat vip 5");
    const bool hasButton = client.sees("Button_cheat");
    engine::setBuild(engine::Build::Developer);
    EXPECT_TRUE(start.ok) << start.text;
    EXPECT_FALSE(cheat.ok || hasButton);
}

TEST(Play, TheConsoleKeepsTheQuotesOfJson) {
    TestClient client;
    VeskDOpenConsole();
    engine::closeConsole();
    EXPECT_EQ(engine::runCommand(R"(done open commonServerTip {"title": "Two  words", "content": "x"})"), "");
    client.command("expect text commonServerTip Two  words");
}

/// Longer plays are started by hand: the same seed does the same again.
TEST(Play, WhoeverTouchesAnythingBreaksNothingInBothEditions) {
    for (const char* start : {"fresh", "veteran"}) {
        SCOPED_TRACE(start);
        TestClient client("ar");
        play::leadTo(start);
        const play::Answer answer = play::command("random 2500 1");
        EXPECT_TRUE(answer.ok) << answer.text;
    }
}
