#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "app/game/baseView.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

/// Buttons of a layout of which one is chosen. Each holds its title, "text_tab", and a mark for what is new, "Sprite_new".
class TabStrip {
public:
    struct Tab {
        std::string_view button, title;
    };
    TabStrip(engine::Node& layout, std::initializer_list<Tab> tabs, std::function<void(int)> tapped);
    void choose(int index);  // only how it looks
    int chosen() const { return chosen_; }
    void setNew(int index, bool isNew) { tabs_[size_t(index)].mark->setVisible(isNew); }

private:
    struct Parts {
        engine::Ref<engine::Button> button;
        engine::Ref<engine::Text> title;
        engine::Ref<engine::Node> mark;
    };
    std::vector<Parts> tabs_;
    int chosen_ = 0;
};
