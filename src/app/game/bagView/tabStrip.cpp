#include "app/game/bagView/tabStrip.h"

#include "app/common/helpers/sound.h"
#include "app/common/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"

TabStrip::TabStrip(engine::Node& layout, std::initializer_list<Tab> tabs, std::function<void(int)> tapped) {
    for (const Tab& tab : tabs) {
        auto* button = &engine::part<engine::Button>(layout, tab.button);
        const int index = int(tabs_.size());
        tabs_.push_back({button, &engine::part<engine::Text>(*button, "text_tab"), &engine::part(*button, "Sprite_new")});
        tabs_.back().title->setText(i18n(tab.title));
        tabs_.back().mark->setVisible(false);
        button->setPressZoom(false);
        button->onClick([index, tapped] {
            VeskDPlaySound();
            tapped(index);
        });
    }
    choose(0);
}

void TabStrip::choose(int index) {
    static constexpr uint32_t brown = 0x5a2410, quiet = 0xb9c6ff;
    chosen_ = index;
    for (int i = 0; i < int(tabs_.size()); ++i) {
        const Parts& tab = tabs_[size_t(i)];
        tab.button->setFrames(i == index ? "tab_on" : "tab_off");
        tab.button->setEnabled(i != index);
        tab.title->setColour(engine::Colour::hex(i == index ? brown : quiet));
    }
}
