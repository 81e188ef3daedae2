#include "screens/city/ring/cityBuildTopTipHand.h"

#include "engine/action/action.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildTopTipHand)

void cityBuildTopTipHand::showTopTipHandEffect() {
    using namespace engine;
    hand_.run(forever(sequence({moveBy(0.5f, {0, -30}), moveBy(0.5f, {0, 30})})));  // whichever way the whole is turned
    node().run(sequence({delay(5), removeSelf()}));
}
