/*
 * Remembers the mode a bolt was shot in and lights its three shining parts only for full power,
 * anew at each init() because bolts are reused.
 */
#include "screens/alliance/hunt/nodeJiannu.h"

#include "base/constants/wholeDefineHunt.h"
#include "ui/viewClass.h"

REGISTER_VIEW(nodeJiannu)

nodeJiannu::nodeJiannu(engine::Body body) : baseView(std::move(body)), powerMode_(HUNTING_POWER_MODE::NORMAL) {}

void nodeJiannu::init(int powerMode) {
    setPowerMode(powerMode);
    setPowerVisible(powerMode == HUNTING_POWER_MODE::FULL);
}
void nodeJiannu::setPowerVisible(bool visible) {
    for (engine::Node* part : {&shine1_, &shine2_, &light_}) part->setVisible(visible);
}
