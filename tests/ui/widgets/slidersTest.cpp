/*
 * Drives sliders and a ring-shaped bar with taps, typing and drags, and compares what they show
 * and report. Each slider gets a callback that appends to one shared list, so a test can check
 * both a value and how often it was told. The ring has no callback here and is checked by how its
 * nodes stand.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/list/scrollView.h"
#include "ui/widgets/commonEllipseBar.h"
#include "ui/widgets/controls/commonCustomSlider.h"
#include "ui/widgets/controls/commonSlider.h"

using engine::create;

class Sliders : public testing::Test {
protected:
    // The callback is set before initData, which already reports a first value. It stores a
    // double, so sliders of whole numbers and of fractions share one list.
    template <class W>
    W& stand() {
        W& widget = engine::scene().add(create<W>());
        widget.node().setPosition({100, 400});
        widget.setSliderCallBack([this](auto value) { told.push_back(double(value)); });
        return widget;
    }
    TestClient client;
    std::vector<double> told;
};

TEST_F(Sliders, WholeNumbersStayInTheirRange) {
    struct Case {
        commonSlider::SliderData data;
        double told;
    } cases[] = {
        {{.maxValue = 20, .minValue = 1, .curValue = 5}, 5},
        {{.maxValue = 20, .minValue = 1, .curValue = 50}, 20},
        {{.maxValue = 7.9, .minValue = 1, .curValue = 7.9}, 7},
        {{.maxValue = 0, .minValue = 1, .curValue = 1}, 0},  // nothing can be chosen
    };
    auto& slider = stand<commonSlider>();
    // Values are held in the range and cut to whole numbers: 50 becomes 20, and 7.9 becomes 7
    // rather than 8.
    for (const auto& each : cases) {
        slider.initData(each.data);
        EXPECT_EQ(told.back(), each.told);
    }
    // The last case is still in force, with its maximum of 0 below its minimum of 1, so the plus
    // button cannot be tapped.
    EXPECT_THROW(client.tap("Button_plus"), std::runtime_error);
}

TEST_F(Sliders, ATypedNumberIsHeldInTheRangeWhenTheFieldCloses) {
    auto& slider = stand<commonSlider>();
    const commonSlider::SliderData data{.maxValue = 40, .minValue = 1, .curValue = 3, .openEditBox = true};
    slider.initData(data);
    client.tap("TextField_value");
    client.type("99");
    slider.initData(data);  // its screen counts anew meanwhile
    EXPECT_EQ(slider.getSliderCurValue(), 3);
    client.command("back");
    EXPECT_EQ(slider.getSliderCurValue(), 40);
    // Each initData tells 3, typing tells nothing, and closing the field tells 99 held down to 40.
    EXPECT_EQ(told, (std::vector<double>{3, 3, 40}));
    slider.updateSlier(7, {.notBack = true});
    EXPECT_EQ(told.size(), 3u);
    client.tap("TextField_value");
    client.type("5");  // takes the place of the 7
    client.command("back");
    EXPECT_EQ(slider.getSliderCurValue(), 5);
}

TEST(Ring, ItsLightRisesWhileItIsHalfFull) {
    struct Case {
        float percent, turn, lightY, glow;
    };
    constexpr float radius = 280;
    for (const bool arabic : {false, true}) {
        TestClient client(arabic ? "ar" : "en");
        auto& ring = engine::scene().add(create<commonEllipseBar>());
        ring.setRadius(radius);
        // The percent is held to 0..100 and the turn fits 180 - 3.6 * percent, so 25 gives 90. At
        // 100 the light is as low and dark as at 0. Arabic mirrors the turn and the light's x
        // scale, but not its height.
        for (const auto& [percent, turn, lightY, glow] :
             {Case{-5, 180, -radius, 0}, {25, 90, 25 - radius, 0.3f}, {50, 0, 50 - radius, 0.8f}, {130, -180, -radius, 0}}) {
            ring.setPercent(percent);
            const float way = arabic ? -1.f : 1.f;
            EXPECT_FLOAT_EQ(ring.node().find("Node_effect")->rotation(), way * turn);
            const engine::Node& light = *ring.node().find("Node_light");
            EXPECT_FLOAT_EQ(light.position().y, lightY);
            EXPECT_FLOAT_EQ(light.scale().x, way * glow);
        }
    }
}

TEST_F(Sliders, PartsOfAnAmount) {
    auto& slider = stand<commonCustomSlider>();
    slider.initData(0, 37, 0);
    client.drag("Image_thumb", 0.5);  // the thumb's own middle: it stays
    client.wait(0.3f);
    // The node's origin is its middle, so letting go there gives half of 37, without rounding.
    const engine::Vec2 middle = slider.node().toWorld({0, 0});
    play::drag(middle - engine::Vec2{100, 0}, middle);
    EXPECT_DOUBLE_EQ(slider.getValue(), 18.5);
    client.tap("Button_plus");
    EXPECT_DOUBLE_EQ(slider.getValue(), 19.5);
    slider.initData(5, 5, 3);
    EXPECT_EQ(told.back(), 5);
}

TEST_F(Sliders, InAListUpAndDownBelongToTheList) {
    auto& list = engine::scene().add(create<engine::ScrollView>(), 1000);
    list.setSize({400, 300});
    list.setContentSize({400, 900});
    auto& slider = list.content().add(create<commonSlider>());
    slider.node().setPosition({20, 750});
    slider.initData({.maxValue = 100, .curValue = 50});
    const engine::Node& bar = *slider.node().find("Slider_slider");
    // The bar is asked at each call, so the points stay right after the list has moved.
    const auto share = [&](float x) { return bar.toWorld({bar.size().w * x, bar.size().h / 2}); };
    const float before = list.offset().y;
    // The press is at a fifth of the bar, so a slider that answered to it would leave 50.
    play::drag(share(0.2f), share(0.2f) + engine::Vec2{3, 120});
    EXPECT_EQ(slider.getSliderCurValue(), 50);
    EXPECT_GT(list.offset().y, before);
    list.scrollTo(engine::ScrollView::Edge::Top);
    play::drag(share(0.5f), share(1));
    EXPECT_EQ(slider.getSliderCurValue(), 100);
}
