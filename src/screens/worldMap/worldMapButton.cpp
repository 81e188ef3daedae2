#include "app/game/worldMap/worldMapButton.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/text/i18n.h"
#include "engine/widget/widgets.h"

worldMapButton::worldMapButton(MapAction action, engine::Fn<> done) : baseView("worldMapButton") {
    auto& button = child<engine::Button>("Button_op");
    button.name = action.name;
    button.setGrey(!action.refusal.empty(), true);
    child<engine::Image>("Image_icon").setFrame(action.icon);
    child<engine::Text>("Text_name").setText(i18n(action.text));
    button.onClick([action = std::move(action), done = std::move(done)] {
        VeskDPlaySound();
        if (!action.refusal.empty()) return VeskDShowMsgTip(action.refusal);
        done();
        action.run();
    });
}
