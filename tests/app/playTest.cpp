#include "app/play.h"

#include <gmock/gmock.h>

#include "app/testClient.h"

using testing::HasSubstr;

TEST(Play, SaysHowACommandIsUsedAndWhatCannotBeDone) {
    TestClient client;
    client.open("itemSingleUse");
    const std::pair<const char*, const char*> cases[] = {
        {"tap", "tap TARGET or X Y"},
        {"tap nobody", "nothing is called nobody"},
        {"tap -5 20", "off the screen"},
        {"tap mainUI/Button_mail", "is covered"},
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
        {"dance", "no command is called dance"},
    };
    for (const auto& [line, fault] : cases) {
        const play::Answer answer = play::command(line);
        EXPECT_FALSE(answer.ok) << line;
        EXPECT_THAT(answer.text, HasSubstr(fault)) << line;
    }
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
