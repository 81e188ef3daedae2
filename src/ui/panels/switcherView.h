#pragma once
#include "ui/baseView.h"

/// The curtain between city, map and login. It opens by itself when nobody does.
class switcherView : public ccsView {
public:
    explicit switcherView(engine::Fn<> covered = {}, const char* layout = "switcherView");
    void showSwitcher(engine::Node& scene);
    void closeSwitcher();

private:
    void fitToScreen() override;
    engine::Fn<> covered_;
    bool closing_ = false;
};

/// The Persian shop's: a night sky of its own.
class switcherView_fa : public switcherView {
public:
    explicit switcherView_fa(engine::Fn<> covered = {}) : switcherView(std::move(covered), "switcherView_fa") {}
};
