/*
 * Lays out the unfolded part of a march in bands: heroes, artifacts, then troops in pairs.
 * heightOf measures what hang draws from the top down, and both rest on areBeside and tileScale; a
 * change to one has to be made in the other, or rows and contents no longer match.
 */
#include "screens/worldMap/marchLists/marchBands.h"

#include <algorithm>

#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/heroes/heroShowBanner.h"

static constexpr float troopHeight = 100;

/// Heroes and artifacts share a row, in which the tiles of a full house are a little smaller.
static bool areBeside(const March& march) {
    constexpr size_t most = heroShowBanner::tilesInRow + 2;
    // Also true for heroes without artifacts that fit one row; hang relies on this when it takes
    // off the height of the last banner band.
    return !march.heroInfo.empty() && march.heroInfo.size() + march.armsInfo.size() <= most &&
           march.heroInfo.size() <= heroShowBanner::tilesInRow;
}
static float tileScale(const March& march) {
    constexpr float usual = heroShowBanner::tilesInRow;
    // If a row usually held 5 tiles, 4 heroes and 3 artifacts would be drawn at 5/7 of their size.
    return areBeside(march) ? std::min(1.f, usual / float(march.heroInfo.size() + march.armsInfo.size())) : 1;
}

float MarchBands::heightOf(const March& march) const {
    const float heroes = march.heroInfo.empty() ? 0 : banner * tileScale(march) + heroShowBanner::extendHeightFor(march.heroInfo.size());
    const float artifacts = march.armsInfo.empty() || areBeside(march) ? 0 : banner;
    // An odd troop takes a row of its own: 5 troops need 3 rows, 300 points at scale 1.
    return heroes + artifacts + troopHeight * scale * float((march.army.size() + 1) / 2);
}

void MarchBands::hang(engine::Node& place, const March& march, float top) const {
    constexpr float bannerMargin = 4;  // they have none of their own
    const float tiles = tileScale(march), heroesWide = heroShowBanner::pitch * float(march.heroInfo.size()) * tiles;
    // Captures top by reference, so each part hangs from where the bands before it have ended.
    const auto hangOne = [&](engine::Node& part, float down, float aside, float size = 1) {
        part.setAnchor({0.5f, 1});
        part.setScale(scale * size);
        // A part 600 wide at size 0.8 is 480 wide; moved by 300 * 0.2 = 60, it keeps its edge 300
        // from the middle.
        aside -= part.size().w / 2 * (1 - size);  // smaller ones begin on the same line
        part.setPosition({place.size().w / 2 - VeskDFSign(aside * scale), top - down});
    };
    if (!march.heroInfo.empty()) {
        auto& heroes = place.add(engine::create<heroShowBanner>());
        heroes.initData(march.heroInfo);
        hangOne(heroes.node(), bannerMargin, 0, tiles);
        // Heroes with a band to themselves may need further rows of tiles, which the banner's
        // extra height covers.
        if (!areBeside(march)) top -= banner + heroes.getExtendHeight();
    }
    if (!march.armsInfo.empty()) {
        auto& artifacts = place.add(engine::create<artifactShowBanner>());
        artifacts.initData(march.armsInfo);
        hangOne(artifacts.node(), bannerMargin, areBeside(march) ? heroesWide : 0, tiles);
    }
    // Takes off the shared band, or that of artifacts standing alone, whose tiles have scale 1.
    if (areBeside(march) || !march.armsInfo.empty()) top -= banner * tiles;
    for (size_t i = 0; i < march.army.size(); ++i) {
        auto& troop = place.add(engine::create<commonArmySingle>());
        troop.initData({march.army[i].id, march.army[i].num});
        const float middle = troop.node().size().w / 2;
        // Troops fill row by row: number 3 stands in row 1 of the second column, 100 points down
        // at scale 1.
        hangOne(troop.node(), troopHeight * scale * float(i / 2), i % 2 ? middle : -middle);
    }
}
