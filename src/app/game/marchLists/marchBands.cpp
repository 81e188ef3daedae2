#include "app/game/marchLists/marchBands.h"

#include "app/common/nodes/mirroring.h"
#include "app/game/commonUIWidget/commonArmySingle.h"
#include "app/game/commonUIWidget/heroes/heroShowBanner.h"

float MarchBands::heightOf(const March& march) const {
    const float heroes = march.heroInfo.empty() ? 0 : banner + heroShowBanner::extendHeightFor(march.heroInfo.size());
    return heroes + (march.armsInfo.empty() ? 0 : banner) + troop * float(march.army.size());
}

void MarchBands::hang(engine::Node& place, const March& march, float top) const {
    constexpr float bannerMargin = 4;  // they have none of their own
    const auto hangOne = [&](engine::Node& part, float height, float scale, float margin, float aside = 0) {
        part.setAnchor({0.5f, 1});
        part.setScale(scale);
        part.setPosition({place.size().w / 2 + VeskDFSign(aside), top - margin});
        top -= height;
    };
    if (!march.heroInfo.empty()) {
        auto& heroes = place.add(engine::create<heroShowBanner>());
        heroes.initData(march.heroInfo);
        hangOne(heroes.node(), banner + heroes.getExtendHeight(), bannerScale, bannerMargin);
    }
    if (!march.armsInfo.empty()) {
        auto& artifacts = place.add(engine::create<artifactShowBanner>());
        artifacts.initData(march.armsInfo);
        hangOne(artifacts.node(), banner, bannerScale, bannerMargin);
    }
    for (const TroopCount& kind : march.army) {
        auto& troop = place.add(engine::create<commonArmySingle>());
        troop.initData({kind.id, kind.num});
        hangOne(troop.node(), MarchBands::troop, 1, 0, (heroShowBanner::width * bannerScale - troop.node().size().w) / 2);
    }
}
