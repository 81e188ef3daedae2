#pragma once
#include "base/records/ids.h"
#include "engine/text/text.h"
#include "ui/baseView.h"

/// An item's name and what it is good for.
class commonTip : public baseView {
public:
    explicit commonTip(engine::Body body = "commonTip");
    void initData(ItemId id);

private:
    engine::Ref<engine::Text> name_ = node().find<engine::Text>("Text_name"), text_ = node().find<engine::Text>("Text_des");
};
