#include <gtest/gtest.h>

#include "app/game/commonUIWidget/commonCustomSlider.h"
#include "app/game/commonUIWidget/commonSlider.h"
#include "app/testClient.h"

using engine::create;

class Sliders : public testing::Test {
protected:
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
        {{.maxValue = 20, .minValue = 1, .curValue = 5}, 5}, {{.maxValue = 20, .minValue = 1, .curValue = 50}, 20}, {{.maxValue = 7.9, .minValue = 1, .curValue = 7.9}, 7},
        {{.maxValue = 0, .minValue = 1, .curValue = 1}, 0},  // nothing can be chosen
    };
    auto& slider = stand<commonSlider>();
    for (const auto& each : cases) {
        slider.initData(each.data);
        EXPECT_EQ(told.back(), each.told);
    }
    EXPECT_THROW(client.tap("Button_plus"), std::runtime_error);
}

TEST_F(Sliders, ATypedNumberIsHeldInTheRangeWhenTheFieldCloses) {
    auto& slider = stand<commonSlider>();
    slider.initData({.maxValue = 40, .minValue = 1, .curValue = 3, .openEditBox = true});
    client.tap("TextField_value");
    client.type("99");
    EXPECT_EQ(slider.getSliderCurValue(), 3);
    client.command("back");
    EXPECT_EQ(slider.getSliderCurValue(), 40);
    EXPECT_EQ(told, (std::vector<double>{3, 40}));
    slider.updateSlier(7, {.notBack = true});
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(Sliders, PartsOfAnAmount) {
    auto& slider = stand<commonCustomSlider>();
    slider.initData(0, 37, 0);
    client.drag("Image_thumb", 0.5);  // the thumb's own middle: it stays
    const engine::Vec2 middle = slider.node().toWorld({0, 0});
    play::drag(middle - engine::Vec2{100, 0}, middle);
    EXPECT_DOUBLE_EQ(slider.getValue(), 18.5);
    client.tap("Button_plus");
    EXPECT_DOUBLE_EQ(slider.getValue(), 19.5);
    slider.initData(5, 5, 3);
    EXPECT_EQ(told.back(), 5);
}
