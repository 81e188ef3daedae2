#include "ui/widgets/lists/rowJump.h"

#include "engine/action/action.h"
#include "engine/list/scrollView.h"

void bringToMiddle(engine::ScrollView& list, float fromTop) {
    constexpr int settling = 1;                              // the tag of the way back
    constexpr float quick = 0.2f, rest = 0.3f, back = 0.1f;  // s
    constexpr float past = 0.5f;                             // per cent
    const float view = list.size().h, range = list.contentSize().h - view, way = fromTop - view / 2;
    list.stop(settling);
    if (range <= 0) return;
    const float percent = std::clamp(100 * way / range, 0.f, 100.f);
    const bool isNear = std::abs(range - way + list.offset().y) < view / 2;
    if (isNear) return list.scrollToPercent(percent, quick);
    list.scrollToPercent(std::min(100.f, percent + past), quick, false);
    const auto settle = engine::call([&list, percent] { list.scrollToPercent(percent, back); });
    list.run(engine::sequence({engine::delay(quick + rest), settle}), settling);
}
