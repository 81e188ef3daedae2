#include <gmock/gmock.h>

#include "app/common/helpers/panels.h"
#include "app/game/cheatView/cheatTables.h"
#include "app/game/cheatView/textPattern.h"
#include "app/testClient.h"
#include "engine/phone/phone.h"
#include "engine/text/unicode.h"
#include "state/kingdom/cheatCtrl.h"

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
    for (const char* panel : {"cheatView", "cheatItemWindow", "cheatItemGetView"}) {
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
