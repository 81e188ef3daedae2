#pragma once
#include "base/settings.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

namespace Config {
inline constexpr SettingForEach<bool> processStudyView_unlock{"Game:processStudyView:unlock", "~bool"};
inline constexpr SettingForEach<bool> processStudyView_OpenLv{"Game:processStudyView:OpenLv", "~bool"};
}  // namespace Config

class timerLabel;

/// What the statue lacks to have so many stars, and the way to it.
void leadToStatue(int stars);

/// One craft of the brave statue: its picture and level, a lock until the statue has the stars, and a countdown while it is studied.
class processSingle : public baseView {
public:
    /// The page on which it stands; a pop-up that shows it has none.
    struct Page {
        int needQuality = 1;  // the page's
        int lv = 0;           // stars that the craft needs
        bool isRunningAction = false;
    };
    explicit processSingle(engine::Body body = "processSingle");
    void initData(int64_t technologyID, const std::optional<Page>& page = {});
    void onMessageListener() override;
    /// Once for each player the lock bursts; later it is simply gone.
    void runUnlockAction();

    engine::Button& btnDetail = child<engine::Button>("Button_Detail");  // its page enables it

private:
    void showGlow();
    void showLock();
    void restLock();
    void hideState();
    void updateProgress();
    void openDetails() const;

    int64_t technologyID_ = 0;
    Page page_;
    bool isUnlock_ = false, isHidden_ = false;  // hidden: of a quality that nobody has seen yet
    engine::Node& effect_ = child("Node_effect");
    engine::Node& lock_ = child("Unlock_Node");
    engine::Node& backdrop_ = child("frame_sheer_black_time");
    engine::Text& time_ = child<engine::Text>("Text_Time");
    timerLabel& countdown_;
};
