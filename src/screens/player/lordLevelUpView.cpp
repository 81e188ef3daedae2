#include "base/text/i18n.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/dialogs/commonRewardPopView.h"
#include "ui/viewClass.h"

/// The lord has reached a new level, or several since he was last told.
class lordLevelUpView : public commonRewardPopView {
public:
    lordLevelUpView() { isAddToPopManager = true; }
    void open(const engine::Value&) override {
        auto& lord = VeskDGetCtrl<lordInfoCtrl>();
        const int level = lord.getLordInfo().level;
        const auto gifts = lord.getLordUpgradeGifts();
        initData({gifts.empty() ? giftsOfLordLevels(1, 2) : gifts,
                  i18n("lord_text_levelUp", {{"level", level}, {"stamina", mostStamina(level)}}), i18n("screen_lordLevelUpView"),
                  i18n("common_text_204")});
        lord.lordUpgradeShown();
    }
};
REGISTER_VIEW(lordLevelUpView)
