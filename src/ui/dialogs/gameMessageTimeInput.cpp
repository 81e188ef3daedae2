#include "ui/dialogs/gameMessageTimeInput.h"

#include "base/text/i18n.h"
#include "engine/object/bounded.h"
#include "engine/object/value.h"
#include "ui/nodes/scrollers.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(gameMessageTimeInput)

gameMessageTimeInput::gameMessageTimeInput()
    : touchBaseView("gameMessageTimeInput"), wheel_(child("Node_wheel").add(engine::create<wheelScrollView>())) {
    wheel_.name = "ScrollView_wheel";
    child<engine::Button>("Button_ok").onClick([this] { confirm(); });
}

void gameMessageTimeInput::initAllianceLvData() {
    constexpr int highestLevel = 30;
    std::vector<std::string> levels{i18n("manage_text_anyLevel")};
    for (int level = 1; level <= highestLevel; ++level) levels.push_back(std::to_string(level));
    initData("manage_text_castleLevel", levels);
}

void gameMessageTimeInput::initTimeData() {
    std::vector<std::string> hours;
    for (int hour = 0; hour < 24; ++hour) hours.push_back(hourText(hour));
    initData("setting_text_hour", hours);
}

std::string gameMessageTimeInput::hourText(int hour) { return (hour < 10 ? "0" : "") + std::to_string(hour) + ":00"; }

void gameMessageTimeInput::initData(std::string_view title, const std::vector<std::string>& values) {
    constexpr float lineHeight = 56, straight = 1e6f;  // the radius of a wheel that doesn't bend
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(title));
    const auto& pattern = child<engine::Text>("Text_value");
    Items lines;
    for (const std::string& value : values) {
        const auto line = engine::create<engine::Text>();
        line->setStyle(pattern.style());
        line->setText(value);
        lines.push_back(line);
    }
    wheel_.initData(std::move(lines), wheel_.parent()->size(), lineHeight, {.circleR = straight});
}

void gameMessageTimeInput::open(const engine::Value& record) {
    initAllianceLvData();
    setCurVal(record.value("value", 0));
}

void gameMessageTimeInput::setCurVal(int value) { wheel_.selectedCellIndex(engine::bounded(value, 0, wheel_.count() - 1)); }
void gameMessageTimeInput::setInertia(float factor) { wheel_.setInertiaValue(factor); }

void gameMessageTimeInput::confirm() {
    VeskDPlaySound();
    chosen_(std::max(0, wheel_.selected()));
    close();
}
