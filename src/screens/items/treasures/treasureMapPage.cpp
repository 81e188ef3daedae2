#include "screens/items/treasures/treasureMapPage.h"

#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/mesh/mesh.h"
#include "state/descriptions/armyDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/widgets/timerLabel.h"

using engine::Node;

namespace {
constexpr int mostFragments = 5;
constexpr std::string_view unticked = "btn_wzsx_gx02.png", ticked = "btn_wzsx_gx01.png";

bool isHeld(ItemId fragment) { return VeskDGetCtrl<backpackCtrl>().getItemCount(fragment) > 0; }
int64_t pauseLeft(ItemId fragment) {
    return FragmentAsking::pause - (serverTime() - VeskDGetCtrl<collectSalaryCtrl>().getLastRequireTime(fragment));
}
/// A position that is measured from where reading begins.
float along(float distance) { return VeskDFIsRA() ? -distance : distance; }

/// The first one, and copies of it up to that number.
std::vector<engine::Ref<Node>> series(Node& page, const std::string& stem, int count) {
    std::vector<engine::Ref<Node>> all{&engine::part(page, stem + "1")};
    while (int(all.size()) < count) {
        const auto copy = all.front()->clone();
        copy->name = stem + std::to_string(all.size() + 1);
        all.front()->parent()->add(copy, all.front()->z());
        all.push_back(copy);
    }
    return all;
}
}  // namespace

void showMapPicture(engine::Image& picture, ItemId map) {
    picture.setFrame("treasureMap_" + std::to_string(map));
    picture.setFlip(VeskDFIsRA(), false);
}

std::vector<engine::Vec2> waypointsOf(size_t fragments) {
    if (fragments == 4) return {{along(-213), 83}, {along(-70), -65}, {along(72), 67}};
    return {{along(-210), 105}, {along(-120), -60}, {along(10), 45}, {along(113), -21}};
}

treasureMapPage::treasureMapPage(Node& node, engine::Fn<int> chosen)
    : node_(&node),
      picture_(engine::part<engine::Image>(node, "bg_Map")),
      marks_(series(node, "single_Pos_", mostFragments - 1)),
      lines_(series(node, "Image_Light_Line_", mostFragments - 1)) {
    engine::part(node, "icon_Box").setVisible(false);
    for (const engine::Ref<Node>& cell : series(node, "Node_SingleInfo_", mostFragments)) {
        cells_.push_back({cell, engine::part<engine::CheckBox>(*cell, "CheckBox"), engine::part<engine::Text>(*cell, "Text_CD"),
                          engine::part<engine::Image>(*cell, "icon_level"), engine::part<engine::Text>(*cell, "Text_Have"),
                          engine::part(*cell, "Node_Index")});
        cells_.back().box.onChange([chosen, number = int(cells_.size())](bool checked) {
            if (checked) chosen(number);
        });
    }
}

bool treasureMapPage::show(const TreasureMap& map, bool isGift) {
    fragments_ = int(map.fragment.size());
    float held = 0;  // a bit for each fragment, the first one's the lowest
    for (int i = 0; i < fragments_; ++i)
        if (isHeld(map.fragment[size_t(i)])) held += float(1 << i);
    for (int i = 1; i <= mostFragments; ++i) showCell(i, map, isGift);
    for (int i = 1; i < mostFragments; ++i) {
        const int pair = 3 << (i - 1);
        showWay(i, fragments_, i < fragments_ && (int(held) & pair) == pair);
    }
    showMapPicture(picture_, map.treasureMapID);
    engine::setEffect(picture_, "selectGray", {{"nums", float(fragments_)}, {"flags", held}});
    return int(held) == (1 << fragments_) - 1;
}

void treasureMapPage::showCell(int index, const TreasureMap& map, bool isGift) {
    Cell& cell = cells_[size_t(index) - 1];
    const bool isThere = index <= fragments_;
    cell.fragment = isThere ? map.fragment[size_t(index) - 1] : 0;
    cell.node->setVisible(isThere);
    cell.node->setPosition({along(300 * ((2 * float(index) - 1) / float(fragments_) - 1)), cell.node->position().y});
    cell.level.setFrame(VeskDGetLvImg(index));

    const int64_t count = isThere ? VeskDGetCtrl<backpackCtrl>().getItemCount(cell.fragment) : 0;
    cell.have.setMarkup(i18n_html("common_text_1377", {{"count", count, {.colour = count ? COLOR3::WHITE : COLOR3::RED}}}) + "/1");
    cell.box.setVisible(isThere && (count > 0) == isGift);
    cell.box.setFrames(unticked, unticked);
    cell.box.setChecked(false);
    engine::setTouch(cell.box, engine::Touch::Swallow);
    showPause(cell);
}

/// The way from one fragment to the next.
void treasureMapPage::showWay(int index, int fragments, bool isLit) {
    Node &mark = *marks_[size_t(index) - 1], &line = *lines_[size_t(index) - 1];
    const auto points = waypointsOf(size_t(fragments));
    for (Node* each : {&mark, &line}) each->setVisible(index < fragments);
    if (index >= fragments) return;
    mark.setPosition(points[size_t(index) - 1]);
    line.setPosition({along(float(index) * 619 / float(fragments) - 304.5f), 10});
    VeskDCreatAnimation("treasureMapEffectLine", line);
    VeskDMixtureGLONEByParent(line);
    engine::part(line, "G_Sprite_1").setVisible(isLit);
    engine::part<engine::Image>(line, "frame_Line").setFrame(isLit ? "frame_wzsx_fgtx02.png" : "frame_wzsx_fgtx01.png");
}

void treasureMapPage::showPause(Cell& cell) {
    const int64_t left = pauseLeft(cell.fragment);
    timerLabel& timer = VeskDCreateTimerLabel(cell.pause);
    timer.setTimeEndListener([&label = cell.pause] { label.setVisible(false); });
    cell.pause.setVisible(cell.box.visible() && left > 0);
    if (cell.pause.visible()) timer.beginTime(double(left));
}

std::optional<treasureMapPage::Choice> treasureMapPage::choose(int number, bool lock) {
    Cell& chosen = cells_[size_t(number) - 1];
    if (!lock && pauseLeft(chosen.fragment) > 0) {  // he may give away what he asked for himself
        chosen.box.setChecked(false);
        chosen.box.setFrames(unticked, unticked);
        engine::setTouch(chosen.box, engine::Touch::Swallow);
        showPause(chosen);
        return {};
    }
    const Choice choice{chosen.fragment, chosen.box.visible()};
    for (Cell& cell : cells_) {
        const bool isChosen = &cell == &chosen;
        const std::string_view frame = isChosen ? ticked : unticked;
        cell.box.setChecked(false);
        cell.box.setFrames(frame, frame);
        if (lock) cell.box.setVisible(isChosen);
        engine::setTouch(cell.box, lock || isChosen ? engine::Touch::Off : engine::Touch::Swallow);
    }
    return choice;
}

int treasureMapPage::cellOf(ItemId fragment) const {
    const auto found = std::ranges::find(cells_, fragment, &Cell::fragment);
    return found == cells_.end() ? 0 : int(found - cells_.begin()) + 1;
}

void treasureMapPage::ripple() {
    constexpr float frame = 1.f / 60, faint = 0.71f * 255;
    for (int outer = fragments_, inner = 1, pair = 1; outer >= inner; --outer, ++inner, ++pair) {
        for (const int number : std::set{outer, inner}) {
            Node& badge = cells_[size_t(number) - 1].badge;
            badge.setOpacity(0);
            badge.run(engine::sequence({engine::delay(float(29 - 3 * pair) * frame),
                                        engine::together({engine::fadeTo(1.f / 6, faint), engine::scaleTo(1.f / 6, 1.02f)}),
                                        engine::together({engine::fadeTo(1.f / 15, 255), engine::scaleTo(1.f / 15, 1)})}));
        }
    }
}
