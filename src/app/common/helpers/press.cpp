#include "app/common/helpers/press.h"

#include "app/common/helpers/sound.h"
#include "engine/widget/widgets.h"

void onPress(engine::Button& button, engine::Fn<> act) {
    button.onClick([act = std::move(act)] {
        VeskDPlaySound();
        act();
    });
}
