#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class timerLabel;

/// The strip below a chosen item: what it is, how long it lasts, and what can be done with it.
class itemSingleInfo : public baseView {
public:
    explicit itemSingleInfo(engine::Body body = "itemSingleInfo");
    /// `column`, from 0 where reading starts, is where the arrow points.
    void initData(const BagItem& item, int column);
    void initWarframeData(const BagItem& item, int column);
    void onEnterOther() override;

private:
    void describe(const std::string& title, const std::string& text, int column);
    void showCount(int64_t count);
    std::string whyIdle() const;
    void tellWhenIdle();
    void showTime();
    void writeTime(std::string_view key, double left);
    void showUse();
    void showSearch();
    void use();
    void wear();

    BagItem item_;
    int column_ = 0;
    bool isWarframe_ = false, isHeroWaiting_ = false;
    engine::Node& arrow_ = child("Image_arr");
    engine::Text& title_ = child<engine::Text>("Text_title");
    const engine::TextStyle titleStyle_ = title_.style();
    engine::Text& text_ = child<engine::Text>("Text_des");
    engine::Text& owned_ = child<engine::Text>("Text_owned");
    engine::Text& timeText_ = child<engine::Text>("Text_time");
    timerLabel& time_;
    engine::Button& use_ = child<engine::Button>("Button_use");
    engine::Button& search_ = child<engine::Button>("Button_search");
};
