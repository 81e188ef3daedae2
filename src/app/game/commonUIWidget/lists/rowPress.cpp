#include "app/game/commonUIWidget/lists/rowPress.h"

#include "app/common/helpers/sound.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"

void onRowPress(engine::Button& button, engine::Fn<> act) {
    button.onClick([&button, act = std::move(act)] {
        if (engine::lastTouch(button).dragged()) return;
        VeskDPlaySound();
        act();
    });
}
