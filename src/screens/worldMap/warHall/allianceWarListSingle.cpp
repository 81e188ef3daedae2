/*
 * Draws one line of single marches as a card with two sides, and leads from it to the places and
 * to the full list. showMarches() finds out how the player stands to the first march, and
 * showSide() then fills the left and right side with goal and sender accordingly. Each side keeps
 * its own tile, which the coordinate links read when tapped. A tap on either panel fetches the
 * marches anew and opens them in allianceWarListInfoView.
 */
#include "screens/worldMap/warHall/allianceWarListSingle.h"

#include "base/constants/allianceDef.h"
#include "base/constants/mapDef.h"
#include "base/text/coordinates.h"
#include "engine/input/touch.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/marchLists/targetLook.h"
#include "screens/worldMap/warHall/allianceWarListInfoView.h"
#include "state/player/gametop.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/nodes/linkedWords.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceWarListSingle)

using namespace gAWarViewMemberType;

allianceWarListSingle::allianceWarListSingle(engine::Body body)
    : allianceWarCard(std::move(body)), left_(sideNamed("left")), right_(sideNamed("right")) {
    for (Side* side : {&left_, &right_}) {
        side->member.setVisible(false);
        // Linked once for the life of the card. It reads the tile and the march at the tap, so a
        // refilled card needs no new link. The pointer leads to a member of this card, which
        // therefore must stay where it is.
        makeLink(side->pos, [this, side] {
            if (const auto& march = shownMarch()) showMarchPlace(side->place, march->mapId);
        });
    }
    for (const char* side : {"Panel_left", "Panel_right"}) {
        auto& panel = child(side);
        engine::setTouch(panel, engine::Touch::Pass);
        engine::onTap(panel, [this](engine::Touch&) { openDetail(); });
    }
}

allianceWarListSingle::Side allianceWarListSingle::sideNamed(const std::string& side) {
    return {child<engine::Image>("Image_" + side + "Head"),   child<engine::Sprite>("Sprite_" + side + "State"),
            child<engine::Text>("Text_" + side + "Name"),     child<engine::Text>("Text_" + side + "Pos"),
            child<engine::Image>("Image_" + side + "Member"), child<engine::Text>("Text_" + side + "Member"),
            child<engine::Sprite>("Sprite_" + side + "Own"),  {}};
}

/// The other side stands on the left, the own on the right.
void allianceWarListSingle::showMarches(const std::vector<March>& marches) {
    // Stored first, because showSide() takes the count, the first march's owner and the map from
    // marches_.
    marches_ = marches;
    const March& march = marches.front();
    const MarchSides sides = sidesOf(*queueRoot_, march);
    const bool isDefence = sides.relation == DEFENDER;
    // With no relation the two sides keep what they showed, and only the warning and the filter
    // look are brought up to date.
    if (sides.relation != NONE) {
        const engine::Colour colour = colourOfRelation(sides.relation);
        state_.setColour(wordColourOfRelation(sides.relation));
        for (const char* ground : {"Image_title_bg", "Image_headBg"}) child<engine::Image>(ground).setColour(colour);
        // The look comes from sides.target but the coordinates from the march's own goal, as the
        // two ends can differ.
        showSide(isDefence ? right_ : left_, sides.target, march.to, DEFENDER);
        showSide(isDefence ? left_ : right_, march.from, march.from, isDefence ? ATTACKER : sides.relation);
    }
    showBlackWarnning(queueRoot_->isBlock(march));
    setFilterLook(isFilter_);
}

void allianceWarListSingle::showSide(Side& side, const MapEnd& shown, const MapEnd& place, int memberType) {
    const bool isSender = memberType != DEFENDER;
    side.state.setFrame(iconOfMember(memberType));
    side.member.setVisible(isSender);
    side.count.setText(std::to_string(marches_.size()));
    side.own.setVisible(isSender && marches_.front().uid == gametop::getPlayerID());

    showMarchEnd(shown, marches_.front().mapId, !isSender, side.name, side.head);
    // An alliance building shows its helpers in place of the number of marches, also as the goal,
    // where the count was hidden above. This must follow the general settings, which it overrides.
    if (shown.objType == gMapObjTypeDef::mapObjTypeAllianceBuild) {
        side.member.setVisible(true);
        side.count.setText(std::to_string(shown.helpCount));
        side.own.setVisible(false);
    }
    side.place = {place.x, place.y};
    side.pos.setText(coordinatesText(side.place));
}

void allianceWarListSingle::openDetail() {
    VeskDPlaySound();
    const auto detail = engine::create<allianceWarListInfoView>();
    // The marches are asked for again and not taken from marches_. If none are left, initData()
    // returns false and the view is dropped without being shown.
    if (detail->initData(indexID_, queueRoot_->getSortWarHallQueues(indexID_), *queueRoot_)) detail->show();  // the card may be late
}
