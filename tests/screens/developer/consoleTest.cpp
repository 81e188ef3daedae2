#include <gmock/gmock.h>

#include <unistd.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/guideDef.h"
#include "base/records/scenes.h"
#include "engine/dev/commands.h"
#include "engine/dev/log.h"
#include "engine/dev/overlay.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"
#include "engine/text/unicode.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatTables.h"
#include "screens/developer/textPattern.h"
#include "state/developer/cheatCtrl.h"
#include "state/developer/cheats.h"
#include "state/guide/guideCtrl.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"

using namespace testing;

TEST(Console, GrantsAndTakesEveryCurrencyOfItsList) {
    TestClient client;
    for (const CheatCurrency& currency : cheatCurrencies()) {
        const int64_t before = client.realm().count(currency.itemId);
        VeskDGetCtrl<cheatCtrl>().reqAddGameItem({{currency.itemId, 7}});
        client.frames(2);
        EXPECT_EQ(client.realm().count(currency.itemId), before + 7) << currency.itemId << " " << currency.name;
        VeskDGetCtrl<cheatCtrl>().reqAddGameItem({{currency.itemId, -1'000'000'000}});
        client.frames(2);
        EXPECT_EQ(client.realm().count(currency.itemId), 0) << currency.itemId << " " << currency.name;
    }
}

TEST(Console, OpensForDevelopersOnly) {
    TestClient client;
    engine::setBuild(engine::Build::Release);
    for (const char* panel : {"cheatView", "cheatItemWindow", "cheatItemGetView", "commonTestView", "mailItemDetailFightDefense",
                              "ShaderEditView", "commonHeroReview", "autoFightMapView"}) {
        VeskDOpenPanel(panel);
        client.frames(2);
        EXPECT_FALSE(client.sees(panel)) << panel;
    }
    engine::setBuild(engine::Build::Developer);
}

TEST(Console, TurnsThePagesOfItsItemsInACircle) {
    TestClient client;
    for (ItemId id = 300101; id <= 300104; ++id) client.realm().give(id, 1);
    client.open("cheatItemWindow", {{"style", 2}});
    const std::string first = client.text("Text_page"), last = first.substr(2) + "/" + first.substr(2);
    client.tap("Button_pre");
    EXPECT_EQ(client.text("Text_page"), last);
    client.tap("Button_next");
    EXPECT_EQ(client.text("Text_page"), first);

    client.tap("TextField_name");
    client.type("no such thing");
    client.tap("Button_search");
    EXPECT_EQ(client.text("Text_page"), "0/0");
    client.tap("Button_next");
    EXPECT_EQ(client.text("Text_page"), "0/0");
}

TEST(Console, SearchesByPatterns) {
    struct Case {
        const char *pattern, *text;
        bool isFound;
    };
    const Case cases[] = {
        {"", "Gold", true},       {"old", "Gold", true},       {"GOLD", "gold", true},       {"g.ld", "Gold", true},
        {"^old", "Gold", false},  {"^go", "Gold", true},       {"gol$", "Gold", false},      {"go*d", "Gd", true},
        {"go+d", "Gd", false},    {"go?ld", "Gld", true},      {"g.-d$", "Gold", true},      {"[0-9]+ vip", "100 VIP", true},
        {"[^0-9]", "100", false}, {"%d%d%d", "100 VIP", true}, {"%D", "100", false},         {"(gold)", "Gold", true},
        {"100%%", "+100%", true}, {"[]]", "a]", true},         {"[100", "Level [100", true}, {"100%", "+100%", true},
        {"(100", "100", false},   {"(100", "(100)", true},     {"ذهب", "صندوق ذهب", true},   {"ذ.ب", "ذهب", true},
        {"a$b", "a$b", true},
    };
    for (const auto& [pattern, text, isFound] : cases)
        EXPECT_EQ(TextPattern(pattern).isIn(engine::toUtf32(text)), isFound) << pattern << " in " << text;
}

namespace {
/// As after a start: some buttons log out, and the client logs in again by itself.
void openConsole(TestClient& client) {
    for (int tries = 0; tries < 20 && !client.sees("mainCityView"); ++tries) client.wait(0.5f);
    VeskDRemoveAllPanelFromManager();
    client.open("cheatView");
}
/// Four others stand above the grid.
void press(TestClient& client, size_t button) {
    client.tap("Top_Size_ScrollView_cheat/Button_common#" + std::to_string(button + 5));
    client.frames(5);
}
size_t placeOf(std::string_view handle) {
    return size_t(std::ranges::find(cheatButtons(), handle, &CheatButton::handle) - cheatButtons().begin());
}
/// Presses one in a process of its own and waits: for the end that it asks for.
[[noreturn]] void pressAndEnd(std::string_view handle, float seconds) {
    TestClient client;
    openConsole(client);
    press(client, placeOf(handle));
    client.wait(seconds);
    alarm(10);  // the loop runs on if nobody has ended it
    std::exit(engine::runLoop());
}
constexpr std::string_view endings[] = {"btnTestCrash1", "btnFinishGuideClick", "btnCleanUpdateCode"};
}  // namespace

TEST(Console, EachOfItsButtonsDoesSomethingAndLeavesTheClientAtPlay) {
    TestClient client;
    client.command("cheat tutorials");  // some screens begin one, which covers everything
    ASSERT_EQ(cheatButtons().size(), 104u);
    for (size_t i = 0; i < cheatButtons().size(); ++i) {
        const CheatButton& button = cheatButtons()[i];
        SCOPED_TRACE(button.btnName);
        EXPECT_TRUE(CheatAction::named(button.handle));
        if (std::ranges::count(endings, button.handle)) continue;
        openConsole(client);
        const int errors = engine::errorsLogged() + (button.handle == "btnException");  // whose fault is meant to be reported
        press(client, i);
        EXPECT_EQ(engine::errorsLogged(), errors) << engine::recentLog().back();
    }
    engine::closeConsole();
    engine::setOverlay(engine::Overlay::Off);
}

TEST(Console, SomeOfItsButtonsEndTheClient) {
    testing::GTEST_FLAG(death_test_style) = "threadsafe";
    EXPECT_EXIT(pressAndEnd("btnTestCrash1", 1), KilledBySignal(SIGABRT), "");
    EXPECT_EXIT(pressAndEnd("btnFinishGuideClick", 11.5f), ExitedWithCode(0), "");
    EXPECT_EXIT(pressAndEnd("btnCleanUpdateCode", 3.5f), ExitedWithCode(0), "");
}

TEST(Console, EndsTheTutorialWithWhichAPlayerBegins) {
    TestClient client;
    openConsole(client);
    press(client, placeOf("btnFinishGuideClick"));
    client.wait(9.5f);
    for (const std::string_view module : {gGuideModule::CG, gGuideModule::MAIN_CITY_GUIDE, gGuideModule::FORCED})
        EXPECT_FALSE(VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(module)) << module;
}

TEST(Console, StartsAgainWithTheFetchedFilesAndTheSameCity) {
    const std::string file = "res/texts/mainui_text.csv", usual = "World";
    const std::string texts = engine::readFile(file.substr(4)).value();
    const auto fetch = [&](const std::string& folder, const std::string& word) {
        std::string changed = texts;
        changed.replace(changed.find(usual), usual.size(), word);
        engine::writeFile(folder + "/" + file, changed);
    };
    TestClient client;
    client.command("cheat tutorials");
    client.realm().give(gIDDef::FOOD, 7);
    const int64_t food = client.realm().count(gIDDef::FOOD);
    const auto wayOutAfterRestart = [&] {
        openConsole(client);
        press(client, placeOf("restart"));
        openConsole(client);
        VeskDRemoveAllPanelFromManager();
        EXPECT_EQ(client.realm().count(gIDDef::FOOD), food);
        client.frames(2);
        return client.text("Button_map");
    };
    fetch("updateTest", "Map");
    EXPECT_EQ(wayOutAfterRestart(), "Map");
    fetch("updatePersion", "Atlas");  // a developer's own files win
    EXPECT_EQ(wayOutAfterRestart(), "Atlas");
    engine::removeFiles("updatePersion");
    engine::removeFiles("updateTest");
    EXPECT_EQ(wayOutAfterRestart(), usual);
}

TEST(Console, PlaysTheScriptThatLiesInThePlayersFolder) {
    TestClient client;
    const auto play = [&](const std::string& script) {
        engine::writeFile("test.play", script);
        openConsole(client);
        press(client, placeOf("btnLoadTestScript"));
        return client.text("commonPromptTip");
    };
    const int64_t food = client.realm().count(gIDDef::FOOD);
    EXPECT_EQ(play("give 1003 5"), "脚本已完成");
    EXPECT_EQ(client.realm().count(gIDDef::WOOD), food + 5);
    EXPECT_EQ(play("tap nothing"), "脚本出错，见日志");
}

TEST(Console, SendsOnlyCheatsWhoseFieldsTheRealmKnows) {
    TestClient client;
    std::map<std::string_view, std::map<std::string, int64_t>> sent{
        {"CLEAR_BACKPACK", {}},
        {"SET_ARENA_GLOBAL_TIME", {{"time", 60}}},
        {"CREATE_MOBILIZATION_ACTIVITY", {}},
        {"CHANGE_MOBILIZATION_MEMBER", {{"minMember", 5}}},
        {"CHANGE_MOBILIZATION_REGENERATE", {{"time", 60}}},
        {"CHANGE_LORD_VIP_TIME", {{"time", -3600}}},
        {"CHANGE_LORD_LEVEL_EXP", {{"level", 5}, {"exp", 1}}},
        {"ADD_EQUIPMENT", {{"eid", 6000101}, {"quality", 2}}},
        {"CHANGE_LORD_ACTIVITY_STATE", {}},
    };
    ErrCode refusal = 0;
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(engine::ownerKey("test"), [&](auto& refused) { refusal = refused.err; });
    for (const auto& [cheat, fields] : sent) {
        refusal = 0;
        VeskDGetCtrl<cheatCtrl>().reqCheat(cheat, fields);
        client.frames(2);
        EXPECT_NE(refusal, Cheat::misused) << cheat;
    }
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}
