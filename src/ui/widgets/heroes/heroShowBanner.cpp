#include "ui/widgets/heroes/heroShowBanner.h"

#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroTile.h"

REGISTER_VIEW(heroShowBanner)
REGISTER_VIEW(artifactShowBanner)

namespace {
constexpr float bannerPitch = heroShowBanner::pitch;
constexpr size_t tilesInRow = heroShowBanner::tilesInRow;

/// The next in the order of reading.
heroTile& addBannerTile(engine::Node& banner) {
    const size_t index = banner.children().size();
    const auto [width, height] = banner.size();
    heroTile& tile = banner.add(engine::create<heroTile>());
    tile.node().setAnchor({0.5f, 0.5f});
    tile.node().setPosition({VeskDFPosX(width - bannerPitch * (float(index % tilesInRow) + 0.5f), width),
                             height / 2 - bannerPitch * float(index / tilesInRow)});
    return tile;
}
}  // namespace

heroShowBanner::heroShowBanner(engine::Body body) : baseView(std::move(body)) {}

void heroShowBanner::initData(const HeroList& heroes) {
    node().removeChildren();
    for (const TroopHero& hero : heroes) addBannerTile(node()).showHero(hero);
    extendHeight_ = extendHeightFor(heroes.size());
}

float heroShowBanner::extendHeightFor(size_t heroes) { return heroes ? bannerPitch * float((heroes - 1) / tilesInRow) : 0; }

artifactShowBanner::artifactShowBanner(engine::Body body) : baseView(std::move(body)) {}

void artifactShowBanner::initData(const ArmsInfo& arms) {
    node().removeChildren();
    for (const int64_t id : arms) addBannerTile(node()).showArtifact(id);
}
