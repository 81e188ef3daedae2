/*
 * Fills the head of a rally's detail: the title, the main party with its place and distance, the
 * troops, the terms for joining and the time. The caller hands in the data through separate
 * methods, and nothing of it is kept here beyond what the nodes show. Captions are set first and
 * measured, and their values placed behind them, so lines fit words of any length. Positions go
 * through VeskDFSign() to suit a mirrored layout. showInfo() also places the lines for the terms,
 * while showTerms() decides whether they are seen.
 */
#include "screens/worldMap/warHall/allianceWarRallyHead.h"

#include "base/constants/armyDef.h"
#include "base/constants/mapDef.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marchLists/allianceWarCard.h"
#include "state/city/cityCtrl.h"
#include "state/player/gametop.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/tileArea.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/commonProgressBar.h"

using engine::part;
using engine::Text;

namespace {
constexpr float captionGap = 20, infoPitch = 40;

/// Where its value begins.
float behindCaption(const Text& caption, float more = captionGap) {
    return caption.position().x - VeskDFSign(caption.drawnSize().w + more);
}

/// Captions are as wide as their words.
template <class Value>
Value& say(engine::Node& line, std::string_view caption, std::string_view words, std::string_view value) {
    auto& title = part<Text>(line, caption);
    title.setText(words);
    auto& shown = part<Value>(line, value);
    shown.setPosition({behindCaption(title), 0});
    return shown;
}
}  // namespace

allianceWarRallyHead::allianceWarRallyHead(engine::Body body) : baseView(std::move(body)) {
    VeskDDrawTextUnderLine(child<Text>("Text_place"));
}

void allianceWarRallyHead::showSide(const std::string& title, int relation, bool isSelfIn) {
    const engine::Colour words = wordColourOfRelation(relation);
    state_.setText(title);
    state_.setColour(words);
    members_.setColour(isSelfIn ? colours::good : words);
    for (const char* ground : {"Image_title_bg", "Image_headBg"}) child(ground).setColour(colourOfRelation(relation));
}

void allianceWarRallyHead::showInfo(const MapEnd& mainParty, int members) {
    say<Text>(child("Node_name"), "Text_name", i18n("common_text_650", {{"name", ""}}), "Text_realName").setText(mainParty.name);
    const auto& picture = say<engine::Image>(child("Node_member"), "Text_memeber", i18n("common_text_651"), "Image_member");
    members_.setText(std::to_string(members));
    // Stands 6 beyond the picture, whose place say() has just worked out from the caption, so it
    // can't be set earlier.
    members_.setPosition(picture.position() - engine::Vec2(VeskDFSign(picture.size().w + 6), 0));
    say<engine::Button>(child("Node_pos"), "Text_pos", i18n("common_text_1915", {{"title", i18n("common_text_2588")}}), "Button_pos");
    child<Text>("Text_place").setText(coordinatesText({mainParty.x, mainParty.y}));

    const auto [x, y] = VeskDGetCtrl<cityCtrl>().getCurCityPos();
    // Rounded up, so a distance of 10.2 reads as 11.
    const auto distance = int64_t(std::ceil(distanceBetween({x, y}, {mainParty.x, mainParty.y})));
    say<Text>(distance_, "Text_distance", i18n("common_text_4295"), "Text_realMiles")
        .setText(i18n("common_text_489", {{"distance", distance}}));
    distance_.setVisible(mainParty.uid != gametop::getPlayerID());
    // The two lines below close the gap when the distance is hidden. With the distance at height
    // 100 they stand at 60 and 20, and without it at 100 and 60. Reckoned from the distance line
    // and not from their own places, so repeated calls don't make them drift.
    float height = distance_.position().y - (distance_.visible() ? infoPitch : 0);
    for (engine::Node* line : {&classes_, &level_}) {
        line->setPosition({line->position().x, height});
        height -= infoPitch;
    }
}

void allianceWarRallyHead::showTroops(int64_t count, int64_t most) {
    // Without a limit the count serves as its own, so 500 of 0 reads 500 of 500. Above a limit the
    // count is cut: 700 of 500 also reads 500 of 500.
    if (most <= 0) most = count;
    child<Text>("Text_troops").setText(i18n("common_text_296", {{"cur", std::min(count, most)}, {"max", most}}));
}

// Without a leader there are no terms to show, and both lines are hidden. Their places stay as
// showInfo() set them.
void allianceWarRallyHead::showTerms(const March* leader) {
    classes_.setVisible(leader);
    level_.setVisible(leader);
    if (!leader) return;
    showClasses(leader->forbidArmyClass);
    showLowestLevel(*leader);
}

void allianceWarRallyHead::showClasses(const std::set<int>& barred) {
    int shown = 0;
    for (int armyClass = gArmyClass::charists; armyClass >= gArmyClass::infantry; --armyClass) {
        engine::Node& icon = child("icon_mass_army_0" + std::to_string(armyClass));
        icon.setVisible(!barred.contains(armyClass));
        // Barred classes leave no gap, since the place advances only for icons that are shown.
        if (icon.visible()) icon.setPosition({VeskDFSign(infoPitch * float(shown++)), 0});
    }
    auto& caption = child<Text>("Text_title_mass");
    caption.setText(i18n("common_text_4524") + ":");
    // The node is put so far out that the last icon shown comes next to the caption. Three icons
    // give 20 + 40 * 2.5 = 120 for the first one, and the third, 80 nearer, has its middle at 40:
    // the gap of 20 and half a pitch.
    child("Node_classes").setPosition({behindCaption(caption, captionGap + infoPitch * (float(shown) - 0.5f)), 0});
}

void allianceWarRallyHead::showLowestLevel(const March& leader) {
    double level = std::max(1., leader.armyMinLv);
    const char* key = "atlantiswar_text_0277";
    const int toHold = VeskDGetCtrl<atlantisWarCtrl>().getOccupyQueueArmyMinLv();
    // The building's own demand replaces the leader's only if it is higher, and brings its own
    // wording. At equal levels the leader's wording stays.
    if (leader.to.objType == gMapObjTypeDef::mapTypeAtlantisWarBuilding && toHold > level) level = toHold, key = "atlantiswar_text_0301";
    const int whole = int(level);
    // A level between two whole ones, such as 4.5, is cut to 4 and put into a text of its own,
    // while 4 is shown as the bare number.
    const std::string shown = level > whole ? i18n("Glory_text_26", {{"lv", whole}}) : std::to_string(whole);
    child<Text>("Text_lv").setMarkup(
        i18n_html(key, {{"var", i18n("atlantiswar_text_0278", {{"lv", shown}}), {.colour = COLOR3::WHITE}}}, {.colour = colours::quiet}));
}

void allianceWarRallyHead::showTime(const March& leader, bool isAttacker) {
    const bool isMoving = leader.status == gMapMoveLineStatusType::moveLineStatusTypeMoving;
    // A march past its end would give a negative rest, so 0 is the least, which shows no time left
    // and a full bar.
    const int64_t left = std::max<int64_t>(0, queueTimeUtil::getRemainTime(leader)), total = queueTimeUtil::getTotalTime(leader);
    const char* key = isAttacker ? (isMoving ? "common_text_295" : "common_text_293") : (isMoving ? "common_text_915" : "common_text_914");
    child<Text>("Text_time").setText(i18n(key, {{"time", VeskDConvertSecondToString(double(left))}}));
    // The bar shows the time gone by: with 300 in total and 120 left it stands at 180.
    widget<commonProgressBar>("CCS_commonProgressBar_time").setProgressDate({double(total), double(total - left)});
}
