#include "ui/dialogs/pictureFlight.h"

#include "engine/action/action.h"

/// A copy flies, since the dialog itself still grows.
void flyIntoDialog(touchBaseView& dialog, engine::Node& picture, engine::Vec2 from) {
    constexpr float seconds = 0.3f;
    engine::Node& whole = dialog.node();
    const engine::Vec2 grown = dialog.scaleActTarget->scale();
    dialog.scaleActTarget->setScale(1);
    const engine::Vec2 place = whole.toLocal(picture.parent()->toWorld(picture.position()));
    dialog.scaleActTarget->setScale(grown);

    const auto copy = picture.clone();
    const float scale = picture.scale().x;
    copy->name = "flying";
    copy->setPosition(whole.toLocal(from));
    copy->setScale(scale / 2);
    whole.add(copy, 10);
    picture.setVisible(false);
    copy->run(engine::sequence({engine::together({engine::moveTo(seconds, place), engine::scaleTo(seconds, scale)}),
                                engine::call([&picture] { picture.setVisible(true); }), engine::removeSelf()}));
}
