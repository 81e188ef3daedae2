#include "app/game/commonView/plainPanel.h"

#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "engine/store/table.h"

namespace {
struct Screen {
    void read(const engine::Cells&) {}  // its name is all
};
const engine::Table<Screen> screens("screens");
}  // namespace

engine::Ref<plainPanel> plainPanel::make(std::string_view screen) {
    return screens.find(screen) ? engine::create<plainPanel>(std::string(screen)) : nullptr;
}

plainPanel::plainPanel(std::string screen) : touchBaseView("plainPanel"), screen_(std::move(screen)) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + screen_));
}
