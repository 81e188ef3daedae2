/*
 * A pop-up that only sets its title and waits: Button_ok closes it, and other screens open it by
 * the name registered below, as the panel of the two lists does.
 */
#include "base/text/i18n.h"
#include "ui/panels/press.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

/// What the black and the white list are for.
class allianceBlackWhiteHelpView : public touchBaseView {
public:
    allianceBlackWhiteHelpView() : touchBaseView("allianceBlackWhiteHelpView") {
        auto& box = widget<commonPopBox>("CCS_commonPopBox_bg");
        box.setTitleName(i18n("common_text_1678"));
        box.showCard();
        onPress(child<engine::Button>("Button_ok"), [this] { close(); });
    }
};

REGISTER_VIEW(allianceBlackWhiteHelpView)
