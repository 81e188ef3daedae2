#include "app/game/marchLists/placeLink.h"

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/ornaments.h"
#include "engine/input/touch.h"

void linkToPlace(engine::Text& text, engine::Fn<> tapped) {
    VeskDDrawTextUnderLine(text);
    growWhilePressed(text, text);
    engine::onTap(text, [tapped = std::move(tapped)](engine::Touch&) mutable {
        VeskDPlaySound();
        tapped();
    });
}

void growWhilePressed(engine::Node& pressed, engine::Node& grows) {
    engine::observeTouch(pressed, [&grows](engine::Touch&, engine::Phase phase) {
        constexpr float large = 1.1f;
        if (phase != engine::Phase::Moved) grows.setScale(phase == engine::Phase::Began ? large : 1);
    });
}

void showMarchPlace(Tile place, int64_t mapId) {
    if (VeskDGotoWorldMapPoint({.kingdomID = mapId, .tilePoint = place, .isSelected = true})) VeskDRemoveAllPanelFromManager();
}
