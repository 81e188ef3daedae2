#include "app/game/commonView/plainPanel.h"

#include "app/common/i18n.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "engine/object/value.h"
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

void plainPanel::open(const engine::Value& record) {
    std::string lines;
    for (const auto& [name, value] : record.fields()) lines += name + ": " + (value.text() ? *value.text() : value.json()) + "\n";
    record_.setText(lines.empty() ? i18n("common_text_soon") : lines);
}
