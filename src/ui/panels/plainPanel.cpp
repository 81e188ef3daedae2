#include "ui/panels/plainPanel.h"

#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/store/table.h"
#include "ui/nodes/labels.h"
#include "ui/widgets/commonPopBox.h"

namespace {
struct Screen {
    bool forDevelopers = false;  // reached from their console only
    COLUMNS(forDevelopers)
};
const engine::Table<Screen> screens("screens");
}  // namespace

engine::Ref<plainPanel> plainPanel::make(std::string_view screen) {
    const Screen* known = screens.find(screen);
    const bool mayOpen = known && (!known->forDevelopers || engine::build() == engine::Build::Developer);
    return mayOpen ? engine::create<plainPanel>(std::string(screen)) : nullptr;
}

plainPanel::plainPanel(std::string screen) : touchBaseView("plainPanel"), screen_(std::move(screen)) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("screen_" + screen_));
    standAdviserBehind(child("Node_girl"));
}
