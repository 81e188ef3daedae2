#pragma once
#include "ui/widgets/controls/commonGoldBtn.h"

/// The price button for rows and corners. It may also count down the time until something is free.
class commonGoldSmallBtn : public commonGoldBtn {
public:
    static constexpr int time = 3;
    explicit commonGoldSmallBtn(engine::Body body = "commonGoldSmallBtn");
    void setEnabled(bool enabled) { button_.setEnabled(enabled); }

private:
    void showOwn(const Param& param) override;
};
