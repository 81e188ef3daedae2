/*
 * Makes a button offer a picture of the screen. A press logs the event, hides the buttons while
 * the commonSharePic panel is opened, and shows them again before steps.after runs.
 */
#include "ui/widgets/commonShareButton.h"

#include <algorithm>

#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/touchBaseView.h"

void commonShareButton::createSnapshootWithButton(engine::Button& button, int kind, const Steps& steps) {
    // The button is held by reference and steps by copy, since the caller's steps may be a
    // temporary.
    onPress(button, [&button, kind, steps] {
        userSDKManager::logEvent("screen_share", {{"kind", kind}});
        if (steps.before) steps.before();
        std::vector<engine::Ref<engine::Node>> buttons;  // no part of the picture
        // Looks at the button's siblings and itself, no deeper. Gathering only the visible ones
        // keeps the later step from revealing a button that was hidden before.
        std::ranges::copy_if(button.parent()->children(), std::back_inserter(buttons),
                             [](const auto& each) { return each->visible() && dynamic_cast<const engine::Button*>(each.get()); });
        for (const auto& each : buttons) each->setVisible(false);
        auto* offer = dynamic_cast<touchBaseView*>(VeskDOpenPanel("commonSharePic").operator->());
        for (const auto& each : buttons) each->setVisible(true);
        if (steps.after) steps.after();
        // The cast above gives null for a panel of another kind, and then closed is not attached.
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
