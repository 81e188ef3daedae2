#pragma once
#include "ui/baseView.h"

/// A beast of the alliance, alive: it breathes.
class petShowSingle : public baseView {
public:
    struct Pet {
        int64_t pid = 0;
        int rank = 1;
    };
    explicit petShowSingle(engine::Body body = "petShowSingle");
    void initData(const Pet& pet);
    void open(const engine::Value&) override { initData({1, 1}); }

private:
    engine::Sprite& picture_ = child<engine::Sprite>("Sprite_pet");
};
