#pragma once
#include "ui/basePanel.h"

class citybuffSingle;
class commonTabBtn;
namespace engine {
class VirtualList;
}

/// Everything that helps or hinders the player's city and troops for a while, and what could.
class citybuffView : public basePanel {
public:
    citybuffView();
    void openNewPlayerView();
    void onMessageListener() override;
    void onEnterOther() override;

private:
    enum tabType { CITYBUFF = 1, NEWPLAYER = 2, OTHER = 3 };
    struct Row {
        using Fill = std::function<void(citybuffSingle&)>;
        Fill fill;
        bool isRunning = false;  // it shows how long
    };

    void fitToScreen() override;
    void suitView();
    void choose(int tab);
    void showRows(bool fromTop = false);
    void updateNewPlayer();
    void updateOther();
    std::vector<Row> cityRows() const;
    std::vector<Row> newPlayerRows() const;
    std::vector<Row> otherRows() const;

    int curTabType_ = CITYBUFF;
    bool hasTabs_ = false, hasOther_ = false, isStale_ = false;
    std::vector<Row> rows_;
    commonTabBtn& tabs_;
    engine::VirtualList& list_;
};
