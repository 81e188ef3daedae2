#pragma once
#include "engine/widget/widgets.h"
#include "state/city/buildMoreInfoRead.h"
#include "ui/baseView.h"

namespace engine {
class ScrollView;
}

/// One value of a building: its name, the number, and what is added to it.
class buildInfoSingle : public baseView {
public:
    static constexpr float height = 46;

    explicit buildInfoSingle(engine::Body body = "buildInfoSingle");
    void initData(const buildMoreInfoRead::InfoRow& row, int64_t bid);

    /// Fills a list with values, from its top.
    static void list(engine::ScrollView& list, const std::vector<buildMoreInfoRead::InfoRow>& rows, int64_t bid);

private:
    void btnHelpCallBack();
    int64_t bid_ = 0;
    std::string key_;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Text& title_ = child<engine::Text>("Text_des");
    engine::Text& value_ = child<engine::Text>("Text_value");
    engine::Text& plus_ = child<engine::Text>("Text_plusValue");
    engine::Button& help_ = child<engine::Button>("Button_help");
};
