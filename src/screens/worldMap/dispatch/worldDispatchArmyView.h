#pragma once
#include "screens/worldMap/dispatch/troopChoice.h"
#include "state/worldMap/marches/marches.h"
#include "ui/basePanel.h"

class heroSelectBanner;
struct MESSAGE_ARMY_TEAMORGANIZE_BACKDATA;
struct Prospect;
namespace engine {
class VirtualList;
}

/// Composes a march and sends it. It closes when the march is accepted; after a refusal it stays, with what is true now.
class worldDispatchArmyView : public basePanel {
public:
    static void ask(const DispatchOrder& order);
    worldDispatchArmyView();
    void initData(const DispatchOrder& order);
    void open(const engine::Value& record) override;
    /// The room at the goal has changed.
    void updateMaxCount(int64_t troops);
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void follow();
    void takePreset(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset);
    void fillOrClear();
    void readRealm();
    void heroesChanged();
    void refresh();
    void showFigures();
    void showBeds(const Prospect& prospect);
    void send();
    void sendAfter(std::vector<std::string> questions);
    void sendNow();

    DispatchOrder given_;
    MarchOrder order_;
    MarchPlan plan_;
    TroopChoice choice_;
    int awaitedPreset_ = 0;
    engine::VirtualList& list_;
    heroSelectBanner& heroes_ = widget<heroSelectBanner>("CCS_heroSelectBanner_heroes");
};
