#include "app/game/commonView/meteorBuyView.h"

#include "app/constdef/gameIDDef.h"
#include "app/game/viewClass.h"
#include "engine/object/value.h"

REGISTER_VIEW(meteorBuyView)

void meteorBuyView::open(const engine::Value&) { initData(gIDDef::METEOR_CRYSTAL); }
