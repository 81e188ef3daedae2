#pragma once
#include "base/records/arena.h"
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class commonFramTitle;

/// One arena in the player's section: his rank, defence and bonuses, who leads, and whom he can challenge.
class arenaMainView : public basePanel {
public:
    arenaMainView();
    void req4init(int battleType);
    void initBeforeView(int index);                   // of the section
    void open(const engine::Value& record) override;  // {battleType}
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;
    /// Once a defence is stored the guide goes on to the first challenge.
    void judgeOpenGuide();

protected:
    void fitToScreen() override;

private:
    void initData(std::vector<ArenaPlayer> enemies, std::optional<ArenaPlayer> top);
    void redraw();
    void initHeadData();
    void refreshHead();
    void refreshArmy();
    void refreshPropAndKing();
    void changeTip();

    void refreshEnemys();
    void askForOthers();
    void placeEnemy(engine::Node& row, int place) const;
    void fillEnemy(engine::Node& row, const ArenaPlayer& enemy);
    void challenge(const ArenaPlayer& enemy);
    void pop2BuyRemainTimes();

    void showTeam(const ArenaPlayer& player, bool isOwn = false);
    void openDoors();
    void leadToChallenge();
    void judgeGlobalChange();
    void closeForGood(const char* why);
    void enterConfirm() const;

    int battleType_ = 0, blockID_ = 0, index_ = 1;
    ArenaInfo myInfo_;
    std::vector<ArenaPlayer> enemyInfo_;
    std::optional<ArenaPlayer> topInfo_;
    bool canRefreshEnemys_ = false;
    Asking others_;  // opponents
    std::vector<engine::Node*> rows_, spareRows_;
    engine::ScrollView& enemies_ = child<engine::ScrollView>("Top_Size_ScrollView_enemy");
    engine::ScrollView& army_ = child<engine::ScrollView>("ScrollView_army");
    engine::Node &enemyTemplate_ = child("Node_single"), &armyTemplate_ = child("Node_army");
};
