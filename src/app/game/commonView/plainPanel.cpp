#include "app/game/commonView/plainPanel.h"

#include "app/common/text/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "engine/phone/phone.h"
#include "engine/store/table.h"

namespace {
struct Screen {
    std::string name, about;
    bool forDevelopers = false;  // reached from their console only
    void read(const engine::Cells& cells) {
        cells("name", name);
        cells("about", about);
        cells("forDevelopers", forDevelopers);
    }
};
const engine::Table<Screen>& screens() {
    static const engine::Table<Screen> all("screens");
    return all;
}
}  // namespace

engine::Ref<plainPanel> plainPanel::make(std::string_view screen) {
    const Screen* known = screens().find(screen);
    const bool mayOpen = known && (!known->forDevelopers || engine::build() == engine::Build::Developer);
    return mayOpen ? engine::create<plainPanel>(std::string(screen)) : nullptr;
}

plainPanel::plainPanel(std::string screen) : touchBaseView("plainPanel"), screen_(std::move(screen)) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + screen_));
    const std::string& about = screens().find(screen_)->about;
    child<engine::Text>("Text_about").setText(i18n(about.empty() ? "common_text_soon" : "soon_text_" + about));
    child("Text_soon").setVisible(!about.empty());
    if (!about.empty()) child<engine::Image>("Image_soon").setFrame("img_soon_" + about);
}
