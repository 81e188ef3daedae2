/*
 * Gives the statue sprite the picture of its quality and, for qualities 11 to 15, a film on top.
 * showStatueBrave turns stars into a quality and can be called again on the same sprite, since the
 * film is found by its name and then swapped, moved or removed.
 */
#include "screens/army/braveStatue/statueBrave.h"

#include "base/constants/buildDef.h"
#include "engine/animation/animation.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"

static void updateBraveStatueEffect(engine::Sprite& statue, int quality) {
    struct Film {
        int quality;
        std::string_view name;
        engine::Vec2 at;
    };
    static constexpr Film films[] = {
        {11, "G_gmshz_bf.usm", {293, 480}}, {12, "G_gmshz_sm.usm", {288, 318}}, {13, "G_gmshz_dd.usm", {293, 480}},
        {14, "G_gmshz_hy.usm", {287, 311}}, {15, "G_gmshz_yh.usm", {288, 322}},
    };
    constexpr std::string_view name = "Movie_quality";
    auto* playing = statue.find<engine::Movie>(name, true);
    const auto* film = std::ranges::find(films, quality, &Film::quality);
    // This quality has no film, so one left from an earlier call goes.
    if (film == std::end(films)) {
        if (playing) playing->remove();
        return;
    }
    if (!playing) {
        playing = &statue.add(engine::Movie::load(film->name, true));
        playing->name = name;
        playing->setBlend(engine::Blend::Additive);
        playing->play();
    } else if (playing->frame() != film->name) {
        playing->setFrame(film->name);
    }
    playing->setPosition(film->at);
}

void showStatueBrave(engine::Sprite& statue, int starLv) {
    const int quality = cityltCtrl::getQualityByStarLv(starLv).quality;
    // Kept and set again after the new picture, so that the caller's scale holds.
    const engine::Vec2 scale = statue.scale();
    statue.setFrame(std::string("bg_armor_build_") + (quality < 10 ? "0" : "") + std::to_string(quality) + ".png");
    statue.setScale(scale);
    updateBraveStatueEffect(statue, quality);
}

std::string statueBraveName(int starLv) {
    // With no stars there is no quality to name, so the building's own name stands.
    return starLv ? cityltCtrl::getStarBraveStatueLvStr(starLv) : buildDescribeRead::getName(BUILDID::STAR_BRAVE_STATUE);
}
