#pragma once
#include "app/game/baseView.h"

namespace engine {
class Text;
}

/// The plate with a building's name. VeskDShowNameOnTouchEvent shows and hides it.
class cityBuildName : public baseView {
public:
    cityBuildName();
    void open(const engine::Value& record) override;
    void init(std::string_view name);

private:
    engine::Text& name_;
};
