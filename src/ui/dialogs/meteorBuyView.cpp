#include "ui/dialogs/meteorBuyView.h"

#include "base/constants/gameIDDef.h"
#include "engine/object/value.h"
#include "ui/viewClass.h"

REGISTER_VIEW(meteorBuyView)

void meteorBuyView::open(const engine::Value&) { initData(gIDDef::METEOR_CRYSTAL); }
