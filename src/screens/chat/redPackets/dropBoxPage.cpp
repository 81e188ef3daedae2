// Drop boxes are opened in the kingdom's chat.
#include "app/common/helpers/panels.h"
#include "app/constdef/activityDef.h"
#include "app/constdef/chatTypeDef.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/game/eventCenterView/activityPage.h"
#include "app/text/i18n.h"
#include "state/player/constantRead.h"

static std::string dropBoxRules() {
    return i18n("activity_text_rules_dropBox",
                {{"count", constantRead::getConstValue("TREASURECHEAT_DAILY_USE_MAX")}, {"level", CASTLE_LV6_LIMITED}});
}
static const PlayedElsewhere dropBoxes(gActivityTimeActivityID::DROP_BOX_ACTIVITY, dropBoxRules, [] {
    VeskDOpenPanel("chatView", {{"chatChannel", gChatChannel::KINGDOM}});
});
