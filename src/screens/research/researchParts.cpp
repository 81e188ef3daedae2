#include "screens/research/researchParts.h"

#include <glm/trigonometric.hpp>

#include "base/constants/wholeDefineEvent.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/offerCtrls.h"
#include "ui/widgets/timerLabel.h"

int64_t researchPowerGain(int64_t tid, int level) {
    return collegeDesRead::getFight(tid, level + 1) - collegeDesRead::getFight(tid, level);
}

std::string researchPowerLine(int64_t tid, int level) {
    return i18n("common_text_128", {{"power", "+" + formatnumberthousands(researchPowerGain(tid, level))}});
}

std::string currentEffectLine(std::string_view effect) { return i18n("common_text_279") + ": " + std::string(effect); }
std::string nextEffectLine(std::string_view effect) { return i18n("common_text_280") + ": " + std::string(effect); }

bool isResearchBlessed() {
    return VeskDGetCtrl<luckyBlessCtrl>().getLuckyData().curEffectType == gLuckyBlessActivityEffectType::TECHNOLOGY_RESEARCH;
}

void showResearchBlessing(engine::Text& line) {
    timerLabel& countdown = VeskDCreateTimerLabel(line);
    line.setVisible(isResearchBlessed());
    if (!line.visible()) return;
    const std::string percent = std::to_string(VeskDGetCtrl<luckyBlessCtrl>().getLuckyData().discount / 10) + "%";
    countdown.setTimeLast([percent](const std::string& time, double) { return i18n("lucky_text_19", {{"num", percent}, {"time", time}}); });
    countdown.beginTimeNode([] { return double(VeskDGetCtrl<luckyBlessCtrl>().getRealTime()); });
}

engine::Vec2 placeOnRing(float radius, float degrees) {
    return radius * engine::Vec2(std::sin(glm::radians(degrees)), std::cos(glm::radians(degrees)));
}

std::optional<int64_t> technologyOfTarget(std::string_view target, std::string_view name) {
    const auto parts = VeskDStringSplit(target, ":");
    if (parts.size() < 2 || parts[0] != name) return {};
    return std::atoll(std::string(parts[1]).c_str());
}
