#include "ui/widgets/mailItemBox.h"

#include "engine/action/action.h"
#include "ui/viewClass.h"

REGISTER_VIEW(mailItemBox)

void mailItemBox::runAnimFadeIn(float seconds) { node().run(engine::fadeTo(seconds, 255)); }
void mailItemBox::runAnimFadeOut(float seconds) { node().run(engine::fadeTo(seconds, 0)); }
