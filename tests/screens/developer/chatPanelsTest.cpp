#include <fmt/format.h>
#include <gmock/gmock.h>

#include "app/testClient.h"
#include "engine/list/scrollView.h"
#include "screens/chat/rows/chatBaseNode.h"

using namespace testing;

namespace {
/// The list that the latest test of the open chat panel made.
struct ChatList {
    explicit ChatList(TestClient& client, const char* test) {
        client.open("chatTest");
        client.command(fmt::format("call {}", test));
        for (const auto& child : play::find("chatTest")->children())
            if (auto* made = dynamic_cast<engine::ScrollView*>(child.get())) list = made;
    }
    std::vector<engine::Rect> rows() const {
        std::vector<engine::Rect> boxes;
        for (const auto& row : list->content().children()) boxes.push_back(row->box());
        return boxes;
    }
    engine::ScrollView* list = nullptr;
};

/// The middle of the link or picture of that name, in the text that begins so.
engine::Vec2 markIn(const char* text, std::string_view name) {
    const auto* sample = dynamic_cast<const engine::Text*>(play::find(text));
    for (const engine::TextHit& mark : sample->marks())
        if (mark.name == name) return sample->toWorld({mark.rect.x + mark.rect.w / 2, mark.rect.y + mark.rect.h / 2});
    throw std::runtime_error("no mark " + std::string(name));
}
}  // namespace

TEST(ChatPanels, NodesFollowEachOtherFromTheTopOnBothSides) {
    TestClient client;
    const ChatList names(client, "testNameNodes");
    EXPECT_EQ(names.list->contentSize().h, 800);
    float top = 790;
    bool isRight = true;
    for (const engine::Rect& row : names.rows()) {
        EXPECT_FLOAT_EQ(row.y + row.h, top);
        EXPECT_FLOAT_EQ(isRight ? row.x + row.w : row.x, isRight ? 540 : 100);
        top = row.y, isRight = !isRight;
    }
    const ChatList heads(client, "testHeadNodes");
    EXPECT_GT(heads.list->contentSize().h, 800);
    EXPECT_NEAR(heads.rows().back().y, 0, 0.01);
}

TEST(ChatPanels, OnlyATapOnALinkOrPictureTellsItsName) {
    TestClient client;
    client.open("htmlRichTestView");
    const engine::Vec2 link = markIn("text:自由的测试", "链接1"), picture = markIn("text:CPP version", "图片2");
    client.command(fmt::format("drag {} {} {} {}", link.x - 20, link.y, link.x, link.y));
    EXPECT_FALSE(client.sees("text:点击了"));
    client.wait(1);  // else it were one with a slip, and half of a double tap
    client.command(fmt::format("tap {} {}", link.x, link.y));
    EXPECT_TRUE(client.sees("text:点击了超链接---链接1"));
    client.wait(1);  // he has read it
    client.command(fmt::format("tap {} {}", picture.x, picture.y));
    EXPECT_TRUE(client.sees("text:点击了占位符----图片2"));
}
