#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Chooses an amount, also parts of one: a short track between minus and plus, and a field with the amount above or beside it.
/// It looks the same in both reading directions; only what stands beside the track changes sides.
class commonCustomSlider : public baseView {
public:
    enum showTypeDef { noBox = 1, topBoxNoMax = 2, topBoxWithMax = 3, besideBoxNoMax = 4, besideBoxWithMax = 5 };

    explicit commonCustomSlider(engine::Body body = "commonCustomSlider");
    void setShowType(showTypeDef type);
    /// What is absent stays as it is. The amount is taken as it comes and reported.
    void initData(std::optional<double> min = {}, std::optional<double> max = {}, std::optional<double> cur = {});
    void setMaxStr(std::string_view text) { most_.setText(text); }
    void setPerChange(double step) { perChange_ = step; }  // of minus and plus
    void setSliderCallBack(engine::Fn<double> changed) { changed_ = std::move(changed); }
    double getValue() const { return cur_; }

private:
    void step(double by);
    void dragTo(float x);
    void typed();
    void show();

    double min_ = 0, max_ = 100, cur_ = 0, percent_ = 0, perChange_ = 1;
    engine::Fn<double> changed_;
    engine::Panel& filled_ = child<engine::Panel>("Panel_filled");
    engine::Image& thumb_ = child<engine::Image>("Image_thumb");
    engine::Button& plus_ = child<engine::Button>("Button_plus");
    engine::Button& minus_ = child<engine::Button>("Button_minus");
    engine::Node& row_ = child("Node_row");
    engine::EditBox& field_ = child<engine::EditBox>("TextField_value");
    engine::Text& most_ = child<engine::Text>("Text_max");
};
