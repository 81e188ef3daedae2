// Drop boxes are opened in the kingdom's chat.
#include "base/constants/activityDef.h"
#include "base/constants/chatTypeDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"
#include "screens/activities/activityPage.h"
#include "state/constantRead.h"
#include "ui/panels/panels.h"

static std::string dropBoxRules() {
    return i18n("activity_text_rules_dropBox",
                {{"count", constantRead::getConstValue("TREASURECHEAT_DAILY_USE_MAX")}, {"level", CASTLE_LV6_LIMITED}});
}
static const PlayedElsewhere dropBoxes(gActivityTimeActivityID::DROP_BOX_ACTIVITY, dropBoxRules, [] {
    VeskDOpenPanel("chatView", {{"chatChannel", gChatChannel::KINGDOM}});
});
