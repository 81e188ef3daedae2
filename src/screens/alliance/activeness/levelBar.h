#pragma once
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"

/// The alliance's level, and how many of the points it has that the next one takes.
inline void showActiveLevel(engine::Text& number, engine::ProgressBar& bar, engine::Text& points) {
    const auto& activeness = VeskDGetCtrl<allianceActiveCtrl>();
    const int level = activeness.getActiveLevel();
    const int64_t had = activeness.getActivePoint(), needed = allianceActiveltCtrl::getActiveLvPoint(level + 1);
    number.setText(std::to_string(level));
    bar.setPercent(float(std::min<int64_t>(100, had * 100 / needed)));
    points.setText(needed <= had ? i18n("hero_text_41") : i18n("common_text_155", {{"member", had}, {"total", needed}}));
}
