/*
 * Welcomes a player with two films and keeps the way on hidden until the background film is ready
 * or 1.5 seconds have passed since entering. Both ways end in reveal(true), so whichever comes
 * second changes nothing.
 */
#include "screens/alliance/joining/allianceFirstJoinView.h"

#include "base/records/scenes.h"
#include "engine/animation/animation.h"
#include "engine/text/language.h"
#include "engine/widget/widgets.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceFirstJoinView)

namespace {
engine::Movie& addIntroMovie(engine::Node& holder, std::string_view file, engine::Vec2 anchor) {
    engine::Movie& movie = holder.add(engine::Movie::load(file, true));
    movie.setAnchor(anchor);
    return movie;
}
}  // namespace

allianceFirstJoinView::allianceFirstJoinView()
    : basePanel("allianceFirstJoinView"),
      join_(child<engine::Button>("Button_join")),
      background_(addIntroMovie(child("Top_Node_bg"), "sp_jrlm_003.usm", {0.5f, 1})) {
    isHidePrePanel = false;
    VeskDSendMessage(MESSAGE_MAIN_IPHONEX_UPDATE{.onEnter = true});
    setBackGround(204);
    const bool isArabic = engine::language() == "ar";
    // Every language but Arabic gets the other film and its holder.
    addIntroMovie(child(isArabic ? "Node_sp_ar" : "Node_sp_en"), isArabic ? "sp_jrlm_002.usm" : "sp_jrlm_001.usm", {0.5f, 0}).play();
    onPress(join_, [this] { closePanel(); });
    // Hidden before onReady() is registered, so a film that is ready at once isn't covered up
    // again.
    reveal(false);
    background_.onReady([this] {
        background_.play();
        reveal(true);
    });
}

/// A film that never gets ready must not lock him in.
void allianceFirstJoinView::onEnterOther() {
    constexpr float longestWait = 1.5f;
    basePanel::onEnterOther();
    VeskDCreateDelayTimer(
        id(), [this] { reveal(true); }, longestWait);
}

void allianceFirstJoinView::fitToScreen() {
    constexpr float low = 960, tall = 1136;
    const float height = engine::screenSize().h;
    // Grows only on screens above 1136: a height of 1420 gives 1.25.
    background_.setScale(std::max(1.f, height / tall));
    // A height of 900 lowers the foot to -40, 1000 leaves it at 0 and 1200 raises it to 100.
    bottom_.setPosition({bottom_.position().x, height < low ? -40.f : height > tall ? 100.f : 0.f});
}

void allianceFirstJoinView::reveal(bool shown) {
    way_.setVisible(shown);
    join_.setVisible(shown);
}
