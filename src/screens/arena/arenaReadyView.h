#pragma once
#include "base/settings.h"
#include "engine/widget/widgets.h"
#include "state/arena/arenaCtrl.h"
#include "ui/basePanel.h"

namespace Config {
inline constexpr Setting<int64_t> ArenaReadyView_enterLog{"Game:ArenaReadyView:enterLog~integer", engine::Scope::Player};
}  // namespace Config

class commonAutoScrollList;
class commonTabBtn;
class timerLabel;

/// The gate of the arena: the local and the global one, and the bazaar in which vouchers are exchanged.
class arenaReadyView : public basePanel {
public:
    arenaReadyView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onIntoPanel() override;
    void onExitPanel() override;

    /// The player has seen an arena's news.
    static void clickTheTip(int battleType);
    static bool judgeIsAreadyEnter(int battleType);  // he was in it before

protected:
    void fitToScreen() override;

private:
    enum Tab { Arena = 1, Store };
    /// What is shown of one of the two.
    struct Banner {
        int battleType = 0;
        engine::Node &frame, &tip;
        engine::Image& state;
        float x = 0;
    };

    void initData();
    void initView();
    void initTipIcon();
    void onArenaView();
    void onStoreView();
    void showTab(Tab tab);
    void showVouchers();
    void initExchangeData();
    void refreshTabBtn();
    void enter(int battleType, const ArenaInfo& info);
    void imgLeftClothClick();
    void imgRightClothClick();
    void startGuide();
    void judgeClose();
    void flyIn();
    void addDecoration();

    arenaCtrl::Overview battleInfo_;
    std::optional<int64_t> timerQueue_;
    bool hasFlownIn_ = false;
    commonAutoScrollList& list_;
    commonTabBtn& tabs_;
    timerLabel& acTime_;
    Banner banners_[2];
};
