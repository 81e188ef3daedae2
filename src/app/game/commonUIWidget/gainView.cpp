#include "app/game/commonUIWidget/gainView.h"

#include "app/common/text/format.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"
#include "engine/object/value.h"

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
    const engine::Vec2 home = node().position();
    node().run(engine::sequence({engine::scaleTo(0.25f, 1).ease(Ease::BackOut), engine::tween(0.7f, 0, 1, show).ease(Ease::QuadOut),
                                 engine::delay(0.6f), engine::together({engine::moveBy(0.35f, {0, 50}), engine::fadeTo(0.35f, 0)}),
                                 engine::hide(), engine::place(home)}));
}
