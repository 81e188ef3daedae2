#pragma once
#include "ui/widgets/controls/commonGoldBtn.h"

/// The usual price button. It may also ask for items from the bag.
class commonGoldNormalBtn : public commonGoldBtn {
public:
    static constexpr int item = 3;
    static constexpr auto priceColour = engine::Colour::hex(0xfff04a);  // while it can be paid
    explicit commonGoldNormalBtn(engine::Body body = "commonGoldNormalBtn");
    bool getBtnCheck() const { return isEnough_; }  // the bag holds the items

private:
    void showOwn(const Param& param) override;
    bool isEnough_ = false;
};
