#pragma once
#include "ui/touchBaseView.h"

class wheelScrollView;

/// A wheel on which a number is chosen.
class gameMessageTimeInput : public touchBaseView {
public:
    gameMessageTimeInput();
    /// The castle level that an alliance asks of those who join; 0 is none.
    void initAllianceLvData();
    /// An hour of the day.
    void initTimeData();
    static std::string hourText(int hour);
    void open(const engine::Value& record) override;  // "value"
    void setCurVal(int value);
    void setInertia(float factor);
    void setCallBack(engine::Fn<int> chosen) { chosen_ = std::move(chosen); }

private:
    void initData(std::string_view title, const std::vector<std::string>& values);
    void confirm();

    engine::Fn<int> chosen_;
    wheelScrollView& wheel_;
};
