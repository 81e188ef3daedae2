#pragma once
#include "engine/widget/widgets.h"
#include "screens/worldMap/dispatch/troopChoice.h"
#include "ui/basePanel.h"

class commonFramTitle;
class commonSlider;
class heroSelectBanner;
struct MESSAGE_ARMY_TEAMORGANIZE_BACKDATA;
struct MESSAGE_ARMY_TEAMSET_BACK;
namespace engine {
class VirtualList;
}

/// Edits a preset: who leads it, and how many of each kind of soldiers go. It is saved as a whole.
class troopFlagTeams : public basePanel {
public:
    troopFlagTeams();
    /// Asks for the preset of that number, from 1 on.
    void req4result(int troopID);
    void open(const engine::Value& record) override;  // {troopID}
    void onMessageListener() override;

private:
    void load(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset);
    void countTroops();
    void updateHero();
    void showShare(int64_t percent);
    void troopsChanged();
    void save();
    void saved(const MESSAGE_ARMY_TEAMSET_BACK& answer);
    void setSavable(bool savable);
    void showTitle(const std::string& name);

    int troopID_ = 0;
    TroopChoice choice_;
    engine::Ref<engine::Image> pen_;
    commonFramTitle& title_;
    heroSelectBanner& heroes_;
    commonSlider& share_;
    engine::VirtualList& list_;
    engine::Button& save_ = child<engine::Button>("Button_go");
};
