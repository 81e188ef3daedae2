#pragma once
#include "app/game/baseView.h"
#include "app/records/ids.h"
#include "engine/text/text.h"

/// An item's name and what it is good for.
class commonTip : public baseView {
public:
    explicit commonTip(engine::Body body = "commonTip");
    void initData(ItemId id);

private:
    engine::Ref<engine::Text> name_ = node().find<engine::Text>("Text_name"), text_ = node().find<engine::Text>("Text_des");
};
