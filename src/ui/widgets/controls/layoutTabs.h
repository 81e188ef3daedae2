#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/widget/widgets.h"

/// Tabs whose buttons stand in the layout. Where it only leaves room for them, commonTabBtn makes its own.
class LayoutTabs {
public:
    struct Tab {
        std::string_view button, title;
    };
    /// `tapped` gets the tab's place, from 0. It chooses the tab, as whoever changes the page otherwise does.
    LayoutTabs(engine::Node& layout, std::initializer_list<Tab> tabs, std::function<void(int)> tapped);
    void choose(int index);  // only how it looks
    int chosen() const { return chosen_; }
    void setNew(int index, bool isNew);  // by the tab's mark, "Sprite_new"
    engine::Button& operator[](int index) const { return *buttons_[size_t(index)]; }

private:
    std::vector<engine::Ref<engine::Button>> buttons_;
    int chosen_ = 0;
};
