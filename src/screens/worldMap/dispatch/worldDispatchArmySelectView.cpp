#include "base/constants/armyDef.h"
#include "base/records/army.h"
#include "base/text/i18n.h"
#include "ui/sound.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

/// Asks which troops fill a march first, and posts MESSAGE_ARMY_SELECT_TYPE.
class worldDispatchArmySelectView : public touchBaseView {
public:
    worldDispatchArmySelectView() : touchBaseView("worldDispatchArmySelectView") {
        using namespace gSoldierSelectType;
        widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("dispatch_text_first"));
        for (int type = SOLDIER_SELECT_TYPE_BUBING; type <= SOLDIER_SELECT_TYPE_LEVEL; ++type)
            child<engine::Button>("Button_type" + std::to_string(type)).onClick([this, type] {
                VeskDPlaySound();
                VeskDSendMessage(MESSAGE_ARMY_SELECT_TYPE{type});
                closePanel();
            });
    }
};

REGISTER_VIEW(worldDispatchArmySelectView)
