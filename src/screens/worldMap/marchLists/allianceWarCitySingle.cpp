/*
 * Fills a small card with the target of a march and leads to that place on a tap. initData stores
 * tile and map for jump, then takes one of two paths: showPlayer for players and targets without a
 * type, targetLookOf for the others. Both end in showPicture, which fits the sprite to the card's
 * window. Where a path returns early, the coordinates are already written and the tap has its
 * place.
 */
#include "screens/worldMap/marchLists/allianceWarCitySingle.h"

#include "base/constants/mapDef.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/marchLists/targetLook.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "state/city/buildFacts.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/ornaments.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceWarCitySingle)

allianceWarCitySingle::allianceWarCitySingle(engine::Body body) : baseView(furnished(std::move(body), "allianceWarCitySingle")) {
    child<engine::Text>("Text_title").setText(i18n("common_text_294"));
    VeskDDrawTextUnderLine(pos_);
    growWhilePressed(button_, pos_);
    button_.onClick([this] { jump(); });
}

void allianceWarCitySingle::initData(const MapEnd& target, const March& march) {
    place_ = {target.x, target.y};
    mapId_ = march.mapId;
    // Picture and name are wiped first, since the returns further down may set neither, and those
    // of the last march would remain.
    target_.removeChildren();
    name_.setText("");
    pos_.setText(coordinatesText(place_));
    if (!target.objType || target.objType == gMapObjTypeDef::mapObjTypePlayer) return showPlayer(target);

    const auto look = targetLookOf(target, march.mapId);
    if (!look) return;
    name_.setText(look->name);
    // A look without a picture still gives its name.
    if (look->picture.empty()) return;
    auto picture = engine::create<engine::Sprite>(look->picture);
    if (look->flag) {
        constexpr engine::Vec2 onTheWall{63, 45};
        const auto flag = VeskDGetAllianceFlagByFid(look->flag);
        flag->setScale(0.5f);
        flag->setPosition(onTheWall);
        // Hung into the picture and not into target_, so that showPicture's scale and offset carry
        // the flag along.
        picture->add(flag);
    }
    showPicture(picture, look->scale, look->offset);
}

void allianceWarCitySingle::showPlayer(const MapEnd& player) {
    // Being king isn't enough: the object must also bear the player's own id, otherwise the city
    // is drawn by its castle level.
    const bool isInKingsCastle = player.isKing && player.objId == player.uid;
    if (!isInKingsCastle && !player.castleLv) return;
    name_.setText(player.name);
    if (isInKingsCastle) return showPicture(engine::create<engine::Sprite>("Castle_King"), 0.6f, {-22.5f, 0});
    const bool isAtWar = VeskDGetBuildWarLv(player.castleLv).isShowWarLv;
    showPicture(worldMapDefine::createCityImageWithLevel(player.castleLv), isAtWar ? 1.5f : 1,
                isAtWar ? engine::Vec2{-17.5f, -10} : engine::Vec2{0, -30});
}

/// None stands taller than 200 points times its scale, nor beyond the card's window.
void allianceWarCitySingle::showPicture(engine::Ref<engine::Sprite> picture, float scale, engine::Vec2 offset) {
    constexpr float tallest = 200;
    // At least 1 each way, because both are divisors below.
    const engine::Size size{std::max(1.f, picture->size().w), std::max(1.f, picture->size().h)};
    // The node's own scale applies to the sprite as well, so the window is converted into that
    // node's units first.
    const engine::Size window = child("Panel_cut").size(), room{window.w / target_.scale().x, window.h / target_.scale().y};
    // The height limit only shrinks. A sprite of 300 x 400 at scale 1 in a room of 240 x 200 gets
    // min(0.5, 0.8, 0.5) = 0.5 and is drawn at 150 x 200.
    const float drawn = std::min({scale * std::min(1.f, tallest / size.h), room.w / size.w, room.h / size.h});
    // What may be shifted to each side: in that example 45 across and 0 up or down, so an offset
    // of {0, -30} ends as {0, 0}. Rounding could turn the difference slightly negative, and
    // std::clamp needs a lower bound that is not above the upper.
    const engine::Vec2 free{std::max(0.f, room.w - size.w * drawn) / 2, std::max(0.f, room.h - size.h * drawn) / 2};
    picture->setScale(drawn);
    picture->setPosition({std::clamp(offset.x, -free.x, free.x), std::clamp(offset.y, -free.y, free.y)});
    target_.add(picture);
    worldMapDefine::showOncePainted(*picture, picture->frame(), 1);
}

void allianceWarCitySingle::jump() {
    VeskDPlaySound();
    showMarchPlace(place_, mapId_);
}
