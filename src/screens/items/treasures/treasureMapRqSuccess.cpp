#include "screens/items/treasures/treasureMapRqSuccess.h"

#include "base/curves.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/text/language.h"
#include "screens/items/treasures/treasureMapPage.h"
#include "screens/items/treasures/treasureMapTask.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(treasureMapRqSuccess)

namespace {
/// Dots from beside the first waypoint past the others to the treasure, as the picture's path runs.
std::vector<engine::Vec2> trailOf(size_t fragments) {
    const bool isShort = fragments == 4;
    const int dots = isShort ? 23 : 24;
    std::vector<engine::Vec2> way = waypointsOf(fragments);
    way.front() = isShort ? engine::Vec2{VeskDFSign(172.6f), 81.49f} : engine::Vec2{VeskDFSign(185.47f), 84};
    way.push_back(isShort ? engine::Vec2{VeskDFSign(-175.27f), -63.17f} : engine::Vec2{VeskDFSign(-198.7f), -99.32f});
    std::vector<engine::Vec2> trail;
    const int legs = int(way.size()) - 1;
    for (int i = 0; i < dots; ++i) {
        const float place = float(i * legs) / float(dots - 1);
        const int leg = std::min(int(place), legs - 1);
        const auto at = [&](int point) { return way[size_t(std::clamp(point, 0, legs))]; };
        trail.push_back(VeskDCubicInterpolate(at(leg - 1), at(leg), at(leg + 1), at(leg + 2), place - float(leg)));
    }
    return trail;
}
}  // namespace

treasureMapRqSuccess::treasureMapRqSuccess() : touchBaseView("treasureMapRqSuccess") {
    constexpr float halfTurn = 8;
    baseView::setBackGround(204, colours::ink);  // some words stand on it without a frame
    sure_.setTitle(i18n("common_text_204"));
    sure_.onClick([this] {
        VeskDPlaySound();
        openSearch();
        closePanel();
    });
    child("icon_Box").setVisible(false);
    child("G_xuanz").run(engine::forever(engine::rotateBy(halfTurn, 180)));
    VeskDMixtureGLONEByParent(child("Center_Node"));
    if (auto* timeline = layoutRoot()->timeline()) timeline->play(true);
}

void treasureMapRqSuccess::open(const engine::Value&) {
    initData(COMPOSE_SUCCESS, collectSalaryRead::getTreasureMapInfo().front().treasureMapID);
}

void treasureMapRqSuccess::initData(VIEW_TYPE viewType, ItemId tressureMapID) {
    viewType_ = viewType;
    tressureMapID_ = tressureMapID;
    showWay();
    const bool isComposed = viewType == COMPOSE_SUCCESS;
    const auto& limits = VeskDGetCtrl<timeLimitedItemCtrl>();
    ends_ = isComposed ? limits.getNewLimitedTime(tressureMapID) : limits.getNewInUseLimitedItem(tressureMapID);
    if (ends_) onlyWhile([this] { return hasTime(); }, isComposed ? "treasuremap_text_faded" : "treasuremap_text_over");
    child("Text_next").setVisible(!isComposed);
    if (!isComposed) engine::onTap(child("Center_Node"), [this](engine::Touch&) { closePanel(); });
    engine::Text &got = child<engine::Text>("Text_Get"), &name = child<engine::Text>("Text_ItemName"),
                 &explain = child<engine::Text>("Text_Explain");
    got.setText(i18n("hero_ceremony_text_08"));
    name.setText(itemDesRead::getName(tressureMapID));
    name.setColour(itemDesRead::getCardColor(tressureMapID));
    explain.setText(i18n("treasuremap_text_21"));
    for (engine::Node* each : std::initializer_list<engine::Node*>{&got, &name, &explain, &sure_, &child("basePanel")})
        each->setVisible(isComposed);

    const std::string& language = engine::language();
    const bool isDrawn = language == "ar" || language == "en" || language == "ko";
    title_.setFrame((isComposed ? "frame_title_congratulation_" : "frame_wzsx_open_") + (isDrawn ? language : "en") + ".png");
    child<engine::Text>("Text_title").setText(i18n(isComposed ? "treasuremap_title_composed" : "treasuremap_title_begun"));
}

bool treasureMapRqSuccess::hasTime() const { return ends_ && serverTime() < *ends_; }

void treasureMapRqSuccess::openSearch() {
    if (!hasTime()) return;
    const auto search = engine::create<treasureMapTask>();
    search->initData(tressureMapID_, viewType_ == COMPOSE_SUCCESS ? BagItem{.isLimitedItem = ends_} : BagItem{.isInUseLimitedItem = ends_});
    search->show();
}

/// The picture with its waypoints, and once the search has begun a trail that grows dot by dot.
void treasureMapRqSuccess::showWay() {
    const size_t fragments = size_t(collectSalaryRead::getFragmentNumsByID(tressureMapID_));
    showMapPicture(child<engine::Image>("bg_Map"), tressureMapID_);
    const std::vector<engine::Vec2> marks = waypointsOf(fragments);
    engine::Node& first = child("single_Pos_1");
    for (size_t i = 0; i < marks.size(); ++i) {
        const engine::Ref<engine::Node> mark = i ? first.clone() : engine::Ref(&first);
        mark->name = "single_Pos_" + std::to_string(i + 1);
        if (i) map_.add(mark, first.z());
        mark->setPosition(marks[i]);
        mark->setVisible(true);
    }
    engine::Node& point = child("Image_Point");
    point.setVisible(false);
    if (viewType_ != USE_SUCCESS) return;
    constexpr float perDot = 3.f / 60;
    float after = 0;
    for (const engine::Vec2 place : trailOf(fragments)) {
        const auto dot = point.clone();
        dot->setPosition(place);
        map_.add(dot, point.z());
        dot->run(engine::sequence({engine::delay(after += perDot), engine::show()}));
    }
}

/// However the player leaves it, the search that has begun comes next. When all panels are cleared away, this one is off their stack by
/// now.
void treasureMapRqSuccess::onExitPanel() {
    if (viewType_ == USE_SUCCESS && VeskDSearchPanelFromManager(this)) openSearch();
}
