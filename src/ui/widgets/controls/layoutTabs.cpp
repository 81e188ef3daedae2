#include "ui/widgets/controls/layoutTabs.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/press.h"

/// Some layouts give it a text of its own.
static engine::Text& titleOf(engine::Button& tab) {
    auto* own = tab.find<engine::Text>("text_tab", true);
    return own ? *own : tab.title();
}

LayoutTabs::LayoutTabs(engine::Node& layout, std::initializer_list<Tab> tabs, std::function<void(int)> tapped) {
    for (const Tab& tab : tabs) {
        auto& button = engine::part<engine::Button>(layout, tab.button);
        button.setPressZoom(false);
        VeskDAutoSizeButtonTextByContent(button);
        titleOf(button).setText(i18n(tab.title));
        onPress(button, [index = int(buttons_.size()), tapped] { tapped(index); });
        buttons_.push_back(&button);
    }
    choose(0);
}

void LayoutTabs::choose(int index) {
    chosen_ = index;
    for (int i = 0; i < int(buttons_.size()); ++i) {
        engine::Button& tab = *buttons_[size_t(i)];
        tab.setFrames(i == index ? "tab_on" : "tab_off");
        tab.setEnabled(i != index);
        engine::TextStyle style = titleOf(tab).style();
        style.colour = i == index ? colours::cardHeading : colours::quiet;
        style.outline = 0;
        titleOf(tab).setStyle(style);
    }
}

void LayoutTabs::setNew(int index, bool isNew) { engine::part((*this)[index], "Sprite_new").setVisible(isNew); }
