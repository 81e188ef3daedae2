#include "screens/remains/anchorUtil.h"

#include "base/text/i18n.h"
#include "state/remains/anchorCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"

namespace anchorUtil {
/// The map is shown when the realm agrees: MESSAGE_SERVER_REMAINS_WATCHED.
void selectWatchMap(int64_t mapId) {
    VeskDShowLoading();
    VeskDGetCtrl<anchorCtrl>().reqWatch(mapId);
}

bool checkSelectWatchMap() {
    const int64_t watched = VeskDGetCtrl<anchorCtrl>().getWatchedMap();
    if (watched && watched == worldMapDefine::currentMapKindomID) return true;
    VeskDShowMsgTip(i18n("common_text_4309"));
    return false;
}

errType checkCanSwitchToAnchor() {
    if (!VeskDIsAnchor(true)) return errType::ANCHOR_STATUS;
    return worldMapDefine::inInCrossWar() ? errType::ACTIVITY : errType::NONE;
}
}  // namespace anchorUtil
