#pragma once
#include "ui/basePanel.h"

class commonAutoScrollList;
namespace engine {
class Text;
}

/// The alliance's mobilization: the player's own tasks and the stage that their points lead to, the members, and the alliances of the
/// group.
class allianceMobView : public basePanel {
public:
    allianceMobView();
    void onMessageListener() override;
    void onEnterOther() override;

protected:
    void fitToScreen() override;

private:
    enum Tab { General = 1, Members, Alliances };
    void showTab(Tab tab);
    void refreshGeneral(bool isReset = false);
    void showStage();
    void showHandIn();
    void showTasks(bool isReset);
    void fillMembers();
    void fillAlliances();
    void jumpTo(commonAutoScrollList& list, int rank);

    int64_t resetGold_ = 0;
    commonAutoScrollList &tasks_, &members_, &alliances_;
    engine::Node &memberFoot_ = child("Bottom_Node_donate"), &allianceFoot_ = child("Bottom_Node_alliance");
};
