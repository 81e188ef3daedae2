#pragma once
#include "ui/baseView.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

/// The plate with a building's name, as wide as that. VeskDShowNameOnTouchEvent shows and hides it.
class cityBuildName : public baseView {
public:
    cityBuildName();
    void open(const engine::Value& record) override;
    void init(std::string_view name);

private:
    engine::Image& plate_;
    engine::Text& name_;
};
