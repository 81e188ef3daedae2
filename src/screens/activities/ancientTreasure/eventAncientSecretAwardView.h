#pragma once
#include "ui/touchBaseView.h"

/// What one box of the ancient treasure may hold.
class eventAncientSecretAwardView : public touchBaseView {
public:
    eventAncientSecretAwardView() : touchBaseView("eventAncientSecretAwardView") {}
    void open(const engine::Value& record) override;
    void initData(int boxIndex);
};
