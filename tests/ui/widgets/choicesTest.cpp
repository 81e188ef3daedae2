#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "ui/widgets/controls/commonDoubleArrSlider.h"
#include "ui/widgets/controls/commonDropBox.h"
#include "ui/widgets/controls/commonDropDownBox.h"
#include "ui/widgets/lists/commonIndexNumber.h"

using engine::Vec2;

template <class W>
static W& standAboveCity(Vec2 at) {
    W& widget = engine::scene().add(engine::create<W>(), 1000);  // above the city
    widget.node().setPosition(at);
    return widget;
}

class RangeSlider : public testing::TestWithParam<const char*> {};
TEST_P(RangeSlider, SnapsToWholeValues) {
    TestClient client(GetParam());
    const bool arabic = GetParam() == std::string("ar");
    auto& slider = standAboveCity<commonDoubleArrSlider>({320, 480});
    std::pair<int, int> told;
    const auto tell = [&](int low, int high) { told = {low, high}; };
    slider.init(248, 1, 5, tell);
    const auto drag = [&](float from, float to) { play::drag({320 + from, 480}, {320 + to, 480}); };
    drag(-124, -100);
    drag(124, 40);
    EXPECT_EQ(told, arabic ? std::pair(2, 5) : std::pair(1, 4));
    drag(-124, 300);  // never past the other
    EXPECT_EQ(told.first, told.second);
    drag(62, 0);  // they lie on each other: the way decides
    EXPECT_EQ(told, arabic ? std::pair(2, 3) : std::pair(3, 4));

    slider.init(248, 1, 5, tell, 3);
    arabic ? drag(0, -124) : drag(0, 124);
    EXPECT_EQ(told, std::pair(1, 3)) << "nothing beyond the limit";
    slider.setMeSize(248), slider.setRange(1, 5), slider.setQuarter(1, 4);  // the steps count from the left
    EXPECT_EQ(slider.getResult(), arabic ? std::pair(2, 5) : std::pair(1, 4));
    slider.init(240, 10, 30, tell);
    slider.setValueQuarter(15, 20);
    EXPECT_EQ(slider.getResult(), std::pair(15, 20));
}
INSTANTIATE_TEST_SUITE_P(BothDirections, RangeSlider, testing::Values("en", "ar"));

TEST(PageDots, TheLightWaitsWhilePagesPass) {
    TestClient client;
    auto& dots = standAboveCity<commonIndexNumber>({320, 480});
    const auto lit = [&] {
        const float x = dots.node().find("Image_light")->position().x;
        std::vector<float> places;
        for (const auto& dot : dots.node().find("Node_bg")->children())
            if (dot->visible()) places.push_back(dot->position().x);
        return int(std::ranges::find_if(places, [x](float place) { return std::abs(place - x) < 0.1f; }) - places.begin()) + 1;
    };
    dots.initData({.count = 20});
    const auto show = [&](int page) { return dots.setCurLight(page), lit(); };
    for (int page = 1; page <= 20; ++page) EXPECT_EQ(show(page), page <= 10 ? page : page <= 17 ? 10 : page - 7) << page;
    EXPECT_EQ(show(15), 12);
    EXPECT_EQ(show(15), 12);  // told again, it stays
    dots.setCurLight(20);
    for (int page = 20; page >= 1; --page) EXPECT_EQ(show(page), page <= 3 ? page : std::max(4, page - 7)) << page;
    for (const auto& [count, begin, dot] : std::vector<std::array<int, 3>>{{20, 15, 8}, {30, 12, 7}, {20, 11, 4}, {4, 3, 3}}) {
        dots.initData({count, begin});
        EXPECT_EQ(lit(), dot);
    }
}

TEST(DropDown, ReportsTheTagAndKeepsItWhenEntriesChange) {
    TestClient client;
    auto& box = standAboveCity<commonDropDownBox>({200, 600});
    std::vector<int> chosen;
    box.addEventListener([&](int tag) { chosen.push_back(tag); });
    box.initData({.childData = {{"Three", 3}, {"Seven", 7, 150}, {"Nine", 9}}});
    client.tap("Button_choose");
    EXPECT_EQ(client.text("label_number"), "99+");
    client.tap("Button_select#2");
    EXPECT_EQ(client.text("Text_choose"), "Seven");
    box.refreshData({{"Eleven", 11}, {"Nine", 9}, {"Seven again", 7}});
    EXPECT_EQ(client.text("Text_choose"), "Seven again");
    client.tap("Button_choose");
    play::drag({400, 300}, {400, 300}, 0.1f);
    EXPECT_FALSE(client.sees("ScrollView_list")) << "a touch beside it closes it";
    client.tap("Button_choose");
    client.command("open bagView");
    EXPECT_FALSE(box.node().find("ScrollView_list")->visible()) << "so does a panel that opens above it";
    EXPECT_EQ(chosen, std::vector<int>{7});
}

TEST(DropDown, TheUsualListCanAlwaysBePulled) {
    TestClient client;
    auto& box = standAboveCity<commonDropDownBox>({200, 600});
    const auto& list = *box.node().find<engine::VirtualList>("ScrollView_list");
    for (const auto& [entries, inner] : {std::pair(2, 135.f), std::pair(8, 320.f)}) {
        box.initData({.childData = std::vector<commonDropDownBox::Entry>(size_t(entries))});
        EXPECT_EQ(list.size(), engine::Size(218, 125));
        EXPECT_EQ(list.contentSize().h, inner);
    }
}

TEST(DropDown, ItsPartsStandWhereAScreenSays) {
    TestClient client;
    auto& box = standAboveCity<commonDropDownBox>({200, 600});
    box.setIsCustom(true);
    box.setScrollInfo({.point = Vec2(0, 20), .size = engine::Size(300, 80)});
    box.setArrowInfo({.point = Vec2(-100, -30)});
    box.initData({.childData = std::vector<commonDropDownBox::Entry>(5)});
    client.tap("Button_choose");
    const engine::Rect list = box.node().find("ScrollView_list")->box();
    EXPECT_EQ(Vec2(list.x, list.y), Vec2(125 - 150, 60 + 20 - 80));
    EXPECT_EQ(list.h, 80);
    EXPECT_EQ(box.node().find("frame_arrow")->position(), Vec2(25, 30));
}

TEST(DropDown, ACustomListIsAsHighAsItsEntriesWithinTheLimit) {
    TestClient client;
    auto& box = standAboveCity<commonDropDownBox>({200, 600});
    box.setDir(0);
    box.setOffset({-72, -5});
    box.setIsCustom(true);
    box.setCustomParam({.scrollOffsetY = -5, .borderOffsetY = 30, .borderPadding = {15, 20, 15, 5}});
    const auto& list = *box.node().find("ScrollView_list");
    for (const auto& [entries, height] : {std::pair(3, 126.f), std::pair(8, 175.f)}) {
        box.initData({.maxHeight = 250, .childSize = {300, 42}, .childData = std::vector<commonDropDownBox::Entry>(size_t(entries))});
        box.openBox();
        EXPECT_EQ(list.size(), engine::Size(178, height));
        EXPECT_EQ(list.box().y, 55);
        EXPECT_EQ(box.node().find("Image_border")->box().y, 30);
    }
}

TEST(DropBox, ItsUpperButtonScrollsUp) {
    TestClient client;
    auto& box = standAboveCity<commonDropBox>({100, 600});
    std::vector<commonDropBox::Entry> entries;
    for (int i = 1; i <= 12; ++i) entries.push_back({"Entry " + std::to_string(i)});
    int reported = 0;
    box.setHandleChoose([&](auto&, int index, const auto&) { reported = index; });
    EXPECT_EQ(box.getSelectedItem(), nullptr);
    box.initData(entries);
    box.initView();
    EXPECT_EQ(reported, 1);
    client.tap("Button_dir");
    client.wait(0.3f);
    const auto* thumb = box.node().find("Panel_slider");
    const float top = thumb->position().y;
    client.tap("Button_down");
    EXPECT_NEAR(thumb->position().y, top - 50, 1);  // one of four steps along 200 points
    client.tap("Button_up");
    EXPECT_NEAR(thumb->position().y, top, 1);
    client.tap("Button_down");
    const auto* third = box.node().find<engine::VirtualList>("ScrollView_item")->cell(2);
    play::drag(third->toWorld({50, 25}), third->toWorld({50, 25}));
    EXPECT_EQ(box.getSelectedItem()->name, "Entry 3");
}
