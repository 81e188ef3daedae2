#include "app/game/cheatView/restart.h"

#include "app/common/helpers/login.h"
#include "app/common/phone/accountChange.h"
#include "app/constdef/wholeDefineHunt.h"
#include "app/constdef/wholeDefineInterface.h"
#include "app/core/replacements.h"
#include "app/game/chatView/chatNodes/chatBaseNode.h"
#include "app/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "state/wars/radianceWarUtil.h"

static void forgetSwitches() {
    gEnableWorldMap3D = gIsGameHeighQuality = gAllianceHuntDebug = gChatDebug = radianceWarUtil::isReleased = false;
    engine::setFinePictures(false);
}

void capi_update_reloadScriptEngine() {
    takeReplacements();
    reloadTexts();
    forgetSwitches();
    userSDKManager::goOnAs(userSDKManager::account());  // it may be one that was typed here, of which the phone knows nothing
    VeskDShowLoginView();                               // logs out, forgets the layouts, and logs in by itself
    engine::reloadTables();                             // and all that is drawn by their rules; no screen looks into the old ones any more
    engine::forgetPictures();
}
