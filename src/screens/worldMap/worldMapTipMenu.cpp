#include "screens/worldMap/worldMapTipMenu.h"

#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/bounded.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/mirroring.h"

using engine::Vec2;

namespace {
constexpr float buttonRadius = 50, arcRise = 20;
constexpr float noteHeight = 26;  // for which the plate is laid out
constexpr float popSeconds = 0.18f;

void popIn(engine::Node& node, float after) {
    node.setScale(0);
    node.run(engine::sequence({engine::delay(after), engine::scaleTo(popSeconds, 1).ease(engine::Ease::BackOut)}));
}
/// From the middle of something down to the buttons, and up to the plate.
std::pair<float, float> reachAround(const worldMapTipMenu::Figure& figure) {
    constexpr float gap = 6;
    return {figure.ground / 2 + buttonRadius, std::max(0.55f * figure.ground + 34, figure.head + gap)};
}

/// The lowest place for the middle of a button, and the highest for the plate's lower edge.
std::pair<float, float> rowsFor(const engine::Node& plate) {
    constexpr float withItsName = 58;
    const engine::Rect free = freeArea();
    return {free.y + withItsName, free.y + free.h - plate.size().h};
}
}  // namespace

float heldBetweenSides(float x, float halfWidth) {
    const engine::Rect free = freeArea();
    const float left = free.x + halfWidth, right = free.x + free.w - halfWidth;
    return left < right ? std::clamp(x, left, right) : (left + right) / 2;
}

worldMapTipMenu::worldMapTipMenu(const MapMenu& menu, Tile tile, engine::Fn<> close) : baseView("worldMapTipMenu"), menu_(menu) {
    child<engine::Text>("Text_title").setText(menu.title);
    child<engine::Text>("Text_tile").setText(coordinatesText(tile));
    auto& note = child<engine::Text>("Text_note");
    note.setText(menu.note);
    const float more = (menu.note.empty() ? 0 : note.size().h) - noteHeight;
    plate_.setSize({plate_.size().w, plate_.size().h + more});
    engine::Node& lines = child("Node_lines");
    lines.setPosition(lines.position() + Vec2(0, more));
    popIn(plate_, 0);
    addButtons(close);
}

void worldMapTipMenu::addButtons(const engine::Fn<>& close) {
    const float middle = float(menu_.actions.size() - 1) / 2;
    for (size_t i = 0; i < menu_.actions.size(); ++i) {
        const float fromMiddle = (float(i) - middle) * (VeskDFIsRA() ? -1.f : 1.f);
        engine::Node& button = buttons_.add(engine::create<worldMapButton>(menu_.actions[i], close)).node();
        button.setPosition({fromMiddle * pitch(), fromMiddle * fromMiddle * arcRise});
        popIn(button, 0.03f * float(i));
    }
}

/// Four still fit between the sides.
float worldMapTipMenu::pitch() const { return menu_.actions.size() > 3 ? 97 : 104; }
float worldMapTipMenu::widthOfButtons() const { return float(menu_.actions.size()) * pitch() - 12; }

bool worldMapTipMenu::shows(const MapMenu& menu) const {
    return menu.title == menu_.title && menu.note == menu_.note && std::ranges::equal(menu.actions, menu_.actions, &MapAction::looksLike);
}

void worldMapTipMenu::placeAround(Vec2 middle, const Figure& figure) {
    const auto [below, above] = reachAround(figure);
    const auto [lowest, highest] = rowsFor(plate_);
    const float plateY = engine::bounded(middle.y + above, lowest + 2 * buttonRadius, highest);
    plate_.setPosition({heldBetweenSides(middle.x, plate_.size().w / 2), plateY});
    buttons_.setPosition(
        {heldBetweenSides(middle.x, widthOfButtons() / 2), engine::bounded(middle.y - below, lowest, plateY - 2 * buttonRadius)});
}

/// On a low screen the buttons rather cover a high building's steps than the plate its dome.
Vec2 worldMapTipMenu::roomFor(Vec2 middle, const Figure& figure) const {
    const auto [below, above] = reachAround(figure);
    const auto [lowest, highest] = rowsFor(plate_);
    const float most = highest - above, least = std::max(lowest, std::min(lowest + below, most));
    return {heldBetweenSides(middle.x, std::max(plate_.size().w, widthOfButtons()) / 2), engine::bounded(middle.y, least, most)};
}

engine::Node* worldMapTipMenu::mainButton() const { return menu_.actions.empty() ? nullptr : buttons_.find(menu_.actions.back().name); }
