#include "screens/league/pinnacle/pinnacleScreens.h"

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/panels.h"

void pinnacleScreens::showTimeLeft(engine::Text& label) {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const auto left = league.getLeftTime(league.pinnacleSeasonState());
    if (left && *left >= 0) label.setText(VeskDConvertSecondToString(double(*left)));
}

std::string pinnacleScreens::textOfEnd() {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    return i18n("pyramid_tips_16", {{"time", durationInWords(league.getLeftTime(league.pinnacleSeasonState()).value_or(0))}});
}

void pinnacleScreens::showScheduleLink(engine::Text& label, std::string_view key) {
    leagueEntry::showLink(label, key, [] { VeskDOpenPanel("alliancePBLScheduleView"); });
}

void pinnacleScreens::layDesert(engine::Node& screen) {
    constexpr float horizon = 0.62f;  // of the pyramid's height
    engine::Node &desert = engine::part(screen, "Image_desert"), &pyramid = engine::part(screen, "Image_pyramid");
    desert.setSize({desert.size().w, pyramid.toWorld({0, pyramid.size().h * horizon}).y - screen.toWorld({0, 0}).y});
}

void pinnacleScreens::prepareChooser(commonDropDownBox& box, engine::Fn<int> chosen) {
    box.setDir(0);
    box.setFlipArrow(true);
    box.setIsCustom(true);
    box.setOffset({-72, -5});
    box.setCustomParam({.scrollOffsetY = 3, .borderOffsetY = 30, .borderPadding = {15, 36, 15, 5}});
    box.setSelectSingleTarget("Image_select");
    box.addEventListener(std::move(chosen));
    box.initData({.maxHeight = 310, .childSize = {300, 60}});
}

pinnacleScreens::Choice pinnacleScreens::choiceOf(const std::vector<Legion>& legions, bool (*takesPart)(const Legion&),
                                                  bool (*waits)(const Legion&)) {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const bool forAll = league.getGroupManagerRank() == gLegionRights::LEADER;
    const auto own = league.getOwnLegion();
    const auto fights = league.getOwnPBLLegion();
    Choice choice;
    bool isAwaited = false;
    for (const Legion& legion : legions) {
        const bool isOwn = own && own->legionIndex == legion.legionIndex;
        if (legion.battleSeasonType != gSeasonType::PINNACLE_SEASON || !takesPart(legion) || (!forAll && !isOwn)) continue;
        choice.legions.push_back({legion.legionName, legion.legionIndex});
        if (isAwaited) continue;
        isAwaited = waits(legion);
        const bool isBetter = isAwaited || (fights && fights->legionIndex == legion.legionIndex);
        if (!choice.chosen || isBetter) choice.chosen = legion.legionIndex;
    }
    return choice;
}

std::optional<Legion> pinnacleScreens::legionAt(const std::vector<Legion>& legions, int index) {
    const auto* found = findIn(legions, index, &Legion::legionIndex);
    return found ? std::optional(*found) : std::nullopt;
}
