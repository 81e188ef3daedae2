#include "app/game/commonUIWidget/timerLabelActivity.h"

#include "app/game/viewClass.h"

REGISTER_VIEW(timerLabelActivity)

timerLabelActivity::timerLabelActivity(engine::Body body) : timerLabel(furnished(std::move(body), "timerLabelActivity")) {}
