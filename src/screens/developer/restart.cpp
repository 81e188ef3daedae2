#include "screens/developer/restart.h"

#include "base/constants/wholeDefineHunt.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/replacements.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "screens/chat/rows/chatBaseNode.h"
#include "state/wars/radianceWarUtil.h"
#include "ui/login.h"
#include "ui/phone/accountChange.h"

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
