#include "app/game/commonUIWidget/nodeBg.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(nodeBg)

nodeBg::nodeBg(engine::Body body) : baseView(furnished(std::move(body), "nodeBg")) {}
