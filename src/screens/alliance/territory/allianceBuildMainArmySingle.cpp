#include "screens/alliance/territory/allianceBuildMainArmySingle.h"

#include "base/text/i18n.h"
#include "screens/player/lordView.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/nodes/heads.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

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
