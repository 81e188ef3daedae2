/*
 * Shows either an army that marched to an alliance building or an open place where the player can
 * send one. The two forms of initData switch between these, and place_ records which one is on
 * show, so that tapped either passes the tap on or tries to dispatch an army. Marches can unfold,
 * and the player's own then have room for a button that calls them back.
 */
#include "screens/alliance/territory/allianceBuildBuildingSingle.h"

#include "base/text/i18n.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(allianceBuildBuildingSingle)

allianceBuildBuildingSingle::allianceBuildBuildingSingle(engine::Body body)
    : marchRow(std::move(body), "allianceBuildBuildingSingle", "Image_bgD", "Button_back") {
    onHeadTapped([this] { tapped(); });
    button_.setTitle(i18n("common_text_017"));
    onPress(button_, [this] {
        // queueId_ is read at the press, so a row filled anew recalls the march it shows now.
        // recalled_ follows at once, without waiting for the answer.
        mapCtrl().reqBackQueueById(queueId_);
        recalled_();
    });
}

marchRow::Look allianceBuildBuildingSingle::lookOf(const March* march) {
    constexpr float recallBand = 50;
    // Only an own march gets the 50 high band for the button; another player's, or none at all,
    // gets 0.
    const bool isOwn = march && march->uid == gametop::getPlayerID();
    return {.head = 110, .above = 25, .below = 25, .button = isOwn ? recallBand : 0, .bands = {.banner = 130, .scale = 0.93f}};
}
// Uses the same look as initData does for an unfolded march, so the measured height fits what is
// drawn.
float allianceBuildBuildingSingle::getSingleHeight(const March* unfolded) { return heightOf(unfolded, lookOf(unfolded)); }

void allianceBuildBuildingSingle::showPlace(bool isPlace) {
    info_.setVisible(!isPlace);
    portrait_.node().setVisible(!isPlace);
    plus_.setVisible(isPlace);
    notice_.setVisible(isPlace);
}

void allianceBuildBuildingSingle::initData(const March& march, bool isFold) {
    // Without this a row that showed a place before would still dispatch an army when tapped.
    place_.reset();
    queueId_ = march.id;
    showPlace(false);
    portrait_.setPlayerID(march.uid);
    portrait_.setHeadSprite(march.from.headid, march.from.avatar);
    child<engine::Text>("Text_name").setText(march.from.name);
    child<engine::Text>("Text_count").setText(i18n("common_text_297", {{"cur", march.totalNum}}));
    child<engine::Text>("Text_state").setText(i18n("common_text_043"));
    // Folding is told by passing no march, while the look still comes from the real one.
    unfold(isFold ? nullptr : &march, lookOf(&march));
    plate_.setVisible(!isFold);
}

void allianceBuildBuildingSingle::initData(const Place& place, int64_t classID) {
    place_ = place;
    showPlace(true);
    notice_.setText(i18n("alliance_stronghold_text_092", {{"name", allianceDesRead::getBuildName(classID)}}));
    unfold(nullptr, lookOf(nullptr));
    plate_.setVisible(false);
}

// An army of his own in the building is reported before a full one, so if both hold the player
// reads the reason that concerns himself. The dispatch is asked for only when neither stands in
// the way.
void allianceBuildBuildingSingle::tapped() {
    if (!place_) return clicked_();
    if (place_->isSelfIn) return VeskDShowMsgTip(i18n("alliance_stronghold_text_018"));
    if (place_->isFull) return VeskDShowMsgTip(i18n("alliance_stronghold_text_109"));
    worldDispatchArmyView::ask(place_->dispatchData);
}
