#pragma once
#include "app/game/baseView.h"

/// The curtain between city, map and login. It opens by itself when nobody does.
class switcherView : public ccsView {
public:
    explicit switcherView(engine::Fn<> covered = {});
    void showSwitcher(engine::Node& scene);
    void closeSwitcher();

private:
    engine::Fn<> covered_;
    bool closing_ = false;
};
