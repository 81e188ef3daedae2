#include "engine/newui/newui.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/list/scrollView.h"

using namespace engine;

TEST(NewUi, AnUnknownScreenShowsItsRecordAndCanBeClosed) {
    Stage stage;
    const Value rows = Value::list({Value{{"id", 500501}, {"count", 20}}, Value{{"id", 500502}, {"count", 3}}});
    auto& screen = stage.root().add(showScreen("MeteoriteUI", {{"title", "نيزك <b>"}, {"price", 2.5}, {"isFree", false}, {"items", rows}}));
    EXPECT_EQ(screen.name, "MeteoriteUI");
    EXPECT_EQ(screen.find<Text>("Text_title")->text(), "MeteoriteUI");
    std::string shown;
    for (const auto& line : screen.find<ScrollView>("ScrollView_record")->content().children()) shown += dynamic_cast<Text&>(*line).text() + "\n";
    EXPECT_EQ(shown, "isFree: false\nitems\n1\ncount: 20\nid: 500501\n2\ncount: 3\nid: 500502\nprice: 2.5\ntitle: نيزك <b>\n");
    stage.tap(*screen.find("Button_close"));
    EXPECT_FALSE(screen.inScene());
}

TEST(NewUi, QuestionsGoToRegisteredScreensOnly) {
    EXPECT_FALSE(question("CommonQuicklyadd", "checkNeedRes", {}));
    registerScreen("TestQuick", [](const Value& record) { auto node = create<Node>(); node->tag = record.value("id", 0); return node; },
                   [](std::string_view ask, const Value& record) { return ask == "checkNeedRes" && record.value("need", 0) < 10; });
    EXPECT_TRUE(question("TestQuick", "checkNeedRes", {{"need", 5}}));
    EXPECT_FALSE(question("TestQuick", "checkNeedRes", {{"need", 50}}));
    EXPECT_FALSE(question("TestQuick", "other", {{"need", 5}}));
    EXPECT_EQ(showScreen("TestQuick", {{"id", 7}})->tag, 7);
}
