#include "app/game/seasonalWar/team/atlantisSettingZeroSingle.h"

#include "app/common/helpers/press.h"
#include "app/common/nodes/nodes.h"
#include "app/game/seasonalWar/team/atlantisMemberSingle.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"

REGISTER_VIEW(atlantisSettingZeroSingle)

atlantisSettingZeroSingle::atlantisSettingZeroSingle(engine::Body body) : baseView(furnished(std::move(body), "atlantisManagerSingle")) {
    member_.setShowOnline(false);
    member_.setTap(atlantisMemberSingle::Tap::Profile);
    auto& remove = child<engine::Button>("Button_change");
    remove.setTitle(i18n("common_text_3889"));
    VeskChangeButtonImage(remove, "btn_alliance_red.png");
    onPress(remove, [this] { release_.ask([this] { VeskDGetCtrl<atlantisActivityCtrl>().reqRemoveLv0User(player_); }); });
}

void atlantisSettingZeroSingle::initData(const CampPlayer& player) {
    player_ = player.uid;
    member_.initData(player);
}
