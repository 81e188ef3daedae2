#pragma once
#include "ui/touchBaseView.h"

/// Celebrates a mastery that was just unlocked. Any tap leads on to its detail.
class masteryLockPopView : public touchBaseView {
public:
    struct Unlocked {
        int64_t bid = 0;
        bool needBack = false;
    };
    masteryLockPopView();
    void initData(const Unlocked& unlocked);
    void open(const engine::Value& record) override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;
};
