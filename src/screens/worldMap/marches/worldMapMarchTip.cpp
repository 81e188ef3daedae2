#include "screens/worldMap/marches/worldMapMarchTip.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/marches/marchActions.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/army/troopIds.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/heroes/heroShowBanner.h"

using engine::part;
using Side = kingdomMapCtrl::Side;

namespace {
constexpr float tipButtonPitch = 104, troopsHeight = 84, leadersHeight = 66;

/// With those of a rally's members who are there.
std::vector<TroopCount> troopsWith(const MarchRecord& march) {
    MarchTroops all = march.troops;
    for (const MarchRecord* member : mapCtrl().getRallyMembers(march.id))
        for (const auto& [id, count] : member->troops)
            if (!member->isMoving()) all[id] += count;
    std::vector<TroopCount> troops;
    for (const auto& [id, count] : all) troops.push_back({id, count});
    std::ranges::stable_sort(troops, std::greater{}, [](const TroopCount& kind) { return serviceFunctions::getArmyViewLev(kind.id); });
    return troops;
}
}  // namespace

worldMapMarchTip::worldMapMarchTip(const MarchRecord& march, bool hidesButtons)
    : baseView("worldMapMarchTip"), hidesButtons_(hidesButtons), list_(child<engine::VirtualList>("List_troops")) {
    auto& lord = child<engine::Text>("Text_lord");
    lord.setText(marchWords::lordOf(march));
    lord.setColour(colourOfSide(mapCtrl().getSideOf(march)));
    const bool goesHome = march.stage == MarchRecord::Stage::Back;
    child<engine::Text>("Text_goal").setText(goesHome ? i18n("march_text_homeward") : marchWords::goalOf(march));
    showTime(march);
    showForces(march);
}

void worldMapMarchTip::showTime(const MarchRecord& march) {
    part<engine::ProgressBar>(plate_, "ProgressBar_time").setPercent(marchWords::percentOf(march));
    part<engine::Text>(plate_, "Text_doing").setText(marchWords::doingOf(march) + "  " + marchWords::timeOf(march));
    if (!hidesButtons_) offer(actionsFor(march));
}

/// The plate is as high as what it shows: the lines hang from its top, the leaders stand at its foot.
void worldMapMarchTip::showForces(const MarchRecord& march) {
    const Side side = mapCtrl().getSideOf(march);
    const bool isKnown = side == Side::Own || side == Side::Allied;
    if (isKnown) troops_ = troopsWith(march);
    const bool hasLeaders = isKnown && !(march.heroes.empty() && march.arms.empty());
    if (hasLeaders) {
        widget<heroShowBanner>("CCS_heroShowBanner_heroes").initData(march.heroes);
        widget<artifactShowBanner>("CCS_artifactShowBanner_arms").initData(march.arms);
    }
    list_.setVisible(!troops_.empty());
    list_.setFlow(engine::VirtualList::Flow::Along);
    list_.setSource({.count = [this] { return int(troops_.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{68, troopsHeight};
                         },
                     .make = [](int) { return engine::loadLayout("worldMapMarchTroop"); },
                     .fill = [this](engine::Node& cell, int index) { fill(cell, troops_[size_t(index)]); }});
    list_.refresh();

    const float unused = (troops_.empty() ? troopsHeight : 0) + (hasLeaders ? 0 : leadersHeight);
    plate_.setSize({plate_.size().w, plate_.size().h - unused});
    engine::Node& lines = child("Node_lines");
    lines.setPosition({lines.position().x, plate_.size().h});
}

void worldMapMarchTip::fill(engine::Node& cell, TroopCount troop) {
    auto& shown = cell.attach<commonArmySingle>();
    shown.initData({.id = troop.id, .num = troop.num});
    shown.setArmyNum(VeskDConvertNumberWithUnit(double(troop.num)));
    part<engine::Button>(cell, "Button_soldier").onClick([troop] {
        VeskDPlaySound();
        VeskDOpenPanel("soldiersInfoTipView", {{"armyId", troop.id}});
    });
}

/// They may change under way: somebody else wins what it goes for.
void worldMapMarchTip::offer(std::vector<MapAction> actions) {
    if (std::ranges::equal(actions, actions_, &MapAction::looksLike)) return;
    actions_ = std::move(actions);
    engine::Node& row = child("Node_buttons");
    row.removeChildren();
    for (float place = float(actions_.size() - 1) / 2; const MapAction& action : actions_)
        row.add(engine::create<worldMapButton>(action)).node().setPosition({VeskDFSign(tipButtonPitch * place--), 0});
}
