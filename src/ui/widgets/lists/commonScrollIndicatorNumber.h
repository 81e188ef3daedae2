#pragma once
#include "ui/baseView.h"

/// Dots under a pager, copies of one that the layout has. A single page shows none.
class commonScrollIndicatorNumber : public baseView {
public:
    struct Pages {
        int count = 1;
        float intervalWidth = 10;
        int begin = 1;
    };
    explicit commonScrollIndicatorNumber(engine::Body body = "commonScrollIndicatorNumber");
    void initData(const Pages& pages);
    void open(const engine::Value& record) override;
    void setCurLight(int page);  // from 1

private:
    std::vector<engine::Ref<engine::Node>> dots_;
};
