#include "app/game/allianceView/allianceBuildView/allianceBuildMainArmySingle.h"

#include "app/common/helpers/press.h"
#include "app/common/nodes/heads.h"
#include "app/game/lordView/lordView.h"
#include "app/game/viewClass.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "state/player/gametop.h"
#include "state/worldmap/kingdomMapCtrl.h"

REGISTER_VIEW(allianceBuildMainArmySingle)

allianceBuildMainArmySingle::allianceBuildMainArmySingle(engine::Body body)
    : marchRow(std::move(body), "allianceBuildMainArmySingle", "Image_bgD", "Button_info") {
    onHeadTapped([this] { clicked_(); });
    onPress(button_, [this] { recallOrShowProfile(); });
}

void allianceBuildMainArmySingle::initData(const March& march, bool isLaunched) {
    queueId_ = march.id, playerId_ = march.uid;
    VeskDGetHeadFromManager(child<engine::Sprite>("Sprite_icon"), march.from.headid, march.from.avatar);
    child<engine::Text>("Text_name").setText(march.from.name);
    child<engine::Text>("Text_count").setText(i18n("common_text_556", {{"count", march.totalNum}}));
    const bool isOwn = playerId_ == gametop::getPlayerID();
    button_.setTitle(i18n(isOwn ? "common_text_017" : "common_text_501"));
    button_.setFrames(isOwn ? "btn_red" : "btn_blue");
    unfold(isLaunched ? &march : nullptr, look);
}

void allianceBuildMainArmySingle::recallOrShowProfile() const {
    if (playerId_ == gametop::getPlayerID()) mapCtrl().reqBackQueueById(queueId_);
    else lordView::ask(playerId_, gametop::getKingdomID());
}
