/*
 * Shows a held-back player on the same layout as a manager's place, which is why the button is
 * called Button_change, here with another title and a red image.
 */
#include "screens/seasonalWar/team/atlantisSettingZeroSingle.h"

#include "base/text/i18n.h"
#include "screens/seasonalWar/team/atlantisMemberSingle.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisSettingZeroSingle)

atlantisSettingZeroSingle::atlantisSettingZeroSingle(engine::Body body) : baseView(furnished(std::move(body), "atlantisManagerSingle")) {
    member_.setShowOnline(false);
    member_.setTap(atlantisMemberSingle::Tap::Profile);
    auto& remove = child<engine::Button>("Button_change");
    remove.setTitle(i18n("common_text_3889"));
    VeskChangeButtonImage(remove, "btn_alliance_red.png");
    // The uid is read at the press, so after a new initData() the button releases the player now
    // shown.
    onPress(remove, [this] { release_.ask([this] { VeskDGetCtrl<atlantisActivityCtrl>().reqRemoveLv0User(player_); }); });
}

void atlantisSettingZeroSingle::initData(const CampPlayer& player) {
    player_ = player.uid;
    member_.initData(player);
}
