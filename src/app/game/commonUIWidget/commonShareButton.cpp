#include "app/game/commonUIWidget/commonShareButton.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/common/phone/userSDKManager.h"
#include "app/game/commonView/touchBaseView.h"
#include "engine/object/value.h"

void commonShareButton::createSnapshootWithButton(engine::Button& button, int kind, const Steps& steps) {
    onPress(button, [kind, steps] {
        userSDKManager::logEvent("screen_share", {{"kind", kind}});
        if (steps.before) steps.before();
        auto* offer = dynamic_cast<touchBaseView*>(VeskDOpenPanel("commonSharePic").operator->());
        if (steps.after) steps.after();
        if (offer && steps.closed) offer->setCloseCallBack([closed = steps.closed](int) { closed(); });
    });
}

engine::Ref<engine::Button> commonShareButton::createSnapshootButton(int kind) {
    const auto button = engine::create<engine::Button>();
    button->name = "Button_share";
    button->setFrames("btn_share");
    button->setSize({64, 64});
    createSnapshootWithButton(*button, kind);
    return button;
}
