#include "ui/widgets/timerLabelActivity.h"

#include "ui/viewClass.h"

REGISTER_VIEW(timerLabelActivity)

timerLabelActivity::timerLabelActivity(engine::Body body) : timerLabel(furnished(std::move(body), "timerLabelActivity")) {}
