#pragma once
#include "ui/touchBaseView.h"

/// Tells what an offer makes cheaper, and for how long.
class offerBuffPop : public touchBaseView {
public:
    offerBuffPop();
    void open(const engine::Value& record) override;  // {title, text, isStatue, icon, remaining, go: the offer's own screen}
};
