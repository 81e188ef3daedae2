#pragma once
#include <map>

#include "screens/worldMap/warHall/allianceWarRallyHead.h"
#include "screens/worldMap/warHall/allianceWarRallyMember.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class QueueRoot;
namespace engine {
class VirtualList;
}

/// One rally of the war list, or what comes against the alliance, with all marches on its side and the places that are left.
class allianceWarRallyView : public basePanel {
public:
    allianceWarRallyView();
    /// Shows the line as it is now. Without marches in the war hall the last leader's stay; without any it closes.
    void initData(int64_t indexID, const std::optional<March>& rallyData = {}, QueueRoot* queueRoot = nullptr);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void onEnterOther() override;

protected:
    void fitToScreen() override;

private:
    /// A march by its id, a place by its number.
    struct Key {
        int64_t march = 0;
        int place = 0;
        auto operator<=>(const Key&) const = default;
    };
    struct Unfolded {
        std::optional<allianceWarRallyMember::Details> details;  // none: folded
        int64_t arrived = 0;                                     // the row shows that the march has arrived, which was due then
    };

    // --- What the player is in it
    void showAttack();
    void showDefence();
    void showInfo(const MapEnd& mainParty, size_t members);

    // --- The rows
    void addMember(const March& march);
    void addPlaces(int from);
    void fillRow(engine::Node& cell, int index);
    void folded(Key key);
    void arrived(Key key);
    int indexOf(Key key) const;
    const allianceWarRallyMember::Details* detailsOf(Key key) const;

    void openTimeUp();
    void showBottomButton();

    void act();
    void goThere();
    /// False when the line has gone: the screen closes.
    bool checkLine();

    int64_t indexID_ = 0;
    QueueRoot* queueRoot_ = nullptr;
    std::optional<March> tableMainData_;
    MapEnd target_;  // the goal, or who has captured it
    int viewType_ = gAWarViewMemberType::NONE;
    bool isCaptain_ = false, isSelfIn_ = false, ownTeam_ = false, isAttacker_ = false;
    int64_t ownId_ = 0;  // his reinforcement, while it is stationed there
    Asking recall_;      // a second tap recalls nobody twice
    int64_t massNum_ = 0, maxMassNum_ = 0;
    Tile leaderPos_;
    std::vector<March> defenders_;  // without the goal's own

    std::vector<std::pair<Key, allianceWarRallyMember::Data>> rows_;
    std::map<Key, Unfolded> tableSingle_;  // what was unfolded stays so
    engine::VirtualList& list_;
    allianceWarRallyHead& head_ = child("Top_Node_head").attach<allianceWarRallyHead>();
    engine::Node& bottom_ = child("Bottom_Node");
    engine::Button& dissolve_ = child<engine::Button>("Button_dissolve");
    engine::Button& military_ = child<engine::Button>("Button_Military");
};
