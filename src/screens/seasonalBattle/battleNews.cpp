#include "app/game/seasonalWar/battlefield/battleNews.h"

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/nodeSets.h"
#include "app/text/i18n.h"

void leadTo(engine::Button& go, engine::Fn<> jump) {
    go.setTitle(i18n("common_text_477"));
    VeskDAutoSizeButtonText(go);
    go.onClick([jump = std::move(jump)] {
        VeskDPlaySound();
        jump();
        VeskDRemoveAllPanelFromManager();
    });
}
