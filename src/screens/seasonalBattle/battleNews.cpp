/*
 * Sets up a button so that a tap plays the sound, makes the given jump and then clears the panels.
 */
#include "screens/seasonalBattle/battleNews.h"

#include "base/text/i18n.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"

void leadTo(engine::Button& go, engine::Fn<> jump) {
    go.setTitle(i18n("common_text_477"));
    VeskDAutoSizeButtonText(go);
    go.onClick([jump = std::move(jump)] {
        VeskDPlaySound();
        jump();
        VeskDRemoveAllPanelFromManager();
    });
}
