/*
 * Registers the hunt's ground and furnishes the body it is given.
 */
#include "screens/alliance/hunt/nodeBg.h"

#include "ui/viewClass.h"

REGISTER_VIEW(nodeBg)

nodeBg::nodeBg(engine::Body body) : baseView(furnished(std::move(body), "nodeBg")) {}
