/*
 * Draws a player of the war team as a card, or a vacancy when there is none. setShowOnline() and
 * setTap() only store what they are told: the first shows at the next initData(), the second
 * counts at the next tap. A tap opens either the profile or the dialog for his class.
 */
#include "screens/seasonalWar/team/atlantisMemberSingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "engine/input/touch.h"
#include "screens/player/lordView.h"
#include "screens/seasonalWar/team/atlantisMemberSetting.h"
#include "state/alliance/allianceDesRead.h"
#include "state/descriptions/lordLocalData.h"
#include "state/player/gametop.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonCastleLvStarLv.h"

REGISTER_VIEW(atlantisMemberSingle)

atlantisMemberSingle::atlantisMemberSingle(engine::Body body) : baseView(furnished(std::move(body), "atlantisMemberSingle")) {
    onRowTap(touch_, [this] { tapped(); });
}

void atlantisMemberSingle::initData(const std::optional<CampPlayer>& player) {
    player_ = player;
    // A default player stands in for a free place, so the lines below need no case of their own.
    const CampPlayer shown = player.value_or(CampPlayer());
    // A free place takes no touches; tapped() relies on this, as it reads player_ without a test.
    engine::setTouch(touch_, player ? engine::Touch::Swallow : engine::Touch::Off);
    have_.setVisible(player.has_value());
    vacancy_.setVisible(!player);
    portrait_.setFrame(lordLocalData::getBust(shown.headid));
    portrait_.setGrey(!player);
    // Class 1 gets flag 3; a free place gets flag 0.
    pennant_.setFrame(allianceDesRead::getFlg(player ? shown.memberClass + 2 : 0));  // of the colour that an alliance's ranks have
    name_.setText(shown.nickName);
    power_.setText(formatnumberthousands(shown.totalFc));
    castle_.initData(shown.cityLevel, shown.starLv);
    showPresence();
}

void atlantisMemberSingle::showPresence() {
    // Zero means that he is here; another value is the time shown for his absence.
    const int64_t away = player_ ? player_->online : 0;
    online_.setVisible(showsOnline_ && !away);
    lastTime_.setVisible(showsOnline_ && away);
    lastTime_.setText(VeskDConverSecondToDate(away, {.appendPostfix = true}));
    power_.setColour(showsOnline_ && away ? COLOR3::GREE : colours::value);
}

void atlantisMemberSingle::tapped() const {
    if (tap_ == Tap::Profile) return lordView::ask(player_->uid, gametop::getKingdomID());
    const auto dialog = engine::create<atlantisMemberSetting>();
    dialog->initData(*player_);
    dialog->show();
}
