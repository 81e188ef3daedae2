#include "screens/purchases/rechargeGiftNode.h"

#include "base/constants/rechargeDef.h"
#include "engine/object/value.h"
#include "screens/purchases/rechargeView.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(rechargeGiftNode)

rechargeGiftNode::rechargeGiftNode(engine::Body body) : baseView(std::move(body)) {
    onPress(button_, [this] {
        const auto store = engine::create<rechargeView>();
        store->jumpToLimitNodeByList(gRechargeCenterCategory::HOTGIFT, gifts_);
        store->show();
    });
}

void rechargeGiftNode::open(const engine::Value& record) {
    gifts_.clear();
    for (const engine::Value& gift : record["rechargeIDList"].items()) gifts_.push_back(gift.whole().value_or(0));
}
