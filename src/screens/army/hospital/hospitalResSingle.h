#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A resource that healing costs: what is needed, and what there is. A tap tops it up.
class hospitalResSingle : public baseView {
public:
    struct Need {
        ItemId resid = 0;
        int64_t rescount = 0, curcount = 0;  // needed, held
    };
    explicit hospitalResSingle(engine::Body body = "hospitalResSingle");
    void initData(const Need& need, const std::vector<Need>& needResList);
    void updateResource(const std::vector<Need>& needResList);
    /// What would be left; below 0: missing.
    int64_t returnDeta() const;
    ItemId resource() const { return need_.resid; }
    int64_t needed() const { return need_.rescount; }

private:
    void topUp() const;
    Need need_;
    std::vector<Need> all_;
};
