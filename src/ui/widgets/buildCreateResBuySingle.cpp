#include "ui/widgets/buildCreateResBuySingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "state/descriptions/publicRead.h"
#include "state/research/offerCtrls.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildCreateResBuySingle)

buildCreateResBuySingle::buildCreateResBuySingle(engine::Body body) : baseView(furnished(std::move(body), "buildCreateResBuySingle")) {
    jump_.setEnabled(false);
    plus_.setVisible(false);
    luckyBlessOpen(false, 0);
}

void buildCreateResBuySingle::initData(const ItemStack& cost, bool isRed) {
    cost_ = cost;
    icon_.setFrame(publicRead::getIcon(cost.id));
    amount_.setText(VeskDConvertNumberWithUnit(double(isRed ? std::abs(cost.count) : cost.count)));
    amount_.setColour(isRed ? COLOR3::RED : COLOR3::WHITE);
}

void buildCreateResBuySingle::setBtnJump(engine::Fn<ItemId> jump) {
    jump_.setEnabled(true);
    plus_.setVisible(true);
    jump_.onClick([this, jump] {
        VeskDPlaySound();
        jump(ItemId(cost_.id));
    });
}

int64_t buildCreateResBuySingle::luckyBlessOpen(bool open, int64_t haveRes) {
    strike_.setVisible(open);
    lower_.setVisible(open);
    if (!open) return cost_.count;
    const int64_t lowered = VeskDGetCtrl<luckyBlessCtrl>().getResult(cost_.count);
    strike_.setSize({amount_.drawnSize().w * 1.2f, strike_.size().h});
    lower_.setText(VeskDConvertNumberWithUnit(double(lowered)));
    lower_.setColour(haveRes < lowered ? COLOR3::RED : COLOR3::GREEN);
    return lowered;
}
