#include "app/game/commonView/plainPanel.h"

#include "app/common/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "engine/store/table.h"

namespace {
struct Screen {
    std::string name;
    void read(const engine::Cells& cells) { cells("name", name); }
};
}  // namespace

engine::Ref<plainPanel> plainPanel::make(std::string_view screen) {
    static const engine::Table<Screen> screens("screens");
    return screens.find(screen) ? engine::create<plainPanel>(std::string(screen)) : nullptr;
}

plainPanel::plainPanel(std::string screen) : touchBaseView("plainPanel"), screen_(std::move(screen)) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + screen_));
}
