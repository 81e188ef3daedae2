/*
 * Plays the opening of the war area, timed by events of the layout's motion. The clouds first run
 * frames 0 to 64; "hideFrame" then runs 108 to 172 on the same node, and "closeFrame" closes the
 * panel and opens the attack panel.
 */
#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "ui/nodes/animations.h"
#include "ui/panels/panels.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"

using engine::Text;

/// Clouds gather over the battlefield and part: the war area is open. At the end it calls to the attack, unless it was touched away.
class atlantisBattleAreaOpen : public touchBaseView {
public:
    atlantisBattleAreaOpen() : touchBaseView("atlantisBattleAreaOpen") {
        enableTouchCloseSelf = isCantCloseByReturn = true;
        setBackGround(0);
        child<Text>("Text_tip").setText(i18n("atlantiswar_text_0173"));
        clouds_ = VeskDCreatAnimationEx(cloudMotion, {.loop = false, .startIndex = 0, .endIndex = 64});
        child("Node_cloud").add(clouds_);
        const auto motion = VeskDCreatAnimation("atlantisBattleAreaOpen", *layoutRoot(), false);
        // Without the motion no events come, so the clouds don't part and the panel stays until it
        // is touched.
        if (!motion) return;
        motion->onEvent([this](const std::string& event) {
            if (event == "hideFrame") VeskDCreatAnimationEx(cloudMotion, *clouds_, {.loop = false, .startIndex = 108, .endIndex = 172});
            if (event != "closeFrame" || isLeaving_) return;
            // Nothing after this call uses the panel's own members.
            closePanel();
            VeskDOpenPanel("atlantisBattleAreaAttack");
        });
    }
    void closePanel() override {
        // Set before the base closes the panel, so that a "closeFrame" arriving after a touch
        // doesn't open the attack panel.
        isLeaving_ = true;
        touchBaseView::closePanel();
    }

private:
    static constexpr std::string_view cloudMotion = "animationEpicWarCloud";
    engine::Ref<engine::Node> clouds_;
    bool isLeaving_ = false;
};

REGISTER_VIEW(atlantisBattleAreaOpen)
