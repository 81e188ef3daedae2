#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class timerLabel;

/// The Roman souls on their way to the player, and when the next ones come.
class watchTowerSoulView : public basePanel {
public:
    watchTowerSoulView();
    void onMessageListener() override;

private:
    void refresh();
    void checkIgnoreAll();
    void showBout();

    commonAutoScrollList& list_;
    timerLabel& time_;
    engine::Button& ignoreAll_ = child<engine::Button>("Button_ignoreAll");
};

class watchTowerSoulSingle : public baseView {
public:
    explicit watchTowerSoulSingle(engine::Body body = "watchTowerSoulSingle");
    void initData(const WatchView& march);

private:
    WatchView march_;
};

/// Asks first. `silenced` comes when no soul raises the alarm any more.
void ignoreRomanSouls(engine::Fn<> silenced = {});
