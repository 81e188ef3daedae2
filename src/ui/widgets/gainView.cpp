#include "ui/widgets/gainView.h"

#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"

REGISTER_VIEW(Node_powerup)
REGISTER_VIEW(Node_EXPUp)

using engine::Ease;

gainView::gainView(std::string_view icon) : baseView(engine::Body("gainView")) {
    node().setAnchor({0.5f, 0.5f});
    child<engine::Sprite>("Image_icon").setFrame(icon);
}

void gainView::open(const engine::Value& record) { playAct(record.value("change", int64_t{1250})); }

void gainView::playAct(int64_t change) {
    const auto show = [this, change, sign = change < 0 ? "" : "+"](float share) {
        number_.setText(sign + formatnumberthousands(std::llround(double(change) * share)));
    };
    const bool lost = change < 0;
    number_.setColour(engine::Colour::hex(lost ? 0xffa08c : 0xfff3d6));
    node().stopActions();
    node().setVisible(true);
    node().setOpacity(255);
    node().setScale(0.4f);
    riseTo(0);  // the last one may have been on its way up
    constexpr float grow = 0.25f, count = 0.7f, stand = 0.6f, leave = 0.35f;
    const auto rise = engine::tween(leave, 0, 50, [this](float height) { riseTo(height); });
    node().run(engine::sequence({engine::scaleTo(grow, 1).ease(Ease::BackOut), engine::tween(count, 0, 1, show).ease(Ease::QuadOut),
                                 engine::delay(stand), engine::together({rise, engine::fadeTo(leave, 0)}), engine::removeSelf()}));
    node().run(engine::tween(grow + count + stand + leave, 0, 1, [this](float) { giveWay(); }));
}

void gainView::riseTo(float height) { node().setPosition(node().position() + engine::Vec2(0, height - std::exchange(risen_, height))); }

/// It would lie on the words of whatever is open.
void gainView::giveWay() {
    if (VeskDCurrentTopPanelFromManager()) node().setVisible(false);
}
