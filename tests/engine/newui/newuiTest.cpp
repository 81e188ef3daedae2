#include "engine/newui/newui.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using namespace engine;

TEST(NewUi, AnUnknownScreenShowsItsRecordAndCanBeClosed) {
    Stage stage;
    const Value rows = Value::list({Value{{"id", 500501}, {"count", 20}}, Value{{"id", 500502}, {"count", 3}}});
    auto& screen = stage.root().add(showScreen("MeteoriteUI", {{"title", "نيزك <b>"}, {"price", 2.5}, {"isFree", false}, {"items", rows}}));
    EXPECT_EQ(screen.name, "MeteoriteUI");
    EXPECT_EQ(stage.texts(), (std::vector<std::string>{"MeteoriteUI", "isFree: false", "items", "1", "count: 20", "id: 500501", "2",
                                                       "count: 3", "id: 500502", "price: 2.5", "title: نيزك <b>"}));
    stage.tap(*screen.find("Button_close"));
    EXPECT_TRUE(stage.root().children().empty());
}

TEST(NewUi, QuestionsGoToRegisteredScreensOnly) {
    EXPECT_FALSE(question("CommonQuicklyadd", "checkNeedRes", {}));
    registerScreen(
        "TestQuick",
        [](const Value& record) {
            auto node = create<Node>();
            node->tag = record.value("id", 0);
            return node;
        },
        [](std::string_view ask, const Value& record) { return ask == "checkNeedRes" && record.value("need", 0) < 10; });
    EXPECT_TRUE(question("TestQuick", "checkNeedRes", {{"need", 5}}));
    EXPECT_FALSE(question("TestQuick", "checkNeedRes", {{"need", 50}}));
    EXPECT_FALSE(question("TestQuick", "other", {{"need", 5}}));
    EXPECT_EQ(showScreen("TestQuick", {{"id", 7}})->tag, 7);
}
