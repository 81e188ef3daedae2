#pragma once
#include "app/game/baseView.h"

/// Stands in for a city or map that is still to come.
class plainScene : public ccsView {
public:
    explicit plainScene(std::string className);
    std::string_view className() const override { return className_; }

private:
    std::string className_;
};
