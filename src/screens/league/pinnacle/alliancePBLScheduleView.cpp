#include "screens/league/pinnacle/alliancePBLScheduleView.h"

#include "base/calendar.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(alliancePBLScheduleView)

using engine::part;
using engine::Text;

namespace {
constexpr int64_t oneDay = 86400, oneWeek = 7 * oneDay;

/// Between the first day and the last week before the finals.
int weeksFor(int legions) {
    switch (legions) {
        case 512:
            return 4;
        case 256:
            return 3;
        case 128:
            return 2;
        case 64:
            return 1;
        default:
            return 0;
    }
}

/// "03.07 Tues".
std::string dayText(int64_t time) { return dateText("%m.%d ", time, true) + i18n("league_day_short_" + dateText("%u", time, true)); }
}  // namespace

std::vector<int64_t> alliancePBLScheduleView::datesOf(int64_t begins, int legions) {
    int64_t day = begins + oneWeek + oneDay;
    std::vector<int64_t> dates{day};
    for (int week = 0; week < weeksFor(legions); ++week) {
        day += oneWeek;
        dates.insert(dates.end(), {day, day + oneDay});
    }
    for (const int64_t later : {oneWeek, oneDay, oneWeek - oneDay, oneWeek, oneWeek, oneWeek}) dates.push_back(day += later);
    return dates;
}

alliancePBLScheduleView::alliancePBLScheduleView() : touchBaseView("alliancePBLScheduleView") { initView(); }

void alliancePBLScheduleView::initView() {
    constexpr float line = 44, twoLines = 2 * line, topOfLeast = 89;
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    const int weeks = weeksFor(league.applyLegionNum());
    const float more = twoLines * float(weeks);

    engine::Node &centre = child("Center_Node"), &list = child("Node_list"), &top = child("Node_top"), &week = child("Node_clone");
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("pyramid_text_77"));
    frame.setSize({470, 467 + more});
    frame.showCard(14);
    centre.setSize(frame.getSize());
    top.setPosition({top.position().x, topOfLeast + more});

    std::vector<Text*> labels{&part<Text>(top, "Text_time")};
    for (int i = 1; i <= weeks; ++i) {
        engine::Node& copy = list.add(week.clone());
        copy.setPosition({week.position().x, top.position().y - twoLines * float(i)});
        labels.insert(labels.end(), {&part<Text>(copy, "Text_time_1"), &part<Text>(copy, "Text_time_2")});
    }
    week.setVisible(false);
    for (int i = 1; i <= 6; ++i) labels.push_back(&child<Text>("Text_date_" + std::to_string(i)));

    const std::vector<int64_t> dates = datesOf(league.seasonStartTime(), league.applyLegionNum());
    for (size_t i = 0; i < dates.size(); ++i) labels[i]->setText(dayText(dates[i]));

    // The line lies above the next day; above the finals' heading when they come next, and below all from the last day on.
    constexpr int finals = 4;
    const auto ahead = int(dates.end() - std::ranges::upper_bound(dates, serviceFunctions::systemTime()));
    engine::Node& today = child("Image_today");
    today.setPosition({today.position().x, line * float(ahead + (ahead >= finals ? 1 : 0))});
}
