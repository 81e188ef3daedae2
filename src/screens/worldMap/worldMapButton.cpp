#include "screens/worldMap/worldMapButton.h"

#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"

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
