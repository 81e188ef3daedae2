#include "app/common/helpers/press.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonView/touchBaseView.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"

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
