#include "app/game/commonUIWidget/mailItemBox.h"

#include "app/game/viewClass.h"
#include "engine/action/action.h"

REGISTER_VIEW(mailItemBox)

void mailItemBox::runAnimFadeIn(float seconds) { node().run(engine::fadeTo(seconds, 255)); }
void mailItemBox::runAnimFadeOut(float seconds) { node().run(engine::fadeTo(seconds, 0)); }
