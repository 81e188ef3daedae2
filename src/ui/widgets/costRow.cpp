#include "ui/widgets/costRow.h"

#include "ui/nodes/mirroring.h"
#include "ui/widgets/buildCreateResBuySingle.h"

costRow::costRow(engine::Node& place, float pitch) : place_(place), pitch_(pitch) {}
costRow::~costRow() = default;

buildCreateResBuySingle& costRow::add(const ItemStack& cost, bool isRed, engine::Fn<ItemId> jump) {
    if (shown_ == cells_.size()) cells_.push_back(engine::Ref(&place_.add(engine::create<buildCreateResBuySingle>())));
    buildCreateResBuySingle& cell = *cells_[shown_++];
    cell.initData(cost, isRed);
    cell.setBtnJump(std::move(jump));
    return cell;
}

void costRow::end() {
    for (size_t i = 0; i < cells_.size(); ++i) {
        engine::Node& cell = cells_[i]->node();
        const float fromMiddle = VeskDFSign(pitch_ * ((float(shown_) - 1) / 2 - float(i)));
        cell.setVisible(i < shown_);
        cell.setPosition({place_.size().w / 2 + fromMiddle - cell.size().w / 2, 0});
    }
}
